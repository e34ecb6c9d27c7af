namespace Fenwaith.Platform;

/// <summary>Adds soft spots of light, shadow and dust to <see cref="BlendedTriangles"/>.</summary>
internal static class SoftShapes
{
    /// <summary>Radius at which a spot has its halfway strength, as a fraction of the whole radius.</summary>
    private const float HalfwayRadius = 0.45f;

    /// <summary>Adds a soft round spot, which is strongest in the centre and fades to nothing at the edge.</summary>
    /// <param name="firstAxis">Half of one axis of the spot.</param>
    /// <param name="secondAxis">Half of the other axis of the spot.</param>
    /// <param name="halfwayFactor">Strength about halfway to the edge, as a fraction of the strength in the centre.</param>
    public static void AddSpot(
        this BlendedTriangles triangles, Vector3 centre, Vector3 firstAxis, Vector3 secondAxis,
        Color color, float opacity, int sideCount, float halfwayFactor)
    {
        var centreColor = BlendedTriangles.PackColor(color, opacity);
        var halfwayColor = BlendedTriangles.PackColor(color, opacity * halfwayFactor);
        var edgeColor = BlendedTriangles.PackColor(color, 0);
        var previousPoint = firstAxis;
        for (var i = 1; i <= sideCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sideCount);
            var nextPoint = firstAxis * cos + secondAxis * sin;
            var previousHalfway = centre + previousPoint * HalfwayRadius;
            var nextHalfway = centre + nextPoint * HalfwayRadius;
            triangles.Add(centre, centreColor, previousHalfway, halfwayColor, nextHalfway, halfwayColor);
            triangles.Add(previousHalfway, halfwayColor, centre + previousPoint, edgeColor, nextHalfway, halfwayColor);
            triangles.Add(nextHalfway, halfwayColor, centre + previousPoint, edgeColor, centre + nextPoint, edgeColor);
            previousPoint = nextPoint;
        }
    }

    /// <summary>Adds a spot that fades evenly to its edge. It needs fewer triangles, for smoke trails of hundreds of spots.</summary>
    public static void AddSimpleSpot(
        this BlendedTriangles triangles, Vector3 centre, Vector3 firstAxis, Vector3 secondAxis, Color color, float opacity, int sideCount)
    {
        var (centreColor, edgeColor) = (BlendedTriangles.PackColor(color, opacity), BlendedTriangles.PackColor(color, 0));
        var previousPoint = centre + firstAxis;
        for (var i = 1; i <= sideCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sideCount);
            var nextPoint = centre + firstAxis * cos + secondAxis * sin;
            triangles.Add(centre, centreColor, previousPoint, edgeColor, nextPoint, edgeColor);
            previousPoint = nextPoint;
        }
    }

    /// <summary>Adds a soft spot that follows the slopes of the ground, so that the ground doesn't hide any part of it.</summary>
    /// <param name="floorHeight">The height of the floor if there is no terrain.</param>
    public static void AddGroundSpot(
        this BlendedTriangles triangles, Vector3 centre, float floorHeight, float radius,
        Color color, float opacity, int sideCount, float halfwayFactor)
    {
        var previousCount = triangles.VertexCount;
        triangles.AddSpot(centre, Vector3.UnitX * radius, Vector3.UnitZ * radius, color, opacity, sideCount, halfwayFactor);
        foreach (ref var vertex in triangles.GetVerticesSince(previousCount))
            vertex.Position = GroundLevel.Project(new(vertex.Position.X, vertex.Position.Z), floorHeight);
    }
}
