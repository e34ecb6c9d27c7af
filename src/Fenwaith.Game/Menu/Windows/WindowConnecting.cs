namespace Fenwaith.Game;

/// <summary>Shown while a connection is on its way. Closing it stops nothing.</summary>
public sealed class WindowConnecting : Component
{
    public void OnClickCancelButton() => WindowManager.HideWindowConnecting();
}
