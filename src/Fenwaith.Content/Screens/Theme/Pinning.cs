namespace Fenwaith.Content;

/// <summary>Positions nodes relative to their parent, if that is neither a column nor a row.</summary>
public static class Pinning
{
    /// <summary>Pins a node to a point of its parent, usually one of <see cref="PinPoint"/>.</summary>
    /// <param name="insetX">Distance from that point towards the inside of the parent, or to the outside if it is negative.</param>
    public static Node Pin(this Node node, Vector2 point, float insetX = 0, float insetY = 0)
    {
        var area = node.Area;
        area.Pivot = area.AnchorLow = area.AnchorHigh = point;
        area.OffsetLow = new(point.X > 0.5f ? -insetX : insetX, point.Y > 0.5f ? -insetY : insetY);
        return node;
    }

    /// <summary>Pins a node to a corner of the screen, at the usual distance from its edges.</summary>
    public static Node PinToCorner(this Node node, Vector2 corner) => node.Pin(corner, Theme.ScreenMargin, Theme.ScreenMargin);

    /// <summary>Makes a node as large as its parent, except for a margin on each side.</summary>
    public static Node Fill(this Node node, float margin = 0)
    {
        node.Area.Stretch(margin);
        return node;
    }

    /// <summary>Pins a column or row to the left or right side of its parent, from top to bottom.</summary>
    public static Node PinToSide(
        this Node node, bool isRight, float width,
        float margin = Theme.ScreenMargin, float topMargin = Theme.ScreenMargin, float bottomMargin = Theme.ScreenMargin)
    {
        var (area, x) = (node.Area, isRight ? 1 : 0);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(x, 0), new(x, 1), new(x, 0.5f));
        area.OffsetLow = new(isRight ? -margin : margin, bottomMargin);
        area.OffsetHigh = new(0, -topMargin);
        return node.Width(width);
    }

    /// <summary>Stretches a node from the left to the right edge of its parent, at half the parent's height.</summary>
    /// <param name="margin">With a negative margin, the node extends beyond both edges.</param>
    public static Node StretchAcross(this Node node, float margin)
    {
        var area = node.Area;
        (area.AnchorLow, area.AnchorHigh) = (new(0, 0.5f), new(1, 0.5f));
        (area.OffsetLow, area.OffsetHigh) = (new(margin, 0), new(-margin, 0));
        return node;
    }

    /// <summary>Stretches a node along the top or bottom edge of its parent. Its height depends on its contents.</summary>
    public static Node PinToEdge(this Node node, bool isTop, float margin = 0)
    {
        var (area, y) = (node.Area, isTop ? 1 : 0);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(0, y), new(1, y), new(0.5f, y));
        area.OffsetLow = new(margin, isTop ? -margin : margin);
        area.OffsetHigh = new(-margin, 0);
        return node;
    }
}

/// <summary>Points of a node to which its children can be pinned, as fractions of its width and height.</summary>
public static class PinPoint
{
    public static Vector2 BottomLeft => new(0, 0);
    public static Vector2 Bottom => new(0.5f, 0);
    public static Vector2 BottomRight => new(1, 0);
    public static Vector2 Left => new(0, 0.5f);
    public static Vector2 Centre => new(0.5f, 0.5f);
    public static Vector2 Right => new(1, 0.5f);
    public static Vector2 TopLeft => new(0, 1);
    public static Vector2 Top => new(0.5f, 1);
    public static Vector2 TopRight => new(1, 1);
}
