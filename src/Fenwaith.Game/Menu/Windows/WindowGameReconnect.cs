namespace Fenwaith.Game;

/// <summary>Window that is shown while the game tries to reconnect to the battle.</summary>
public sealed class WindowGameReconnect : Component, IRegistered
{
    /// <summary>The window, or null if it hasn't been shown yet.</summary>
    public static WindowGameReconnect? Instance => Registry<WindowGameReconnect>.NewestComponent;

    public required Label Message { get; init; }

    private string _initialText = "";

    public override void OnCreated() => _initialText = Message.Text;

    /// <summary>Restores the original text. Called whenever the window is shown.</summary>
    public void Reset() => Message.Text = _initialText;

    /// <summary>Tells the player that the battle has ended in the meantime.</summary>
    public void GameDoesNotExist() => Message.Text = UiText.BattleIsOver;

    public void OnConnectionLost() => Message.Text = UiText.ResultConnectionLost;

    public void OnClickQuit()
    {
        WindowManager.HideWindowGameReconnect();
        GameManager.Instance?.End.LeaveWithoutRoom();
    }
}
