namespace Fenwaith.Game;

/// <summary>The front or the back edge of a mark on the ground.</summary>
public readonly record struct MarkEdge(Vector3 Left, Vector3 Right)
{
    /// <summary>Creates an edge from its centre and a vector from there to its right end.</summary>
    public static MarkEdge FromCentre(Vector3 centre, Vector3 halfWidth) => new(centre - halfWidth, centre + halfWidth);
}

/// <summary>The area of a new mark, which may cover older ones.</summary>
internal readonly struct MarkArea(MarkEdge front, MarkEdge back)
{
    private const float MaxSideOffset = 0.25f; // between the centres of both marks, in widths
    private const float MinParallelCosine = 0.9f; // of the angle between both marks

    private readonly Vector3 _centre = (front.Left + front.Right + back.Left + back.Right) / 4;
    private readonly Vector3 _direction = (front.Left + front.Right - back.Left - back.Right) / 2; // as long as the mark
    private readonly Vector3 _widthVector = back.Right - back.Left;

    public bool Covers(MarkEdge oldFront, MarkEdge oldBack)
    {
        var oldFrontCentre = (oldFront.Left + oldFront.Right) / 2;
        var oldBackCentre = (oldBack.Left + oldBack.Right) / 2;
        var offset = (oldFrontCentre + oldBackCentre) / 2 - _centre;
        var oldDirection = oldFrontCentre - oldBackCentre;
        // The vectors aren't normalised, so their dot products are compared with products of their lengths.
        var overlapsAlong = MathF.Abs(Vector3.Dot(offset, _direction)) <= _direction.LengthSquared() / 2;
        var overlapsAcross = MathF.Abs(Vector3.Dot(offset, _widthVector)) < _widthVector.LengthSquared() * MaxSideOffset;
        var minParallelDot = MinParallelCosine * _direction.Length() * oldDirection.Length();
        var isParallel = MathF.Abs(Vector3.Dot(_direction, oldDirection)) > minParallelDot;
        return overlapsAlong && overlapsAcross && isParallel;
    }
}
