namespace Fenwaith.Game;

/// <summary>Shown while the game tries to reconnect to the battle.</summary>
public sealed class WindowGameReconnect : Component, IRegistered
{
    /// <summary>Null until the window is first shown.</summary>
    public static WindowGameReconnect? Instance => Registry<WindowGameReconnect>.Newest;

    public required Label Message { get; init; }

    private string _initialText = "";

    public override void Created() => _initialText = Message.Text;

    /// <summary>Called whenever the window is shown.</summary>
    public void Reset() => Message.Text = _initialText;

    /// <summary>Says that the battle has ended without this player.</summary>
    public void GameDoesNotExist() => Message.Text = Words.BattleIsOver;

    public void OnConnectionLost() => Message.Text = Words.LostConnection;

    public void OnClickQuit()
    {
        WindowManager.HideWindowGameReconnect();
        GameManager.Instance?.LeaveLostBattle();
    }
}
