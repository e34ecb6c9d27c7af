namespace Fenwaith.Game;

/// <summary>
/// Captures the mouse pointer during a battle, so that mouse movements turn the camera. Releases it while a window is open, and after the
/// battle. Spectators need the pointer for their buttons, so they turn the camera by holding the mouse button anywhere else.
/// </summary>
public sealed class PointerCapture : Component
{
    public override void Frame()
    {
        var isWanted = !WindowManager.IsActiveWindowGameMenuOrOptions
            && GameManager.Instance is { IsGameOver: false }
            && TurnsCamera();
        if (isWanted == Controls.IsPointerCaptured) return;
        if (isWanted) SystemUtils.LockCursor();
        else SystemUtils.UnlockCursor();
    }

    private static bool TurnsCamera()
    {
        if (GameGuiManager.Instance?.gameHudController.onKillSPectate is not { IsOn: true } buttons) return true;
        if (Controls.IsPointerCaptured) return Controls.PointerIsDown();
        return Controls.PointerWentDown() && !buttons.Area.Contains(Controls.Pointer);
    }

    public override void Ended() => SystemUtils.UnlockCursor();
}
