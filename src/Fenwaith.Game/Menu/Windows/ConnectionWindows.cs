namespace Fenwaith.Game;

/// <summary>Window that is shown while the game tries to reconnect to the battle.</summary>
public sealed partial class WindowGameReconnect : Component, IRegistered
{
    private string _initialText = "";

    public static WindowGameReconnect? Instance => Registry<WindowGameReconnect>.NewestComponent;

    public required Label Message { get; init; }

    public override void OnCreated() => _initialText = Message.Text;
    public void Reset() => Message.Text = _initialText;
    public void ShowBattleIsOver() => Message.Text = UiText.BattleIsOver;
    public void ShowConnectionLost() => Message.Text = UiText.ResultConnectionLost;

    public void OnClickQuit()
    {
        WindowManager.HideWindowGameReconnect();
        GameManager.Instance?.End.OnReconnectCancelled();
    }
}

/// <summary>Tells the player that the connection can't be restored. The button opens the main menu or the battle results.</summary>
public sealed partial class WindowOnDisconnect : Component
{
    public bool OpensResults { get; set; }

    public void OnClickContinue()
    {
        WindowManager.HideWindowOnDiconnect();
        if (OpensResults) GameScenes.LoadResults();
        else GameScenes.LoadMenu();
    }
}

public sealed partial class WindowTurnOnNet : Component
{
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
