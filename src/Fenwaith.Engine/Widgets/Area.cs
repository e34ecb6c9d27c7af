namespace Fenwaith.Engine;

/// <summary>The rectangle of a widget. Anchors attach it to a point of the parent, or stretch it with that.</summary>
/// <remarks>
/// For example, with both anchors at (1, 0), the pivot keeps its distance from the parent's lower right corner. With
/// anchors at (0, 0) and (1, 1), the area grows with its parent. Without anchors, it gets its size and position from a
/// <see cref="Stack"/>, if it's in one.
/// </remarks>
public sealed class Area
{
    private static readonly Vector2 _defaultSize = new(100, 100);
    private Anchors _anchors = new();
    private Vector2 _size = _defaultSize, _visualOffset;

    internal Area(Node node) => Node = node;

    internal Node Node { get; }

    /// <summary>Size after the last layout. Setting it also changes the <see cref="ExplicitSize"/>.</summary>
    public Vector2 Size
    {
        get => _size;
        set
        {
            if (ExplicitSize == value && _size == value) return;
            ExplicitSize = _size = value;
            Node.InvalidateLayout();
        }
    }

    /// <summary>Fixed size in a <see cref="Stack"/>. Where it is 0, the content determines the size.</summary>
    public Vector2 FixedSize { get; set => SetProperty(ref field, value); }

    /// <summary>Weight by which the area shares the remaining space in a <see cref="Stack"/>.</summary>
    public float GrowWeight { get; set => SetProperty(ref field, value); }

    /// <summary>The point of the rectangle that is at the node's position, from 0 to 1.</summary>
    public Vector2 Pivot { get; set => SetProperty(ref field, value); } = new(0.5f);

    /// <summary>Point in the parent's rectangle to which the lower left corner is attached, from 0 to 1.</summary>
    public Vector2 AnchorLow { get => _anchors.Low; set => SetProperty(ref _anchors.Low, value); }

    /// <summary>Point in the parent's rectangle to which the upper right corner is attached, from 0 to 1.</summary>
    public Vector2 AnchorHigh { get => _anchors.High; set => SetProperty(ref _anchors.High, value); }

    /// <summary>Distance of the lower left corner from its anchor or, if both are equal, of the pivot.</summary>
    public Vector2 OffsetLow { get => _anchors.OffsetLow; set => SetProperty(ref _anchors.OffsetLow, value); }

    /// <summary>Distance of the upper right corner from its anchor.</summary>
    public Vector2 OffsetHigh { get => _anchors.OffsetHigh; set => SetProperty(ref _anchors.OffsetHigh, value); }

    /// <summary>Offset that moves the widget without a new layout, for example while a panel slides in.</summary>
    public Vector2 VisualOffset
    {
        get => _visualOffset;
        set
        {
            if (_visualOffset == value) return;
            Node.LocalPosition += new Vector3(value - _visualOffset, 0);
            _visualOffset = value;
        }
    }

    /// <summary>Fills the parent's rectangle except for a margin.</summary>
    public Area Stretch(float margin = 0)
    {
        (AnchorLow, AnchorHigh, OffsetLow, OffsetHigh) = (default, Vector2.One, new(margin), new(-margin));
        return this;
    }

    /// <summary>Attaches the widget to the parent's left edge, or to the upper one for the y axis.</summary>
    internal void AttachToStart(int axis)
    {
        var isHorizontal = axis == Axis.X;
        AnchorLow = isHorizontal ? Vector2.Zero : new(0, 1);
        AnchorHigh = isHorizontal ? new(0, 1) : Vector2.One;
        Pivot = isHorizontal ? new(0, 0.5f) : new(0.5f, 1);
    }

    // Everything below is only used by the layout.

    /// <summary>The last size that was set by code. Images and the like need this size in a stack.</summary>
    internal Vector2 ExplicitSize { get; private set; } = _defaultSize;

    internal Vector2 NeededSize { get; set; } // the size that the area needs in its stack, as last measured

    internal ref readonly Anchors Anchors => ref _anchors;

    /// <summary>The position that a layout has given to the node, without the <see cref="VisualOffset"/>.</summary>
    internal Vector2 LayoutPosition
    {
        get => new(Node.LocalPosition.X - _visualOffset.X, Node.LocalPosition.Y - _visualOffset.Y);
        set => Node.LocalPosition = new(value + _visualOffset, Node.LocalPosition.Z);
    }

    /// <summary>Sets the size along an axis as the result of a layout. The explicit size stays the same.</summary>
    internal void SetLength(int axis, float length)
    {
        if (_size[axis] == length) return;
        _size[axis] = length;
        Node.InvalidateLayout();
    }

    /// <summary>Moves and stretches the widget as its anchors demand, after the parent's size has changed.</summary>
    internal void ApplyAnchors(Area parent)
    {
        if (_anchors.AreUnset) return;
        var (lowCorner, highCorner) = _anchors.GetCorners(parent.Size, parent.Pivot);
        var position = lowCorner; // if the area isn't stretched, this is already the position of its pivot
        for (var axis = Axis.X; axis <= Axis.Y; axis++)
        {
            if (!_anchors.AreStretched(axis)) continue;
            var length = highCorner[axis] - lowCorner[axis];
            SetLength(axis, length);
            position[axis] += length * Pivot[axis];
        }
        LayoutPosition = position;
    }

    private void SetProperty<T>(ref T storage, T value) where T : struct, IEquatable<T>
    {
        if (storage.Equals(value)) return;
        storage = value;
        Node.InvalidateLayout();
    }
}
