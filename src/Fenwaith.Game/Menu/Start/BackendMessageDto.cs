using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>A message from the developers to all players.</summary>
/// <param name="url">A link to more information, or an empty string.</param>
public sealed record BackendMessageDto(int id, string info, string url)
{
    /// <returns>The message, or null if the JSON text is invalid or has no id.</returns>
    public static BackendMessageDto? Parse(string json)
    {
        try
        {
            var fields = JsonSerializer.Deserialize<Dictionary<string, string>>(json) ?? [];
            if (fields.TryGetValue("id", out var id))
                return new(ConvertUtils.StringToInt(id), fields.GetValueOrDefault("info", ""), fields.GetValueOrDefault("url", ""));
            LogFailure("it has no id", json);
        }
        catch (JsonException exception)
        {
            LogFailure(exception.Message, json);
        }
        return null;
    }

    private static void LogFailure(string reason, string json) =>
        Log.Error($"Failed BackendMessage: {reason}: {StringUtils.First100Chars(json)}");
}
