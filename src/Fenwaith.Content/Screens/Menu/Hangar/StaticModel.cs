namespace Fenwaith.Content;

/// <summary>
/// Merges all nodes of a model into a single static mesh in scene coordinates, without the hidden parts. This halves
/// the time for drawing it.
/// </summary>
internal static class StaticModel
{
    /// <param name="isPlain">Whether to use the lowest level of detail.</param>
    public static Mesh Merge(Node thing, bool isPlain)
    {
        var (corners, order) = (new List<Vertex>(), new List<int>());
        AddMesh(thing, isPlain, corners, order);
        return new([.. corners], [.. order]);
    }

    private static void AddMesh(Node node, bool isPlain, List<Vertex> corners, List<int> order)
    {
        if (node.Get<Model>() is { Mesh: { } fine } model)
        {
            var mesh = isPlain && model.Lods is [.., var plainest] ? plainest.Mesh : fine;
            Node[] joints = model.Joints is { } own ? [.. own] : [node];
            AddMesh(mesh, joints, model.Materials[0].Color, corners, order);
        }
        for (var i = 0; i < node.ChildCount; i++) AddMesh(node.Child(i), isPlain, corners, order);
    }

    private static void AddMesh(Mesh mesh, Node[] joints, Color tint, List<Vertex> corners, List<int> order)
    {
        var copies = new int?[mesh.Vertices.Length];
        foreach (var index in mesh.Indices)
        {
            var corner = mesh.Vertices[index];
            var joint = joints[corner.Joint];
            if (joint.LocalScale == TankTracksController.Hidden) continue;
            if (copies[index] is not { } copy)
            {
                copies[index] = copy = corners.Count;
                corners.Add(TransformVertex(corner, joint, tint));
            }
            order.Add(copy);
        }
    }

    /// <summary>Applies the joint's current transform and the final colour to a vertex.</summary>
    private static Vertex TransformVertex(Vertex corner, Node joint, Color tint)
    {
        corner.Position = joint.ToWorld(corner.Position);
        corner.Normal = Vector3.Transform(corner.Normal, joint.Rotation);
        corner.Color = corner.Color.Tint(tint.Mix(Color.White, corner.Untinted / 255f));
        corner.Joint = 0;
        corner.Untinted = 255;
        return corner;
    }
}
