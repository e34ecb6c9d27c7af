namespace Fenwaith.Tests;

/// <summary>Turns the node's mesh inside out.</summary>
public sealed class FlipNormals : Component
{
    public override void OnStarted()
    {
        if (Node.Get<Model>()?.Mesh is not { } mesh) return;
        foreach (ref var vertex in mesh.Vertices.AsSpan()) vertex.Normal = -vertex.Normal;
        var indices = mesh.Indices;
        for (var i = 0; i + 2 < indices.Length; i += 3) (indices[i], indices[i + 1]) = (indices[i + 1], indices[i]);
        mesh.MarkChanged();
    }
}
