namespace Fenwaith.Game;

/// <summary>Gives the pointer to the battle: captured it turns the view. Over every window, such as the one that Escape opens, and after the battle it is free.</summary>
public sealed class PointerCapture : Component
{
    public override void Frame()
    {
        var isWanted = !WindowManager.IsActiveWindowGameMenuOrOptions && GameManager.Instance is { IsGameOver: false };
        if (isWanted == Controls.IsPointerCaptured) return;
        if (isWanted) SystemUtils.LockCursor();
        else SystemUtils.UnlockCursor();
    }

    public override void Ended() => SystemUtils.UnlockCursor();
}
