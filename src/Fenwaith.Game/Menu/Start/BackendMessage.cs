using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>A message from the developers, with a link to more information if there is any.</summary>
public sealed record BackendMessageDto(int id, string info, string url);

/// <summary>Shows a message that the server has for all players, each time the menu opens until it has been read.</summary>
public sealed class BackendMessage : Component
{
    private const double PollIntervalSeconds = 1;

    private static bool _isMessageHandled;

    static BackendMessage() => GameHost.Starting += static () => _isMessageHandled = false;

    public override void Started()
    {
        if (!_isMessageHandled) Begin(WaitForMessage());
    }

    private static IEnumerator<Wait> WaitForMessage()
    {
        // Signing in may take a while, or never succeed.
        while (BackEndManager.Instance is not { IsBackendMessage: true })
        {
            if (BackEndManager.IsReady) BackEndManager.Instance?.ReadBackendMessage();
            yield return Wait.Seconds(PollIntervalSeconds);
        }
        if (BackEndManager.Instance.BackEndMessageJson is not { } json) yield break;
        if (json == "" || ParseJsonToDto(json) is not { } message)
        {
            _isMessageHandled = true;
            yield break;
        }
        while (WindowManager.IsActiveWindowGameMenuOrOptions) yield return Wait.Seconds(PollIntervalSeconds);
        WindowManager.ShowWindowBackendMessage(message);
    }

    internal static void SetAsRead(BackendMessageDto message)
    {
        _isMessageHandled = true;
        UserSettings.Instance.LastBackendMessageId = message.id;
    }

    /// <returns>Null if the text is invalid or has no id.</returns>
    public static BackendMessageDto? ParseJsonToDto(string json)
    {
        try
        {
            var texts = JsonSerializer.Deserialize<Dictionary<string, string>>(json) ?? [];
            if (!texts.TryGetValue("id", out var id)) throw new JsonException("it has no id");
            return new(ConvertUtils.StringToInt(id), texts.GetValueOrDefault("info", ""), texts.GetValueOrDefault("url", ""));
        }
        catch (JsonException error)
        {
            FWDebug.LogError($"Failed BackendMessage: {error.Message}: {StringUtils.First100Chars(json)}");
            return null;
        }
    }
}
