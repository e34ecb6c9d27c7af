namespace Fenwaith.Content;

/// <summary>A solid object on the map: its collision shape, position, rotation and scale.</summary>
public readonly record struct Obstacle(string Name, ColliderShape Shape, Vector3 Position, Quaternion Rotation, float Scale)
{
    /// <summary>Creates the obstacles of all large props. Props of the same kind share one collision shape.</summary>
    internal static ImmutableArray<Obstacle> CreateObstacles(IEnumerable<PlacedProp> largeProps, Dictionary<string, PropModel> models)
    {
        var shapes = new Dictionary<string, ColliderShape>();
        return [.. largeProps.Select(placedProp =>
        {
            var prop = placedProp.Prop;
            if (!shapes.TryGetValue(prop.Name, out var shape))
                shapes[prop.Name] = shape = CreateColliderShape(prop, models[prop.Name].Detailed);
            Matrix4x4.Decompose(placedProp.Transform, out var scale, out var rotation, out var position);
            return new Obstacle(prop.Name, shape, position, rotation, scale.X);
        })];
    }

    private static ColliderShape CreateColliderShape(Prop prop, List<Vertex> vertices)
    {
        if (prop.BuildCollider is { } buildCollider)
        {
            var builder = new MeshBuilder();
            buildCollider(builder);
            var colliderMesh = builder.ToMesh();
            return ColliderShape.Hull(colliderMesh) with { DrawnMesh = colliderMesh };
        }
        var solidMesh = Mesh.FromTriangles([.. vertices.Where(static vertex => !vertex.IsThin)]);
        return ColliderShape.Hull(ExtendToGround(solidMesh)) with { DrawnMesh = solidMesh };
    }

    /// <summary>Fills the space under low overhangs, so that vehicles can't get stuck there.</summary>
    private static Mesh ExtendToGround(Mesh propMesh)
    {
        const float maxHeight = 3.2f;
        var lowVertices = propMesh.Vertices.Where(static vertex => vertex.Position.Y is > 0 and < maxHeight);
        var groundVertices = lowVertices.Select(static vertex => vertex with { Position = vertex.Position with { Y = 0 } });
        // no indices are needed, because only the convex hull of the vertices is used
        return new([.. propMesh.Vertices, .. groundVertices], indices: []);
    }
}
