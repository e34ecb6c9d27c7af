namespace Fenwaith.Engine;

/// <summary>Adds simple solids to a mesh.</summary>
public static class MeshSolids
{
    /// <summary>Connects closed rings with the same number of points into a solid with flat ends.</summary>
    public static void AddLoft(
        this MeshBuilder builder, IReadOnlyList<Vector3[]> rings, Func<int, int, bool>? isEdge = null, bool hasFirstCap = true)
    {
        var (firstVertex, pointCount) = (builder.Vertices.Count, rings[0].Length);
        for (var ring = 0; ring + 1 < rings.Count; ring++)
            for (var i = 0; i < pointCount; i++)
            {
                var (next, start, end) = ((i + 1) % pointCount, rings[ring], rings[ring + 1]);
                builder.AddQuad(start[i], start[next], end[next], end[i], isEdge?.Invoke(ring, i) ?? false);
            }
        for (var i = 1; i + 1 < pointCount; i++)
        {
            if (hasFirstCap) builder.AddTriangle(rings[0][0], rings[0][i + 1], rings[0][i]);
            builder.AddTriangle(rings[^1][0], rings[^1][i], rings[^1][i + 1]);
        }
        builder.FlipIfInsideOut(firstVertex);
    }

    /// <summary>Adds the main body of a vehicle by connecting octagonal sections along z.</summary>
    public static void AddHull(this MeshBuilder builder, params HullSection[] sections) =>
        builder.AddLoft([.. sections.Select(GetOutline)], static (_, side) => side is 0 or 2 or 4 or 6);

    private static Vector3[] GetOutline(HullSection section)
    {
        var (width, bottom, top, z) = (section.HalfWidth, section.Bottom, section.Top, section.Z);
        var (topCut, bottomCut) = (section.TopCut, section.BottomCut);
        return
        [
            new(width - bottomCut.X, bottom, z), new(width, bottom + bottomCut.Y, z),
            new(width, top - topCut.Y, z), new(width - topCut.X, top, z),
            new(-width + topCut.X, top, z), new(-width, top - topCut.Y, z),
            new(-width, bottom + bottomCut.Y, z), new(-width + bottomCut.X, bottom, z),
        ];
    }

    /// <summary>Minimum height in metres at which a box gets an underside, because it can be seen from below.</summary>
    private const float UndersideVisibleHeight = 3;

    /// <summary>
    /// Adds a box. Its underside is left out unless it's high enough to be seen from below. A bevel cuts off the top edges, so that they
    /// catch the light.
    /// </summary>
    public static void AddBox(this MeshBuilder builder, Vector3 centre, Vector3 size, float bevel = 0, float taper = 1) =>
        builder.WithTransform(Matrix4x4.CreateTranslation(centre), () =>
        {
            var halfSize = size / 2;
            var (x, z) = (halfSize.X * taper, halfSize.Z * taper);
            var undersideHeight = Vector3.Transform(new(0, -halfSize.Y, 0), builder.Transform).Y;
            var isSeenFromBelow = builder.HasUndersides || undersideHeight > UndersideVisibleHeight;
            var bottomRing = CreateRing(-halfSize.Y, halfSize.X, halfSize.Z);
            if (bevel <= 0 || !builder.HasBevels)
            {
                builder.AddLoft([bottomRing, CreateRing(halfSize.Y, x, z)], hasFirstCap: isSeenFromBelow);
                return;
            }
            var (bevelRing, topRing) = (CreateRing(halfSize.Y - bevel, x, z), CreateRing(halfSize.Y, x - bevel, z - bevel));
            builder.AddLoft([bottomRing, bevelRing, topRing], static (band, _) => band == 1, hasFirstCap: isSeenFromBelow);
        });

    private static Vector3[] CreateRing(float y, float x, float z) => [new(x, y, z), new(x, y, -z), new(-x, y, -z), new(-x, y, z)];

    /// <summary>Adds a flat disc, such as a rivet, a lamp or the mouth of a tube.</summary>
    public static void AddDisc(this MeshBuilder builder, Vector3 centre, Vector3 normal, float radius, int sideCount)
    {
        var (tangent, bitangent) = GetPerpendiculars(normal);
        for (var i = 1; i + 1 < sideCount; i++) builder.AddTriangle(GetPoint(0), GetPoint(i + 1), GetPoint(i));

        Vector3 GetPoint(int i)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / sideCount);
            return centre + (tangent * cos + bitangent * sin) * radius;
        }
    }

    /// <summary>Returns two directions that are perpendicular to an axis and to each other.</summary>
    internal static (Vector3, Vector3) GetPerpendiculars(Vector3 axis)
    {
        var tangent = Vector3.Normalize(Vector3.Cross(MathF.Abs(axis.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY, axis));
        return (tangent, Vector3.Cross(axis, tangent));
    }

    /// <summary>Adds a plate: a side view (z, y) extruded along x, with chamfered edges.</summary>
    public static void AddPlate(this MeshBuilder builder, float startX, float endX, float chamfer, params Vector2[] sideView)
    {
        var (centre, halfWidth) = ((startX + endX) / 2, MathF.Abs(endX - startX) / 2);
        var (minX, maxX) = (centre - halfWidth, centre + halfWidth);
        if (!builder.HasBevels)
        {
            builder.AddLoft([ToRing(sideView, startX), ToRing(sideView, endX)]);
            return;
        }
        var innerOutline = GetInsetOutline(sideView, chamfer);
        builder.AddLoft([ToRing(innerOutline, minX), ToRing(sideView, minX + chamfer),
            ToRing(sideView, maxX - chamfer), ToRing(innerOutline, maxX)]);

        static Vector3[] ToRing(Vector2[] points, float x) => [.. points.Select(point => new Vector3(x, point.Y, point.X))];
    }

    private static Vector2[] GetInsetOutline(Vector2[] points, float depth)
    {
        var area = 0f;
        for (var i = 0; i < points.Length; i++) area += Geometry2D.Cross(points[i], points[(i + 1) % points.Length]);
        var result = new Vector2[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var previousEdge = Vector2.Normalize(points[i] - points[(i + points.Length - 1) % points.Length]);
            var nextEdge = Vector2.Normalize(points[(i + 1) % points.Length] - points[i]);
            var (previousNormal, nextNormal) =
                (new Vector2(-previousEdge.Y, previousEdge.X) * MathF.Sign(area), new Vector2(-nextEdge.Y, nextEdge.X) * MathF.Sign(area));
            var mitre = Vector2.Normalize(previousNormal + nextNormal);
            result[i] = points[i] + mitre * depth / MathF.Max(Vector2.Dot(mitre, previousNormal), 0.4f);
        }
        return result;
    }

    /// <summary>
    /// Adds a solid of revolution. Each point of the profile consists of a distance along the axis and the radius at that distance.
    /// </summary>
    public static void AddLathe(this MeshBuilder builder, Vector3 origin, Vector3 axis, int sideCount, params Vector2[] profile) =>
        builder.AddLathe(origin, axis, sideCount, getRingColor: null, profile);

    public static void AddLathe(
        this MeshBuilder builder, Vector3 origin, Vector3 axis, int sideCount, Func<int, Color?>? getRingColor, params Vector2[] profile)
    {
        axis = Vector3.Normalize(axis);
        var (tangent, bitangent) = GetPerpendiculars(axis);
        var (firstVertex, defaultPaint) = (builder.Vertices.Count, builder.Paint);
        for (var ring = 0; ring + 1 < profile.Length; ring++)
        {
            builder.Paint = getRingColor?.Invoke(ring) ?? defaultPaint;
            var (ringStart, ringEnd) = (profile[ring], profile[ring + 1]);
            for (var i = 0; i < sideCount; i++)
                builder.AddQuad(GetPoint(ringStart, i), GetPoint(ringStart, i + 1), GetPoint(ringEnd, i + 1), GetPoint(ringEnd, i));
        }
        builder.Paint = defaultPaint;
        // Close the far end, unless the profile is a closed ring, as for a duct. The near end usually stands on something, so it is only
        // closed if the builder adds undersides.
        for (var i = 1; i + 1 < sideCount && profile[0] != profile[^1]; i++)
        {
            if (profile[^1].Y > 0.001f)
                builder.AddTriangle(GetPoint(profile[^1], 0), GetPoint(profile[^1], i), GetPoint(profile[^1], i + 1));
            if (builder.HasUndersides && profile[0].Y > 0.001f)
                builder.AddTriangle(GetPoint(profile[0], 0), GetPoint(profile[0], i + 1), GetPoint(profile[0], i));
        }
        builder.FlipIfInsideOut(firstVertex);

        Vector3 GetPoint(Vector2 point, int i)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / sideCount);
            return origin + axis * point.X + (tangent * cos + bitangent * sin) * point.Y;
        }
    }

    /// <summary>Adds a faceted ball. An optional shape function moves each vertex in or out.</summary>
    public static void AddBall(
        this MeshBuilder builder, Vector3 centre, Vector3 radius, int detail = 1, Func<Vector3, float>? getScale = null)
    {
        var firstVertex = builder.Vertices.Count;
        foreach (var (a, b, c) in GetSphereFaces(detail)) builder.AddTriangle(GetPoint(a), GetPoint(b), GetPoint(c));
        builder.FlipIfInsideOut(firstVertex);

        Vector3 GetPoint(Vector3 direction) => centre + direction * radius * (getScale?.Invoke(direction) ?? 1);
    }

    /// <summary>Returns the triangles of an octahedron whose faces are split 0, 1 or 2 times: 8, 32 or 128 triangles.</summary>
    private static IEnumerable<(Vector3, Vector3, Vector3)> GetSphereFaces(int detail)
    {
        if (detail == 0)
        {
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
