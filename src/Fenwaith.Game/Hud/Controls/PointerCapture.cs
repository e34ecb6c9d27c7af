namespace Fenwaith.Game;

/// <summary>
/// Gives the pointer to the battle: captured it turns the view, free it reaches the buttons. It is free over every window and
/// after Escape, until the player clicks into the battle again.
/// </summary>
public sealed class PointerCapture : Component
{
    private bool _isFreed, _hadWindow;

    public override void Frame()
    {
        var hasWindow = WindowManager.IsActiveWindowGameMenuOrOptions;
        if (Controls.WentDown(Key.Escape)) _isFreed = true;
        // On letting go, so that the same click does not also fire. Whoever closes a window wants to go on.
        if (Controls.PointerWentUp() || (_hadWindow && !hasWindow)) _isFreed = false;
        _hadWindow = hasWindow;
        var isWanted = !_isFreed && !hasWindow && GameManager.Instance is { IsGameOver: false };
        if (isWanted == Controls.IsPointerCaptured) return;
        if (isWanted) SystemUtils.LockCursor();
        else SystemUtils.UnlockCursor();
    }

    public override void Ended() => SystemUtils.UnlockCursor();
}
