namespace Fenwaith.Game;

/// <summary>
/// Finds the strokes of a finger that close a page or turn one over. A mouse makes none: whoever drags it marks a text, or thinks better
/// of a click.
/// </summary>
/// <param name="leastShare">Of the screen's width or height.</param>
/// <param name="isSlanting">A stroke to the side counts too, but only when it rises or falls that far as well.</param>
public sealed class Swipe(float leastShare = 0.05f, bool isSlanting = false)
{
    public bool IsSlanting => isSlanting;

    /// <summary>None for a finger that went down before, on another page, or on a list, where it wants to read on.</summary>
    private Vector2? _begin;

    /// <summary>Asked once a frame.</summary>
    /// <returns>1 or -1 along the axis of a stroke that has just ended, up and to the right positive.</returns>
    public Vector2 Take()
    {
        if (!SystemUtils.IsMobilePlatform) return default;
        if (Controls.PointerWentDown()) _begin = IsOnList() ? null : Controls.Pointer;
        if (!Controls.PointerWentUp() || _begin is not { } begin) return default;
        _begin = null;
        var way = Controls.Pointer - begin;
        var isLong = MathF.Abs(way.Y) > leastShare * Screen.Height || !isSlanting && MathF.Abs(way.X) > leastShare * Screen.Width;
        if (!isLong) return default;
        return MathF.Abs(way.X) > MathF.Abs(way.Y) ? new(MathF.Sign(way.X), 0) : new(0, MathF.Sign(way.Y));
    }

    private static bool IsOnList()
    {
        foreach (var touch in Controls.Touches)
            if (touch.Finger == 0) return touch.On?.Node.GetAbove<ScrollArea>() != null;
        return false;
    }
}
