namespace Fenwaith.Content;

/// <summary>Builds the meshes of props that vehicles can move or break. Their undersides are visible when they tip over.</summary>
internal static class PropMesh
{
    public static Mesh Build(Action<MeshBuilder> build)
    {
        var mesh = new MeshBuilder { HasUndersides = true };
        build(mesh);
        return mesh.ToMesh();
    }

    public static Model CreateModel(Mesh mesh) =>
        new() { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, BecomesSeeThrough = true };
}

/// <summary>Adds bars from one point to another, of which steel structures consist.</summary>
internal static class Beam
{
    public static void Add(MeshBuilder mesh, Vector3 start, Vector3 end, float width) => Add(mesh, start, end, width, sideCount: 4);

    public static void AddThin(MeshBuilder mesh, Vector3 start, Vector3 end, float width) => Add(mesh, start, end, width, sideCount: 3);

    private static void Add(MeshBuilder mesh, Vector3 start, Vector3 end, float width, int sideCount)
    {
        var radius = width * 0.7f;
        mesh.AddLathe(start, end - start, sideCount, new Ring(Distance: 0, Radius: radius), new(Vector3.Distance(start, end), radius));
    }
}
