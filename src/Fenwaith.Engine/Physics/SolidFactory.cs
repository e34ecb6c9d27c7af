namespace Fenwaith.Engine;

/// <summary>Creates a collider's shapes for the physics library, scaled like its node.</summary>
internal static class SolidFactory
{
    public static Solid[] Create(Collider collider, bool isDynamic)
    {
        var scale = Vector3.Abs(collider.Node.WorldScale);
        var (kind, size, mesh) = collider.Shape;
        var radius = size.X * MathF.Max(scale.X, scale.Z);
        return kind switch
        {
            ShapeKind.Ball => [new CapsuleSolid(collider, size.X * MathF.Max(MathF.Max(scale.X, scale.Y), scale.Z), 0)],
            ShapeKind.Capsule => [new CapsuleSolid(collider, radius, size.Y * scale.Y - 2 * radius)],
            ShapeKind.Hull when mesh != null => [new HullSolid(collider, mesh, scale)],
            ShapeKind.Mesh when mesh != null && isDynamic => [new HullSolid(collider, mesh, scale)],
            ShapeKind.Mesh when mesh != null => [.. CreateTriangles(collider, mesh, scale)],
            ShapeKind.Hull or ShapeKind.Mesh => [],
            _ => [new BoxSolid(collider, size * scale)],
        };
    }

    private static IEnumerable<Solid> CreateTriangles(Collider collider, Mesh mesh, Vector3 scale)
    {
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (GetVertex(i), GetVertex(i + 1), GetVertex(i + 2));
            if (Vector3.Cross(b - a, c - a).LengthSquared() > 1e-10f) yield return new TriangleSolid(collider, a, b, c);
        }

        Vector3 GetVertex(int index) => mesh.Vertices[mesh.Indices[index]].Position * scale;
    }
}
