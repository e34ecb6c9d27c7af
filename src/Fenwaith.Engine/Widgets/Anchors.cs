namespace Fenwaith.Engine;

/// <summary>How an <see cref="Area"/> is attached to its parent's rectangle: by one point, or stretched between two.</summary>
internal struct Anchors()
{
    private static readonly Vector2 _centre = new(0.5f);

    /// <summary>Points in the parent's rectangle to which the lower left and the upper right corner are attached, from 0 to 1.</summary>
    public Vector2 Low = _centre, High = _centre;

    /// <summary>Distances of the corners from these points.</summary>
    public Vector2 OffsetLow, OffsetHigh;

    /// <summary>Whether the anchors are those of a new area. The node's own position, or its stack, then decides where it is.</summary>
    public readonly bool AreUnset => Low == _centre && High == _centre && OffsetLow == default;

    /// <summary>Whether the parent's size determines that of the area on an <see cref="Axis"/>.</summary>
    public readonly bool AreStretched(int axis) => Low[axis] != High[axis];

    /// <summary>Returns the positions of both corners, relative to the parent's pivot.</summary>
    public readonly (Vector2 Min, Vector2 Max) GetCorners(Vector2 parentSize, Vector2 parentPivot) =>
        ((Low - parentPivot) * parentSize + OffsetLow, (High - parentPivot) * parentSize + OffsetHigh);
}
