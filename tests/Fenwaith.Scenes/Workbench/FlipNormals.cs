namespace Fenwaith.Tests;

/// <summary>Turns the node's mesh inside out.</summary>
public sealed class FlipNormals : Component
{
    public override void Started()
    {
        if (Node.Get<Model>()?.Mesh is not { } mesh) return;
        foreach (ref var corner in mesh.Corners.AsSpan()) corner.Normal = -corner.Normal;
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3) (mesh.Indices[i], mesh.Indices[i + 1]) = (mesh.Indices[i + 1], mesh.Indices[i]);
        mesh.Changed();
    }
}
