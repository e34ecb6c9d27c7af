namespace Fenwaith.Engine;

/// <summary>The layout rectangle of a widget. Anchors attach it to the parent's rectangle, or stretch it between two of them.</summary>
/// <remarks>
/// For example, with both anchors at (1, 0), the pivot keeps its distance from the parent's lower right corner. With anchors at (0, 0) and
/// (1, 1), the area grows with its parent. Without anchors, it gets its size and position from a <see cref="Stack"/>, if it's in one.
/// </remarks>
public sealed class Area
{
    private static readonly Vector2 _centreAnchor = new(0.5f), _defaultSize = new(100, 100);
    private readonly Node _node;
    private Vector2 _size = _defaultSize, _visualOffset;

    internal Area(Node node) => _node = node;

    /// <summary>Size after the last layout. Setting it also changes the <see cref="ExplicitSize"/>.</summary>
    public Vector2 Size
    {
        get => _size;
        set
        {
            if (ExplicitSize == value && _size == value) return;
            ExplicitSize = _size = value;
            _node.InvalidateLayout();
        }
    }

    /// <summary>The last size that was set by code. A stack reserves it for content without a size of its own, such as an image.</summary>
    internal Vector2 ExplicitSize { get; private set; } = _defaultSize;

    internal Vector2 NeededSize { get; set; } // the size that the area needs in its stack, as last measured

    /// <summary>Fixed size in a <see cref="Stack"/>. On an axis where it is 0, the area is as large as its content needs.</summary>
    public Vector2 FixedSize { get; set => SetProperty(ref field, value); }

    /// <summary>Weight for distributing the remaining space in a <see cref="Stack"/>. With 0, the area gets none of it.</summary>
    public float GrowWeight { get; set => SetProperty(ref field, value); }

    /// <summary>The point of the rectangle that is at the node's position, from 0 to 1.</summary>
    public Vector2 Pivot { get; set => SetProperty(ref field, value); } = _centreAnchor;

    /// <summary>Point in the parent's rectangle to which the lower left corner is attached, from 0 to 1.</summary>
    public Vector2 AnchorLow { get; set => SetProperty(ref field, value); } = _centreAnchor;
    /// <summary>Point in the parent's rectangle to which the upper right corner is attached, from 0 to 1.</summary>
    public Vector2 AnchorHigh { get; set => SetProperty(ref field, value); } = _centreAnchor;
    /// <summary>Distance of the lower left corner from its anchor. If both anchors are equal, this is the distance of the pivot.</summary>
    public Vector2 OffsetLow { get; set => SetProperty(ref field, value); }
    /// <summary>Distance of the upper right corner from its anchor.</summary>
    public Vector2 OffsetHigh { get; set => SetProperty(ref field, value); }

    /// <summary>Offset that moves the widget without a new layout, for example while a panel slides in.</summary>
    public Vector2 VisualOffset
    {
        get => _visualOffset;
        set
        {
            if (_visualOffset == value) return;
            _node.LocalPosition += new Vector3(value - _visualOffset, 0);
            _visualOffset = value;
        }
    }

    /// <summary>Fills the parent's rectangle except for a margin.</summary>
    public Area Stretch(float margin = 0)
    {
        (AnchorLow, AnchorHigh, OffsetLow, OffsetHigh) = (default, Vector2.One, new(margin), new(-margin));
        return this;
    }

    // Points of the rectangle on the screen, in pixels.
    public Vector2 BottomLeft => GetPixel(new(0, 0));
    public Vector2 TopLeft => GetPixel(new(0, 1));
    public Vector2 TopRight => GetPixel(new(1, 1));
    public Vector2 BottomRight => GetPixel(new(1, 0));
    public Vector2 Centre => (BottomLeft + TopRight) / 2;

    /// <param name="point">Point of the rectangle, from (0, 0) at the bottom left to (1, 1) at the top right.</param>
    private Vector2 GetPixel(Vector2 point)
    {
        var worldPosition = _node.ToWorld(new((point - Pivot) * Size, 0));
        return new(worldPosition.X, worldPosition.Y);
    }

    /// <summary>Returns the distance of a pixel from the upper left corner in local units, with y pointing down.</summary>
    internal Vector2 GetDistanceFromTopLeft(Vector2 pixel)
    {
        var position = _node.ToLocal(new(pixel, 0));
        return new(position.X + Pivot.X * Size.X, (1 - Pivot.Y) * Size.Y - position.Y);
    }

    public bool Contains(Vector2 pixel)
    {
        var localPosition = _node.ToLocal(new(pixel, _node.Position.Z));
        var min = -Pivot * Size;
        return localPosition.X >= min.X && localPosition.Y >= min.Y
            && localPosition.X <= min.X + Size.X && localPosition.Y <= min.Y + Size.Y;
    }

    /// <summary>Whether the anchors are those of a new area, so that the node's own position counts.</summary>
    internal bool IsUnanchored => AnchorLow == _centreAnchor && AnchorHigh == _centreAnchor && OffsetLow == default;

    internal bool IsStretched(int axis) => AnchorLow[axis] != AnchorHigh[axis];

    /// <summary>Sets the size along an <see cref="Axis"/> as the result of a layout, which keeps the explicit size.</summary>
    internal void SetLength(int axis, float length)
    {
        if (_size[axis] == length) return;
        _size[axis] = length;
        _node.InvalidateLayout();
    }

    internal void ApplyAnchors(Area parent)
    {
        if (IsUnanchored) return;
        var min = (AnchorLow - parent.Pivot) * parent.Size + OffsetLow;
        var max = (AnchorHigh - parent.Pivot) * parent.Size + OffsetHigh;
        var position = min;
        for (var axis = Axis.X; axis <= Axis.Y; axis++)
        {
            if (!IsStretched(axis)) continue;
            var length = max[axis] - min[axis];
            SetLength(axis, length);
            position[axis] += length * Pivot[axis];
        }
        LayoutPosition = position;
    }

    /// <summary>The position that a layout has given to the node, without the <see cref="VisualOffset"/>.</summary>
    internal Vector2 LayoutPosition
    {
        get => new(_node.LocalPosition.X - _visualOffset.X, _node.LocalPosition.Y - _visualOffset.Y);
        set => _node.LocalPosition = new(value + _visualOffset, _node.LocalPosition.Z);
    }

    private void SetProperty<T>(ref T storage, T value) where T : struct, IEquatable<T>
    {
        if (storage.Equals(value)) return;
        storage = value;
        _node.InvalidateLayout();
    }
}
