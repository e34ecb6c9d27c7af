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
