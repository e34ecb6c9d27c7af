namespace Fenwaith.Content;

/// <summary>Turns models into their reflections in the floor of the hangar.</summary>
internal static class Reflections
{
    private static readonly LazyCache<Mesh, Mesh> _mirroredMeshes = new();

    /// <summary>Turns a model into its reflection below the floor. It is dim, so few details are enough.</summary>
    public static Node Create(Node node)
    {
        var (position, rotation) = (node.LocalPosition, node.LocalRotation);
        node.LocalPosition = position with { Y = -position.Y };
        node.LocalRotation = new(-rotation.X, rotation.Y, -rotation.Z, rotation.W);
        if (node.Get<Model>() is { Mesh: { } mesh } model)
        {
            model.Mesh = Create(model.Lods is [.., var lowestLod] ? lowestLod.Mesh : mesh);
            model.Lods = [];
            model.CastsShadow = false;
        }
        for (var i = 0; i < node.ChildCount; i++) Create(node.Child(i));
        return node;
    }

    public static Mesh Create(Mesh mesh) => _mirroredMeshes.Get(mesh, () =>
    {
        Vertex[] vertices = [.. mesh.Vertices];
        // The normals aren't mirrored, so that the reflection is lit like the model itself.
        for (var i = 0; i < vertices.Length; i++) vertices[i].Position.Y = -vertices[i].Position.Y;
        int[] indices = [.. mesh.Indices];
        for (var i = 0; i + 2 < indices.Length; i += 3) (indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);
        return new(vertices, indices);
    });
}
