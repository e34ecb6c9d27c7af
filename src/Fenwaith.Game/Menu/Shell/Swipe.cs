namespace Fenwaith.Game;

/// <summary>
/// Detects swipes that close a page or turn to the next one. Only works on touch screens, because dragging the mouse selects text or
/// cancels a click.
/// </summary>
/// <param name="leastShare">Minimum length of a swipe, as a fraction of the screen's width or height.</param>
/// <param name="isSlanting">Whether a swipe has to cover the minimum length vertically, even if it is mainly horizontal.</param>
public sealed class Swipe(float leastShare = 0.05f, bool isSlanting = false)
{
    public bool IsSlanting => isSlanting;

    /// <summary>
    /// Where the player's finger touched the screen. Null if there is no touch, or if it began on a list, which the player is scrolling.
    /// </summary>
    private Vector2? _startPosition;

    /// <summary>Checks for a swipe. Has to be called once per frame.</summary>
    /// <returns>Direction of a swipe that has just ended: 1 for right or up, -1 for left or down, on one of the axes. Zero if there was no
    /// swipe.</returns>
    public Vector2 CheckSwipe()
    {
        if (!SystemUtils.IsMobilePlatform) return default;
        if (Controls.PointerWentDown()) _startPosition = IsOnList() ? null : Controls.Pointer;
        if (!Controls.PointerWentUp() || _startPosition is not { } begin) return default;
        _startPosition = null;
        var way = Controls.Pointer - begin;
        var isLong = MathF.Abs(way.Y) > leastShare * Screen.Height
            || !isSlanting && MathF.Abs(way.X) > leastShare * Screen.Width;
        if (!isLong) return default;
        return MathF.Abs(way.X) > MathF.Abs(way.Y) ? new(MathF.Sign(way.X), 0) : new(0, MathF.Sign(way.Y));
    }

    private static bool IsOnList()
    {
        foreach (var touch in Controls.Touches)
            if (touch.Finger == 0) return touch.StartWidget?.Node.GetAbove<ScrollArea>() != null;
        return false;
    }
}
