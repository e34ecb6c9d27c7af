namespace Fenwaith.Game;

/// <summary>
/// Gives the pointer to the battle: captured it turns the view. Over every window, such as the one that Escape opens, and after the battle
/// it is free. A spectator has it for his buttons, and turns the view while he holds the mouse beside them.
/// </summary>
public sealed class PointerCapture : Component
{
    public override void Frame()
    {
        var isWanted = !WindowManager.IsActiveWindowGameMenuOrOptions && GameManager.Instance is { IsGameOver: false } && IsForView();
        if (isWanted == Controls.IsPointerCaptured) return;
        if (isWanted) SystemUtils.LockCursor();
        else SystemUtils.UnlockCursor();
    }

    private static bool IsForView()
    {
        if (GameGuiManager.Instance?.gameHudController.onKillSPectate is not { IsOn: true } buttons) return true;
        if (Controls.IsPointerCaptured) return Controls.PointerIsDown();
        return Controls.PointerWentDown() && !buttons.Area.Contains(Controls.Pointer);
    }

    public override void Ended() => SystemUtils.UnlockCursor();
}
