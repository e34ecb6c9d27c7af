namespace Fenwaith.Engine;

/// <summary>An octagonal cross-section of a vehicle's hull at a given z: a rectangle with its corners cut off.</summary>
public readonly record struct HullSection(float Z, float HalfWidth, float Bottom, float Top, Vector2 TopCut, Vector2 BottomCut)
{
    public HullSection(float z, float halfWidth, float bottom, float top, float cornerCut)
        : this(z, halfWidth, bottom, top, new(cornerCut), new(cornerCut)) { }
}

/// <summary>Adds solids with flat sides to a mesh.</summary>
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
}
