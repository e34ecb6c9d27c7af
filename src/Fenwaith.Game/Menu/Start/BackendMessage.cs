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
        while (!BackEndManager.IsReady) yield return Wait.ForSeconds(PollIntervalSeconds); // signing in may take a while or never succeed
        string? json = null;
        yield return Wait.ForOperation(BackEndManager.Instance!.Developers.FetchMessage(reply => json = reply));
        if (json == null) yield break; // the server has failed to reply
        if (json == "" || BackendMessageDto.Parse(json) is not { } message)
        {
            _session.HasReadDevelopersMessage = true; // there is nothing to read
            yield break;
        }
        while (GameWindow.IsAnyOpen) yield return Wait.ForSeconds(PollIntervalSeconds);
        WindowManager.ShowWindowBackendMessage(message);
    }
}
