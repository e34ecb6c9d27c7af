namespace Fenwaith.Platform;

/// <summary>Part of a mesh that is small enough for indices with 16 bits.</summary>
/// <param name="SourceIndices">Index of each vertex in the mesh, or null if the piece contains all vertices in the same order.</param>
internal readonly record struct MeshPiece(ushort[] Indices, int[]? SourceIndices)
{
    private const int MaxVertices = 65536;

    public static IEnumerable<MeshPiece> Split(Mesh mesh)
    {
        if (mesh.Indices.Length == 0) yield break;
        if (mesh.Vertices.Length <= MaxVertices)
        {
            yield return new(Array.ConvertAll(mesh.Indices, static index => (ushort)index), SourceIndices: null);
            yield break;
        }
        var newIndices = new Dictionary<int, ushort>();
        var pieceIndices = new List<ushort>();
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var isFull = newIndices.Count > MaxVertices - 3; // no space for another triangle
            if (isFull)
            {
                yield return Create(pieceIndices, newIndices);
                newIndices.Clear();
                pieceIndices.Clear();
            }
            foreach (var sourceIndex in mesh.Indices.AsSpan(i, 3))
            {
                if (!newIndices.TryGetValue(sourceIndex, out var newIndex)) newIndices[sourceIndex] = newIndex = (ushort)newIndices.Count;
                pieceIndices.Add(newIndex);
            }
        }
        yield return Create(pieceIndices, newIndices);
    }

    private static MeshPiece Create(List<ushort> indices, Dictionary<int, ushort> newIndices)
    {
        var sourceIndices = new int[newIndices.Count];
        foreach (var (sourceIndex, newIndex) in newIndices) sourceIndices[newIndex] = sourceIndex;
        return new([.. indices], sourceIndices);
    }
}
