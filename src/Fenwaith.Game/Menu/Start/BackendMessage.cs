using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>A message from the developers to all players.</summary>
/// <param name="url">A link to more information, or an empty string.</param>
public sealed record BackendMessageDto(int id, string info, string url);

/// <summary>Shows the developers' message. It appears each time the menu opens, until the player has read it.</summary>
public sealed class BackendMessage : Component
{
    private const double PollIntervalSeconds = 1;

    private static bool _isDone; // whether there is nothing left to show until the game is started again

    static BackendMessage() => GameHost.GameStarting += static () => _isDone = false;

    public override void OnStarted()
    {
        if (!_isDone) Begin(WaitForMessage());
    }

    private static IEnumerator<Wait> WaitForMessage()
    {
        while (!BackEndManager.IsReady) yield return Wait.ForSeconds(PollIntervalSeconds); // signing in may take a while or never succeed
        string? json = null;
        yield return Wait.ForOperation(BackEndManager.Instance!.Developers.FetchMessage(reply => json = reply));
        if (json == null) yield break; // the server has failed to reply
        if (json == "" || ParseJsonToDto(json) is not { } message)
        {
            _isDone = true;
            yield break;
        }
        while (GameWindow.IsAnyOpen) yield return Wait.ForSeconds(PollIntervalSeconds);
        WindowManager.ShowWindowBackendMessage(message);
    }

    internal static void SetAsRead(BackendMessageDto message)
    {
        _isDone = true;
        UserSettings.Instance.LastBackendMessageId = message.id;
    }

    /// <returns>The message, or null if the JSON text is invalid or has no id.</returns>
    public static BackendMessageDto? ParseJsonToDto(string json)
    {
        var error = "it has no id";
        try
        {
            var fields = JsonSerializer.Deserialize<Dictionary<string, string>>(json) ?? [];
            if (fields.TryGetValue("id", out var id))
                return new(ConvertUtils.StringToInt(id), fields.GetValueOrDefault("info", ""), fields.GetValueOrDefault("url", ""));
        }
        catch (JsonException exception)
        {
            error = exception.Message;
        }
        Log.Error($"Failed BackendMessage: {error}: {StringUtils.First100Chars(json)}");
        return null;
    }
}
