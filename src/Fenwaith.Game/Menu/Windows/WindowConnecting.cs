namespace Fenwaith.Game;

/// <summary>Shown while the game is connecting. Closing the window doesn't cancel that.</summary>
public sealed class WindowConnecting : Component
{
    public void OnClickCancelButton() => WindowManager.HideWindowConnecting();
}
