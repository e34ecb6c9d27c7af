namespace Fenwaith.Game;

/// <summary>Window that is shown while the game is connecting. Closing it doesn't cancel the connection attempt.</summary>
public sealed class WindowConnecting : Component
{
    public void OnClickCancelButton() => WindowManager.HideWindowConnecting();
}
