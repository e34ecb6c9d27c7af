namespace Fenwaith.Game;

/// <summary>Detects swipes that turn or close a page. Touch screens only, because dragging a mouse also selects text.</summary>
/// <param name="minFraction">Minimum length of a swipe, as a fraction of the screen's width or height.</param>
/// <param name="isDiagonal">Whether a swipe has to cover the minimum length vertically, even if it is mainly horizontal.</param>
public sealed class Swipe(float minFraction = 0.05f, bool isDiagonal = false)
{
    private Vector2? _startPosition; // where the current touch began. Null if there is none, or if the player is scrolling a list

    /// <summary>Whether the player has just made a swipe that closes a page. Has to be called once per frame.</summary>
    public bool CheckBackSwipe(SwipeType type)
    {
        var swipe = CheckSwipe();
        return type == SwipeType.Horizontal ? swipe.X > 0 : swipe.Y < 0 || isDiagonal && swipe.X > 0;
    }

    /// <summary>Checks for a swipe. Has to be called once per frame.</summary>
    /// <returns>Direction of a swipe that has just ended: X points right, and Y up. Zero if there was no swipe.</returns>
    public Vector2 CheckSwipe()
    {
        if (!SystemUtils.IsMobilePlatform) return default;
        if (Controls.PointerWentDown()) _startPosition = IsTouchingList() ? null : Controls.Pointer;
        if (!Controls.PointerWentUp() || _startPosition is not { } startPosition) return default;
        _startPosition = null;
        var movement = Controls.Pointer - startPosition;
        var isLongEnough = MathF.Abs(movement.Y) > minFraction * Screen.Height
            || !isDiagonal && MathF.Abs(movement.X) > minFraction * Screen.Width;
        if (!isLongEnough) return default;
        return MathF.Abs(movement.X) > MathF.Abs(movement.Y) ? new(MathF.Sign(movement.X), 0) : new(0, MathF.Sign(movement.Y));
    }

    private static bool IsTouchingList()
    {
        foreach (var touch in Controls.Touches)
            if (touch.Finger == 0) return touch.StartWidget?.Node.GetAbove<ScrollArea>() != null;
        return false;
    }
}
