namespace Fenwaith.Engine;

/// <summary>One of the rings that make up a solid of revolution. The surface between two of them is a band.</summary>
/// <param name="Distance">Distance from the origin, measured along the axis.</param>
/// <param name="Color">Colour of the band from this ring to the next one. By default, it is the current paint.</param>
public readonly record struct Ring(float Distance, float Radius, Color? Color = null);

/// <summary>Adds round solids to a mesh.</summary>
public static class RoundSolids
{
    /// <summary>Ends with a smaller radius than this count as a point, which needs no cap.</summary>
    private const float MinCapRadius = 0.001f;

    /// <summary>Adds a flat disc, such as a rivet, a lamp or the mouth of a tube.</summary>
    public static void AddDisc(this MeshBuilder builder, Vector3 centre, Vector3 normal, float radius, int sideCount)
    {
        var (tangent, bitangent) = GetPerpendiculars(normal);
        for (var i = 1; i + 1 < sideCount; i++) builder.AddTriangle(GetPoint(0), GetPoint(i + 1), GetPoint(i));

        Vector3 GetPoint(int i) => centre + GetDirection(tangent, bitangent, i, sideCount) * radius;
    }

    /// <summary>Returns the direction from the centre of a ring to one of its points.</summary>
    private static Vector3 GetDirection(Vector3 tangent, Vector3 bitangent, int pointIndex, int sideCount)
    {
        var (sin, cos) = MathF.SinCos((pointIndex + 0.5f) * MathF.Tau / sideCount);
        return tangent * cos + bitangent * sin;
    }

    internal static (Vector3, Vector3) GetPerpendiculars(Vector3 axis)
    {
        var tangent = Vector3.Normalize(Vector3.Cross(MathF.Abs(axis.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY, axis));
        return (tangent, Vector3.Cross(axis, tangent));
    }

    /// <summary>Adds a solid of revolution, such as a barrel.</summary>
    /// <remarks>Its first end is only closed if the builder adds undersides.</remarks>
    public static void AddLathe(
        this MeshBuilder builder, Vector3 origin, Vector3 axis, int sideCount, params Ring[] rings)
    {
        axis = Vector3.Normalize(axis);
        var (tangent, bitangent) = GetPerpendiculars(axis);
        var firstVertex = builder.Vertices.Count;
        var defaultPaint = builder.Paint;
        for (var band = 0; band + 1 < rings.Length; band++)
        {
            var (start, end) = (rings[band], rings[band + 1]);
            builder.Paint = start.Color ?? defaultPaint;
            for (var i = 0; i < sideCount; i++)
                builder.AddQuad(GetPoint(start, i), GetPoint(start, i + 1), GetPoint(end, i + 1), GetPoint(end, i));
        }
        builder.Paint = defaultPaint;

        var (nearEnd, farEnd) = (rings[0], rings[^1]);
        // A tyre has no ends, for example, because its last ring is the first one again.
        var hasEnds = nearEnd.Distance != farEnd.Distance || nearEnd.Radius != farEnd.Radius;
        var closesFarEnd = hasEnds && farEnd.Radius > MinCapRadius;
        // The near end usually stands on something.
        var closesNearEnd = hasEnds && nearEnd.Radius > MinCapRadius && builder.HasUndersides;
        for (var i = 1; i + 1 < sideCount; i++)
        {
            var next = i + 1;
            if (closesFarEnd) builder.AddTriangle(GetPoint(farEnd, 0), GetPoint(farEnd, i), GetPoint(farEnd, next));
            if (closesNearEnd) builder.AddTriangle(GetPoint(nearEnd, 0), GetPoint(nearEnd, next), GetPoint(nearEnd, i));
        }
        builder.FlipIfInsideOut(firstVertex); // depends on whether the rings follow the axis or run against it

        Vector3 GetPoint(Ring ring, int i) =>
            origin + axis * ring.Distance + GetDirection(tangent, bitangent, i, sideCount) * ring.Radius;
    }

    /// <summary>Adds a faceted ball or ellipsoid.</summary>
    /// <param name="getScale">Scales the distance of each vertex from the centre, for uneven shapes.</param>
    public static void AddBall(
        this MeshBuilder builder, Vector3 centre, Vector3 radii, int detail = 1, Func<Vector3, float>? getScale = null)
    {
        var firstVertex = builder.Vertices.Count;
        foreach (var (a, b, c) in GetSphereFaces(detail)) builder.AddTriangle(GetPoint(a), GetPoint(b), GetPoint(c));
        builder.FlipIfInsideOut(firstVertex);

        Vector3 GetPoint(Vector3 direction) => centre + direction * radii * (getScale?.Invoke(direction) ?? 1);
    }

    /// <summary>Returns the triangles of an octahedron, each split into 4 so many times: 8, 32 or 128.</summary>
    private static IEnumerable<(Vector3 A, Vector3 B, Vector3 C)> GetSphereFaces(int detail)
    {
        if (detail == 0)
        {
            // A square around the y axis.
            Vector3[] equator = [new(0.8f, 0, 0.6f), new(0.6f, 0, -0.8f), new(-0.8f, 0, -0.6f), new(-0.6f, 0, 0.8f)];
            return Enumerable.Range(0, 4).SelectMany(i =>
            {
                var (current, next) = (equator[i], equator[(i + 1) % 4]);
                return new[] { (Vector3.UnitY, current, next), (-Vector3.UnitY, next, current) };
            });
        }
        return GetSphereFaces(detail - 1).SelectMany(static face =>
        {
            var (a, b, c) = face;
            var (ab, bc, ca) = (Vector3.Normalize(a + b), Vector3.Normalize(b + c), Vector3.Normalize(c + a));
            return new[] { (a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca) };
        });
    }
}
