namespace Fenwaith.Platform;

/// <summary>The look of a soft spot.</summary>
/// <param name="Opacity">Opacity in the centre, instead of the colour's own.</param>
internal readonly record struct SpotLook(Color Color, float Opacity, int SideCount);

/// <summary>Adds soft spots of light, shadow and dust to <see cref="BlendedTriangles"/>.</summary>
internal static class SoftSpots
{
    private const float InnerRadius = 0.45f; // radius of the inner ring of vertices, as a fraction of the whole radius
    private const float MinOpacity = 0.01f, MinRadius = 0.01f; // smaller particles can't be seen; the radius is in metres

    public static bool IsVisible(Color color, float radius) => color.A > MinOpacity && radius > MinRadius;

    /// <summary>Adds a soft round spot, which is strongest in the centre and fades to nothing at the edge.</summary>
    /// <param name="firstAxis">Half of one axis of the spot. The other one is at right angles to it.</param>
    /// <param name="innerStrength">Opacity about halfway to the edge, as a fraction of that in the centre.</param>
    public static Span<BlendVertex> AddSpot(
        this BlendedTriangles triangles, Vector3 centre, Vector3 firstAxis, Vector3 secondAxis, in SpotLook look, float innerStrength)
    {
        var previousCount = triangles.VertexCount;
        var innerColor = BlendedTriangles.PackColor(look.Color, look.Opacity * innerStrength);
        var edgeColor = BlendedTriangles.PackColor(look.Color, 0);
        var middle = new BlendVertex(centre, BlendedTriangles.PackColor(look.Color, look.Opacity));
        var previousInner = new BlendVertex(centre + firstAxis * InnerRadius, innerColor);
        var previousEdge = new BlendVertex(centre + firstAxis, edgeColor);
        for (var i = 1; i <= look.SideCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / look.SideCount);
            var offset = firstAxis * cos + secondAxis * sin;
            var inner = new BlendVertex(centre + offset * InnerRadius, innerColor);
            var edge = new BlendVertex(centre + offset, edgeColor);
            triangles.Add(middle, previousInner, inner); // a sector of the inner disc
            triangles.Add(previousInner, previousEdge, inner); // and the two halves of the ring's sector around it
            triangles.Add(inner, previousEdge, edge);
            (previousInner, previousEdge) = (inner, edge);
        }
        return triangles.GetVerticesSince(previousCount);
    }

    /// <summary>Adds a spot that fades evenly to its edge. It needs fewer triangles, for smoke trails of hundreds of spots.</summary>
    public static void AddSimpleSpot(
        this BlendedTriangles triangles, Vector3 centre, Vector3 firstAxis, Vector3 secondAxis, in SpotLook look)
    {
        var edgeColor = BlendedTriangles.PackColor(look.Color, 0);
        var middle = new BlendVertex(centre, BlendedTriangles.PackColor(look.Color, look.Opacity));
        var previousEdge = new BlendVertex(centre + firstAxis, edgeColor);
        for (var i = 1; i <= look.SideCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / look.SideCount);
            var edge = new BlendVertex(centre + firstAxis * cos + secondAxis * sin, edgeColor);
            triangles.Add(middle, previousEdge, edge);
            previousEdge = edge;
        }
    }

    /// <summary>Adds a soft spot that follows the slopes of the ground, so that the ground doesn't hide any part of it.</summary>
    /// <param name="floorHeight">The height of the floor if there is no terrain.</param>
    public static void AddGroundSpot(
        this BlendedTriangles triangles, Vector3 centre, float floorHeight, float radius, in SpotLook look, float innerStrength)
    {
        var vertices = triangles.AddSpot(centre, Vector3.UnitX * radius, Vector3.UnitZ * radius, look, innerStrength);
        foreach (ref var vertex in vertices)
            vertex.Position = GroundLevel.Project(new(vertex.Position.X, vertex.Position.Z), floorHeight);
    }
}
