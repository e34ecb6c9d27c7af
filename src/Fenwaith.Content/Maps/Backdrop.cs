namespace Fenwaith.Content;

/// <summary>The land and the sky beyond the border of a map.</summary>
internal static class Backdrop
{
    /// <summary>The backdrop is cut into slices like a cake, so that only the slices in view are drawn.</summary>
    private const int SliceCount = 12;

    /// <summary>Triangles whose first two sides are longer than this, in metres, are part of the plain and don't fit into a slice.</summary>
    private const float MaxSideSum = 1500;

    /// <param name="addShapes">Adds all shapes. The origin is the centre of the map.</param>
    public static ImmutableArray<Mesh> BuildMeshes(Action<MeshBuilder> addShapes)
    {
        var mesh = new MeshBuilder { Transform = Matrix4x4.CreateTranslation(MapDesign.Centre.X, 0, MapDesign.Centre.Z) };
        addShapes(mesh);
        var slices = mesh.Vertices.Chunk(3).GroupBy(GetSliceIndex);
        return [.. slices.Select(static slice => MeshBuilder.ToMesh([.. slice.SelectMany(static triangle => triangle)]))];
    }

    private static int GetSliceIndex(Vertex[] triangle)
    {
        var (a, b, c) = (triangle[0].Position, triangle[1].Position, triangle[2].Position);
        if (Vector3.Distance(a, b) + Vector3.Distance(b, c) > MaxSideSum) return -1;
        var centre = (a + b + c) / 3;
        return (int)((MathF.Atan2(centre.X - MapDesign.Centre.X, centre.Z - MapDesign.Centre.Z) / MathF.Tau + 1) * SliceCount);
    }
}
