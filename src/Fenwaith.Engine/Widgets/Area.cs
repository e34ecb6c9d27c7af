namespace Fenwaith.Engine;

/// <summary>
/// The rectangle of a widget's node. Left alone, it lies around the node's position. Anchors hang it into the parent's rectangle:
/// where low and high anchor are the same, the pivot lies there plus the low offset; where they differ, the rectangle stretches
/// between them.
/// </summary>
public sealed class Area
{
    private static readonly Vector2 _middle = new(0.5f);
    private readonly Node _node;

    internal Area(Node node) => _node = node;

    public Vector2 Size { get; set; } = new(100, 100);

    /// <summary>In a <see cref="Stack"/>: the size it is given; 0 in a direction: as much as what is in it needs.</summary>
    public Vector2 Fixed { get; set; }

    /// <summary>In a <see cref="Stack"/>: its share of the room that is left.</summary>
    public float Grow { get; set; }

    /// <summary>The point of the rectangle that lies at the node, 0 to 1.</summary>
    public Vector2 Pivot { get; set; } = _middle;

    /// <summary>Where the corners hang in the parent's rectangle, 0 to 1, and how far from there.</summary>
    public Vector2 AnchorLow { get; set; } = _middle;
    public Vector2 AnchorHigh { get; set; } = _middle;
    public Vector2 OffsetLow { get; set; }
    public Vector2 OffsetHigh { get; set; }

    /// <summary>Fills the parent's rectangle up to a margin.</summary>
    public Area Stretch(float margin = 0)
    {
        (AnchorLow, AnchorHigh, OffsetLow, OffsetHigh) = (default, Vector2.One, new(margin), new(-margin));
        return this;
    }

    /// <summary>A corner in pixels: 0 low left, 1 high left, 2 high right, 3 low right.</summary>
    public Vector2 Corner(int index)
    {
        var world = _node.ToWorld(new((new Vector2(index is 2 or 3 ? 1 : 0, index is 1 or 2 ? 1 : 0) - Pivot) * Size, 0));
        return new(world.X, world.Y);
    }

    public bool Contains(Vector2 pixel)
    {
        var local = _node.ToLocal(new(pixel, _node.Position.Z));
        var low = -Pivot * Size;
        return local.X >= low.X && local.Y >= low.Y && local.X <= low.X + Size.X && local.Y <= low.Y + Size.Y;
    }

    internal bool IsFree => AnchorLow == _middle && AnchorHigh == _middle && OffsetLow == default;

    /// <summary>Takes its place in the parent's rectangle.</summary>
    internal void Hang(Area parent)
    {
        if (IsFree) return;
        var (low, high) = ((AnchorLow - parent.Pivot) * parent.Size + OffsetLow, (AnchorHigh - parent.Pivot) * parent.Size + OffsetHigh);
        var place = low;
        if (AnchorLow.X != AnchorHigh.X) (Size, place.X) = (Size with { X = high.X - low.X }, low.X + (high.X - low.X) * Pivot.X);
        if (AnchorLow.Y != AnchorHigh.Y) (Size, place.Y) = (Size with { Y = high.Y - low.Y }, low.Y + (high.Y - low.Y) * Pivot.Y);
        _node.LocalPosition = new(place, _node.LocalPosition.Z);
    }
}
