namespace Fenwaith.Game;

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
