namespace Fenwaith.Game;

/// <summary>Window that is shown while the game tries to reconnect to the battle.</summary>
public sealed class WindowGameReconnect : Component, IRegistered
{
    private string _initialText = "";

    public static WindowGameReconnect? Instance => Registry<WindowGameReconnect>.NewestComponent;

    public required Label Message { get; init; }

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

/// <summary>Tells the player that the connection can't be restored. The button opens the main menu or the battle results.</summary>
public sealed class WindowOnDisconnect : Component
{
    private bool _opensResults;

    public void ActivateGoToGameResults() => _opensResults = true;

    public void OnClickContinue()
    {
        WindowManager.HideWindowOnDiconnect();
        if (_opensResults) GameScenes.LoadResults();
        else GameScenes.LoadMenu();
    }
}

/// <summary>Asks the player to connect their computer to the internet. Raises an event when the window is closed.</summary>
public sealed class WindowTurnOnNet : Component
{
    static WindowTurnOnNet() => GameHost.GameStarting += static () => onCloseEvent = null;

    public static event Action? onCloseEvent;

    public void OnClickOkButton()
    {
        GameWindow.NoNetwork.Hide();
        onCloseEvent?.Invoke();
    }
}

/// <summary>Window that is shown while the game is connecting. Closing it doesn't cancel the connection attempt.</summary>
public sealed class WindowConnecting : Component
{
    public void OnClickCancelButton() => WindowManager.HideWindowConnecting();
}
