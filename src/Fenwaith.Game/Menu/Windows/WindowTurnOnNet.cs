namespace Fenwaith.Game;

/// <summary>Asks the player to connect his computer, and tells who waits for it when he has closed it.</summary>
public sealed class WindowTurnOnNet : Component
{
    static WindowTurnOnNet() => GameHost.Fresh += static () => onCloseEvent = null;

    public static event Action? onCloseEvent;

    public void OnClickOkButton()
    {
        WindowManager.HideWindowTurnOnNet();
        onCloseEvent?.Invoke();
    }
}
