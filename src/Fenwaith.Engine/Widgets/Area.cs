namespace Fenwaith.Engine;

/// <summary>
/// The layout rectangle of a widget's node. Anchors attach it to the parent's rectangle. If the two anchors differ, the rectangle stretches
/// between them; if they are equal, it keeps its size. By default, it is centred on the node. In a <see cref="Stack"/>, an area without
/// anchors gets its size and position from the stack.
/// </summary>
public sealed class Area
{
    private static readonly Vector2 _centre = new(0.5f);
    private readonly Node _node;
    private Vector2 _size = new(100, 100), _layoutOffset;

    internal Area(Node node) => _node = node;

    /// <summary>Size after the last layout. Setting it also changes the size that a stack reserves.</summary>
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

    /// <summary>Fixed size in a <see cref="Stack"/>. On an axis where it is 0, the area is as large as its content needs.</summary>
    public Vector2 FixedSize { get; set => SetProperty(ref field, value); }

    /// <summary>Weight for distributing the remaining space in a <see cref="Stack"/>. With 0, the area gets none of it.</summary>
    public float GrowWeight { get; set => SetProperty(ref field, value); }

    /// <summary>The point of the rectangle that is at the node's position, from 0 to 1.</summary>
    public Vector2 Pivot { get; set => SetProperty(ref field, value); } = _centre;

    /// <summary>Point in the parent's rectangle to which the lower left corner is attached, from 0 to 1.</summary>
    public Vector2 AnchorLow { get; set => SetProperty(ref field, value); } = _centre;
    /// <summary>Point in the parent's rectangle to which the upper right corner is attached, from 0 to 1.</summary>
    public Vector2 AnchorHigh { get; set => SetProperty(ref field, value); } = _centre;
    /// <summary>Distance of the lower left corner from its anchor. If both anchors are equal, this is the distance of the pivot.</summary>
    public Vector2 OffsetLow { get; set => SetProperty(ref field, value); }
    /// <summary>Distance of the upper right corner from its anchor.</summary>
    public Vector2 OffsetHigh { get; set => SetProperty(ref field, value); }

    /// <summary>Offset that moves the widget without a new layout, for example while a panel slides in.</summary>
    public Vector2 LayoutOffset
    {
        get => _layoutOffset;
        set
        {
            if (_layoutOffset == value) return;
            _node.LocalPosition += new Vector3(value - _layoutOffset, 0);
            _layoutOffset = value;
        }
    }

    /// <summary>Fills the parent's rectangle except for a margin.</summary>
    public Area Stretch(float margin = 0)
    {
        (AnchorLow, AnchorHigh, OffsetLow, OffsetHigh) = (default, Vector2.One, new(margin), new(-margin));
        return this;
    }

    /// <summary>Returns a corner in pixels: 0 bottom left, 1 top left, 2 top right, 3 bottom right.</summary>
    public Vector2 Corner(int index)
    {
        var worldPosition = _node.ToWorld(new((new Vector2(index is 2 or 3 ? 1 : 0, index is 1 or 2 ? 1 : 0) - Pivot) * Size, 0));
        return new(worldPosition.X, worldPosition.Y);
    }

    public bool Contains(Vector2 pixel)
    {
        var localPosition = _node.ToLocal(new(pixel, _node.Position.Z));
        var min = -Pivot * Size;
        return localPosition.X >= min.X && localPosition.Y >= min.Y
            && localPosition.X <= min.X + Size.X && localPosition.Y <= min.Y + Size.Y;
    }

    // ---- layout ----

    /// <summary>The size that was set by code, which a stack or anchors may override.</summary>
    internal Vector2 ExplicitSize { get; private set; } = new(100, 100);

    /// <summary>The size that the area needs in its stack, as last measured.</summary>
    internal Vector2 NeededSize { get; set; }

    internal bool IsUnanchored => AnchorLow == _centre && AnchorHigh == _centre && OffsetLow == default;
    internal bool IsStretched(int axis) => AnchorLow[axis] != AnchorHigh[axis];

    internal void SetLength(int axis, float length)
    {
        if (_size[axis] == length) return;
        _size[axis] = length;
        _node.InvalidateLayout();
    }

    /// <summary>Places the area in the parent's rectangle according to its anchors.</summary>
    internal void ApplyAnchors(Area parent)
    {
        if (IsUnanchored) return;
        var min = (AnchorLow - parent.Pivot) * parent.Size + OffsetLow;
        var max = (AnchorHigh - parent.Pivot) * parent.Size + OffsetHigh;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!IsStretched(axis)) continue;
            SetLength(axis, max[axis] - min[axis]);
            min[axis] += (max[axis] - min[axis]) * Pivot[axis];
        }
        SetPosition(min);
    }

    internal void SetPosition(Vector2 position) => _node.LocalPosition = new(position + _layoutOffset, _node.LocalPosition.Z);

    private void SetProperty<T>(ref T field, T value) where T : struct, IEquatable<T>
    {
        if (field.Equals(value)) return;
        field = value;
        _node.InvalidateLayout();
    }
}
