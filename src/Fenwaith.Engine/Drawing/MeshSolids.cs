namespace Fenwaith.Engine;

/// <summary>A point of a solid as seen from its side.</summary>
public readonly record struct SidePoint(float Z, float Y);

/// <summary>Returns whether a face is a bevelled edge, which gets the <see cref="MeshBuilder.EdgeColor"/>.</summary>
/// <param name="band">Index of the first of the two rings that the face connects.</param>
/// <param name="side">Index of the first point of the face in its ring.</param>
public delegate bool EdgeSelector(int band, int side);

/// <summary>Adds solids with flat sides to a mesh.</summary>
public static class MeshSolids
{
    /// <summary>Minimum height in metres at which a box gets an underside, because it can be seen from below.</summary>
    private const float UndersideVisibleHeight = 3;

    /// <summary>Adds a solid by connecting its cross-sections, like the ribs of a ship. Its ends are flat.</summary>
    /// <param name="rings">The cross-sections from one end to the other, with equally many points. Between two of them
    /// is a band of sides.</param>
    /// <param name="hasFirstCap">Whether to close the first end. The last one is always closed.</param>
    public static void AddLoft(
        this MeshBuilder builder, IReadOnlyList<Vector3[]> rings, EdgeSelector? isEdge = null, bool hasFirstCap = true)
    {
        var firstVertex = builder.Vertices.Count;
        var pointCount = rings[0].Length;
        for (var band = 0; band + 1 < rings.Count; band++)
            for (var side = 0; side < pointCount; side++)
            {
                var (ring, nextRing) = (rings[band], rings[band + 1]);
                var nextSide = (side + 1) % pointCount;
                var isBevelled = isEdge?.Invoke(band, side) ?? false;
                builder.AddQuad(ring[side], ring[nextSide], nextRing[nextSide], nextRing[side], isBevelled);
            }

        // An end is closed by triangles that share the first point of its ring.
        for (var i = 1; i + 1 < pointCount; i++)
        {
            if (hasFirstCap) builder.AddTriangle(rings[0][0], rings[0][i + 1], rings[0][i]);
            builder.AddTriangle(rings[^1][0], rings[^1][i], rings[^1][i + 1]);
        }
        builder.FlipIfInsideOut(firstVertex);
    }

    /// <summary>Adds a box, with an underside only if it can be seen.</summary>
    /// <param name="bevel">Size of the cut-off top edges, which catch the light; 0 for sharp ones.</param>
    /// <param name="taper">Size of the top, relative to the bottom.</param>
    public static void AddBox(
        this MeshBuilder builder, Vector3 centre, Vector3 size, float bevel = 0, float taper = 1) =>
        builder.WithTransform(Matrix4x4.CreateTranslation(centre), () =>
        {
            var halfSize = size / 2;
            var (topX, topZ) = (halfSize.X * taper, halfSize.Z * taper);
            var undersideHeight = Vector3.Transform(new(0, -halfSize.Y, 0), builder.Transform).Y;
            var isSeenFromBelow = builder.HasUndersides || undersideHeight > UndersideVisibleHeight;

            var bottomRing = CreateRing(-halfSize.Y, halfSize.X, halfSize.Z);
            if (bevel <= 0 || !builder.IsDetailed)
            {
                builder.AddLoft([bottomRing, CreateRing(halfSize.Y, topX, topZ)], hasFirstCap: isSeenFromBelow);
                return;
            }

            // The sides end a little below the top, and a sloping band leads from there to the smaller top.
            var bevelRing = CreateRing(halfSize.Y - bevel, topX, topZ);
            var topRing = CreateRing(halfSize.Y, topX - bevel, topZ - bevel);
            const int bevelBand = 1;
            builder.AddLoft(
                [bottomRing, bevelRing, topRing], isEdge: static (band, _) => band == bevelBand,
                hasFirstCap: isSeenFromBelow);
        });

    private static Vector3[] CreateRing(float height, float halfWidth, float halfLength) =>
    [
        new(halfWidth, height, halfLength), new(halfWidth, height, -halfLength),
        new(-halfWidth, height, -halfLength), new(-halfWidth, height, halfLength),
    ];

    /// <summary>Adds a plate with bevelled edges, such as the tail fin of an aircraft.</summary>
    /// <param name="startX">The plate extends along x from here to endX, in either direction.</param>
    /// <param name="chamfer">Width of the bevelled edges.</param>
    /// <param name="sideView">The plate's outline as seen from the side.</param>
    public static void AddPlate(
        this MeshBuilder builder, float startX, float endX, float chamfer, params SidePoint[] sideView)
    {
        // In two dimensions, x stands for z.
        Vector2[] outline = [.. sideView.Select(static point => new Vector2(point.Z, point.Y))];
        if (!builder.IsDetailed)
        {
            builder.AddLoft([ToRing(outline, startX), ToRing(outline, endX)]);
            return;
        }
        var centre = (startX + endX) / 2;
        var halfWidth = MathF.Abs(endX - startX) / 2;
        var (minX, maxX) = (centre - halfWidth, centre + halfWidth);
        var innerOutline = Geometry2D.GetInsetOutline(outline, chamfer);
        builder.AddLoft(
        [
            ToRing(innerOutline, minX), ToRing(outline, minX + chamfer),
            ToRing(outline, maxX - chamfer), ToRing(innerOutline, maxX),
        ]);

        static Vector3[] ToRing(Vector2[] points, float x) =>
            [.. points.Select(point => new Vector3(x, point.Y, point.X))];
    }
}
