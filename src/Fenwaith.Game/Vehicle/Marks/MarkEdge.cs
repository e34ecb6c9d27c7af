namespace Fenwaith.Game;

/// <summary>The front or the back edge of a mark on the ground.</summary>
public readonly record struct MarkEdge(Vector3 Left, Vector3 Right)
{
    /// <summary>Creates an edge from its centre and a vector from there to its right end.</summary>
    public static MarkEdge FromCentre(Vector3 centre, Vector3 halfWidth) => new(centre - halfWidth, centre + halfWidth);
}
