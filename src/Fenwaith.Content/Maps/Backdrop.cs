namespace Fenwaith.Content;

/// <summary>The land and the sky beyond the border of a map. Its meshes are built quickly, and once for all scenes.</summary>
internal static class Backdrop
{
    private const int SliceCount = 12; // cut like a cake, so that only the slices in view are drawn

    /// <summary>Triangles whose first two sides are longer than this, in metres, belong to the plain and fit into no slice.</summary>
    private const float MaxSideSum = 1500;

    private static readonly LazyCache<Type, ImmutableArray<Mesh>> _meshesByMap = new();

    public static void Prepare(MapDesign design) => GetMeshes(design);

    public static Node Build(MapDesign design)
    {
        var material = new Material(MaterialKind.Solid, Color.White);
        material.SetNumber("_Haze", design.BackdropHaze);
        var backdrop = new Node("Backdrop");
        foreach (var mesh in GetMeshes(design)) backdrop.Add(new Model { Mesh = mesh, Materials = { material } });
        return backdrop;
    }

    private static ImmutableArray<Mesh> GetMeshes(MapDesign design) =>
        _meshesByMap.Get(design.GetType(), () => BuildMeshes(design.AddBackdrop));

    private static ImmutableArray<Mesh> BuildMeshes(Action<MeshBuilder> addShapes)
    {
        var mesh = new MeshBuilder { Transform = Matrix4x4.CreateTranslation(MapDesign.Centre.X, 0, MapDesign.Centre.Z) };
        addShapes(mesh);
        var slices = mesh.Vertices.Chunk(3).GroupBy(GetSliceIndex);
        return [.. slices.Select(static slice => Mesh.FromTriangles([.. slice.SelectMany(static triangle => triangle)]))];
    }

    private static int GetSliceIndex(Vertex[] triangle)
    {
        const int plainIndex = -1;
        var (a, b, c) = (triangle[0].Position, triangle[1].Position, triangle[2].Position);
        if (Vector3.Distance(a, b) + Vector3.Distance(b, c) > MaxSideSum) return plainIndex;
        var centre = (a + b + c) / 3;
        return (int)((MathF.Atan2(centre.X - MapDesign.Centre.X, centre.Z - MapDesign.Centre.Z) / MathF.Tau + 1) * SliceCount);
    }
}
