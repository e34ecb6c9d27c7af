namespace Fenwaith.Engine;

/// <summary>The rectangle of a widget's node.</summary>
public sealed class Area
{
    private readonly Node _node;

    internal Area(Node node) => _node = node;

    public Vector2 Size { get; set; } = new(100, 100);

    /// <summary>The point of the rectangle that lies at the node, 0 to 1.</summary>
    public Vector2 Pivot { get; set; } = new(0.5f, 0.5f);

    /// <summary>Where the corners hang in the parent's rectangle, 0 to 1, and how far from there.</summary>
    public Vector2 AnchorLow { get; set; } = new(0.5f, 0.5f);
    public Vector2 AnchorHigh { get; set; } = new(0.5f, 0.5f);
    public Vector2 OffsetLow { get; set; }
    public Vector2 OffsetHigh { get; set; }

    /// <summary>A corner in pixels: 0 low left, 1 high left, 2 high right, 3 low right.</summary>
    public Vector2 Corner(int index)
    {
        var at = (new Vector2(index is 2 or 3 ? 1 : 0, index is 1 or 2 ? 1 : 0) - Pivot) * Size;
        var world = _node.ToWorld(new(at, 0));
        return new(world.X, world.Y);
    }

    public bool Contains(Vector2 pixel)
    {
        var local = _node.ToLocal(new(pixel, _node.Position.Z));
        var low = -Pivot * Size;
        return local.X >= low.X && local.Y >= low.Y && local.X <= low.X + Size.X && local.Y <= low.Y + Size.Y;
    }
}
