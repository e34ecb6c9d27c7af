namespace Fenwaith.Tests;

/// <summary>Turns the node's mesh inside out.</summary>
public sealed class FlipNormals : Component
{
    public override void Started()
    {
        if (Node.Get<Model>()?.Mesh is not { } mesh) return;
        foreach (ref var corner in mesh.Vertices.AsSpan()) corner.Normal = -corner.Normal;
        var order = mesh.Indices;
        for (var i = 0; i + 2 < order.Length; i += 3) (order[i], order[i + 1]) = (order[i + 1], order[i]);
        mesh.MarkChanged();
    }
}
