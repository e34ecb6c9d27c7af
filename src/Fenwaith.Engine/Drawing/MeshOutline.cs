namespace Fenwaith.Engine;

/// <summary>Turns a mesh inside out, for drawing its outline. Merges vertices at the same place, or there would be gaps.</summary>
internal static class MeshOutline
{
    public static Mesh Build(Mesh mesh)
    {
        var indicesByKey = new Dictionary<(Vector3, byte), int>();
        var (vertices, normals, indices) = (new List<Vertex>(), new List<Vector3>(), new int[mesh.Indices.Length]);
        for (var i = 0; i < indices.Length; i++)
        {
            ref readonly var vertex = ref mesh.Vertices[mesh.Indices[i]];
            var key = (Round(vertex.Position), vertex.Joint);
            if (!indicesByKey.TryGetValue(key, out var index))
            {
                indicesByKey[key] = index = vertices.Count;
                vertices.Add(vertex);
                normals.Add(default);
            }
            normals[index] += vertex.Normal;
            var (triangle, corner) = (i / 3, i % 3);
            indices[triangle * 3 + 2 - corner] = index; // reverses the order of the corners, which turns the triangle around
        }
        for (var i = 0; i < vertices.Count; i++)
            if (normals[i].LengthSquared() > 1e-6f) vertices[i] = vertices[i] with { Normal = Vector3.Normalize(normals[i]) };
        return new([.. vertices], indices);

        static Vector3 Round(Vector3 position) => new(MathF.Round(position.X, 3), MathF.Round(position.Y, 3), MathF.Round(position.Z, 3));
    }
}
