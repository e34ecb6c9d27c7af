namespace Fenwaith.Engine;

/// <summary>Creates a collider's shapes for the physics library, scaled like its node.</summary>
internal static class SolidFactory
{
    public static Solid[] Create(Collider collider, bool isDynamic)
    {
        var scale = Vector3.Abs(collider.Node.WorldScale);
        var (kind, size, mesh) = collider.Shape;
        return kind switch
        {
            ShapeKind.Box => [new BoxSolid(collider, size * scale)],
            ShapeKind.Ball => [CreateBall(collider, scale)],
            ShapeKind.Capsule => [CreateCapsule(collider, scale)],
            ShapeKind.Hull when mesh != null => [new HullSolid(collider, mesh, scale)],
            ShapeKind.Mesh when mesh != null && isDynamic => [new HullSolid(collider, mesh, scale)],
            ShapeKind.Mesh when mesh != null => [.. CreateTriangles(collider, mesh, scale)],
            _ => [], // the mesh is missing
        };
    }

    private static CapsuleSolid CreateBall(Collider collider, Vector3 scale)
    {
        var radius = collider.Shape.Size.X * MathF.Max(MathF.Max(scale.X, scale.Y), scale.Z);
        return new(collider, radius, length: 0);
    }

    private static CapsuleSolid CreateCapsule(Collider collider, Vector3 scale)
    {
        var radius = collider.Shape.Size.X * MathF.Max(scale.X, scale.Z);
        var height = collider.Shape.Size.Y * scale.Y; // with both round ends
        return new(collider, radius, length: height - 2 * radius);
    }

    private static IEnumerable<Solid> CreateTriangles(Collider collider, Mesh mesh, Vector3 scale)
    {
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (GetVertex(i), GetVertex(i + 1), GetVertex(i + 2));
            var hasArea = Vector3.Cross(b - a, c - a).LengthSquared() > 1e-10f;
            if (hasArea) yield return new TriangleSolid(collider, a, b, c);
        }

        Vector3 GetVertex(int index) => mesh.Vertices[mesh.Indices[index]].Position * scale;
    }
}
