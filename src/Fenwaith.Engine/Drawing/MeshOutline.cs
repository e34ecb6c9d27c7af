namespace Fenwaith.Engine;

/// <summary>Turns a mesh inside out, to draw its outline. Merges vertices at the same place, to avoid gaps.</summary>
internal static class MeshOutline
{
    public static Mesh Build(Mesh mesh)
    {
        var corners = Array.ConvertAll(mesh.Indices, index => mesh.Vertices[index]);
        var vertices = new List<Vertex>();
        var vertexIndices = UniqueVertices.Find(corners, static vertex => (Round(vertex.Position), vertex.Joint), vertices);
        var (normals, indices) = (new Vector3[vertices.Count], new int[corners.Length]);
        for (var i = 0; i < corners.Length; i++)
        {
            normals[vertexIndices[i]] += corners[i].Normal;
            // Reverses the order of the corners, which turns the triangle around.
            var (triangle, corner) = (i / 3, i % 3);
            indices[triangle * 3 + 2 - corner] = vertexIndices[i];
        }
        for (var i = 0; i < vertices.Count; i++)
            if (normals[i].LengthSquared() > 1e-6f) vertices[i] = vertices[i] with { Normal = Vector3.Normalize(normals[i]) };
        return new([.. vertices], indices);
    }

    private static Vector3 Round(Vector3 position) =>
        new(MathF.Round(position.X, 3), MathF.Round(position.Y, 3), MathF.Round(position.Z, 3));
}
