namespace Fenwaith.Engine;

/// <summary>How an <see cref="Area"/> is attached to its parent: by one point, or stretched between two.</summary>
internal struct Anchors()
{
    private static readonly Vector2 _centre = new(0.5f);

    /// <summary>Points of the parent to which the lower left and the upper right corner are attached.</summary>
    public Vector2 Low = _centre, High = _centre;

    /// <summary>Distances of the corners from these points.</summary>
    public Vector2 OffsetLow, OffsetHigh;

    /// <summary>Whether the anchors are those of a new area, which its node or stack positions.</summary>
    public readonly bool AreUnset => Low == _centre && High == _centre && OffsetLow == default;

    /// <summary>Whether the parent's size determines that of the area on an <see cref="Axis"/>.</summary>
    public readonly bool AreStretched(int axis) => Low[axis] != High[axis];

    /// <summary>Returns the positions of both corners, relative to the parent's pivot.</summary>
    public readonly (Vector2 Min, Vector2 Max) GetCorners(Vector2 parentSize, Vector2 parentPivot) =>
        ((Low - parentPivot) * parentSize + OffsetLow, (High - parentPivot) * parentSize + OffsetHigh);
}
