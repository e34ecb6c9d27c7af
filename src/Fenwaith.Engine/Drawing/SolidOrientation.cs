namespace Fenwaith.Engine;

/// <summary>Makes sure that the surface of a solid faces outwards.</summary>
internal static class SolidOrientation
{
    /// <summary>Flips a solid, from its first vertex on, if it is inside out. So its points can be listed in any direction.</summary>
    public static void FlipIfInsideOut(this MeshBuilder builder, int firstVertex)
    {
        var vertices = CollectionsMarshal.AsSpan(builder.Vertices)[firstVertex..];
        var centre = Vector3.Zero;
        foreach (ref readonly var vertex in vertices) centre += vertex.Position / vertices.Length;
        var volume = 0f;
        for (var i = 0; i < vertices.Length; i += 3)
        {
            var (a, b, c) = (vertices[i].Position - centre, vertices[i + 1].Position - centre, vertices[i + 2].Position - centre);
            volume += Vector3.Dot(a, Vector3.Cross(c, b));
        }
        if (volume >= 0) return; // a solid that is inside out has a negative volume
        for (var i = 0; i < vertices.Length; i += 3)
        {
            (vertices[i + 1], vertices[i + 2]) = (vertices[i + 2], vertices[i + 1]);
            for (var k = i; k < i + 3; k++) vertices[k].Normal = -vertices[k].Normal;
        }
    }
}
