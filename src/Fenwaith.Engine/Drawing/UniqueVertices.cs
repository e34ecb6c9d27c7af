namespace Fenwaith.Engine;

/// <summary>Finds vertices that can be merged, because they have the same key.</summary>
internal static class UniqueVertices
{
    /// <summary>Adds the first vertex with each key to a list.</summary>
    /// <returns>For each vertex, the index in the list of the one with the same key.</returns>
    public static int[] Find<TKey>(ReadOnlySpan<Vertex> vertices, Func<Vertex, TKey> getKey, List<Vertex> uniqueVertices)
        where TKey : notnull
    {
        var indicesByKey = new Dictionary<TKey, int>(vertices.Length / 2);
        var uniqueIndices = new int[vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            // Finds or adds the key. This is faster than searching for it twice.
            ref var index = ref CollectionsMarshal.GetValueRefOrAddDefault(indicesByKey, getKey(vertices[i]), out var isKnown);
            if (!isKnown)
            {
                index = uniqueVertices.Count;
                uniqueVertices.Add(vertices[i]);
            }
            uniqueIndices[i] = index;
        }
        return uniqueIndices;
    }
}
