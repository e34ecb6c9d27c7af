using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>A message from the developers to all players. It may have a link to more information.</summary>
public sealed record BackendMessageDto(int id, string info, string url);

/// <summary>Shows the server's message to all players. It appears each time the menu opens, until the player has read it.</summary>
public sealed class BackendMessage : Component
{
    private const double PollIntervalSeconds = 1;

    private static bool _isMessageHandled;

    static BackendMessage() => GameHost.GameStarting += static () => _isMessageHandled = false;

    public override void OnStarted()
    {
        if (!_isMessageHandled) Begin(WaitForMessage());
    }

    private static IEnumerator<Wait> WaitForMessage()
    {
        // Keeps checking, because signing in may take a while or never succeed.
        while (BackEndManager.Instance is not { Developers.HasMessageReply: true })
        {
            if (BackEndManager.IsReady) BackEndManager.Instance?.Developers.FetchMessage();
            yield return Wait.ForSeconds(PollIntervalSeconds);
        }
        if (BackEndManager.Instance.Developers.MessageJson is not { } json) yield break;
        if (json == "" || ParseJsonToDto(json) is not { } message)
        {
            _isMessageHandled = true;
            yield break;
        }
        while (WindowManager.IsActiveWindowGameMenuOrOptions) yield return Wait.ForSeconds(PollIntervalSeconds);
        WindowManager.ShowWindowBackendMessage(message);
    }

    internal static void SetAsRead(BackendMessageDto message)
    {
        _isMessageHandled = true;
        UserSettings.Instance.LastBackendMessageId = message.id;
    }

    /// <returns>The message, or null if the JSON text is invalid or has no id.</returns>
    public static BackendMessageDto? ParseJsonToDto(string json)
    {
        try
        {
            var fields = JsonSerializer.Deserialize<Dictionary<string, string>>(json) ?? [];
            if (!fields.TryGetValue("id", out var id)) throw new JsonException("it has no id");
            return new(ConvertUtils.StringToInt(id), fields.GetValueOrDefault("info", ""), fields.GetValueOrDefault("url", ""));
        }
        catch (JsonException error)
        {
            Log.Error($"Failed BackendMessage: {error.Message}: {StringUtils.First100Chars(json)}");
            return null;
        }
    }
}
