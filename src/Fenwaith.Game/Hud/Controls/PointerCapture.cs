namespace Fenwaith.Game;

/// <summary>
/// Captures the mouse pointer during the battle, so that it turns the camera. It's released over every window, such as the one that Escape
/// opens, and after the battle. Spectators have it for their buttons, and turn the camera while they hold the mouse button beside those.
/// </summary>
public sealed class PointerCapture : Component
{
    public override void Frame()
    {
        var isWanted = !WindowManager.IsActiveWindowGameMenuOrOptions && GameManager.Instance is { IsGameOver: false } && TurnsCamera();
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
