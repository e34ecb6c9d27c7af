using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>Shows the developers' message. It appears each time the menu opens, until the player has read it.</summary>
public sealed partial class BackendMessage : Component
{
    private const double PollIntervalSeconds = 1;

    private readonly ServerSession _session = BackEndManager.Session;

    public override void OnStarted()
    {
        if (!_session.HasReadDevelopersMessage) Begin(WaitForMessage());
    }

    private IEnumerator<Wait> WaitForMessage()
    {
        // Signing in may take a while or never succeed.
        while (!BackEndManager.IsReady) yield return Wait.ForSeconds(PollIntervalSeconds);
        string? json = null;
        yield return Wait.ForOperation(BackEndManager.Instance!.Developers.FetchMessage(reply => json = reply));
        if (json == null) yield break; // the server has failed to reply
        if (json == "" || BackendMessageDto.Parse(json) is not { } message)
        {
            _session.HasReadDevelopersMessage = true; // there is nothing to read
            yield break;
        }
        do yield return Wait.ForSeconds(PollIntervalSeconds); // first lets the menu show its own windows, such as the news
        while (GameWindow.IsAnyOpen);
        WindowManager.ShowWindowBackendMessage(message);
    }
}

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
