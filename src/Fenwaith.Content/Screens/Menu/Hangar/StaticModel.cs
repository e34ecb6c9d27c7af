namespace Fenwaith.Content;

/// <summary>Merges all visible nodes of a model into a single static mesh, which is drawn in half the time.</summary>
internal static class StaticModel
{
    public static Mesh MergeMeshes(Node model, bool usesLowestDetail)
    {
        var (vertices, indices) = (new List<Vertex>(), new List<int>());
        AddMesh(model, usesLowestDetail, vertices, indices);
        return new([.. vertices], [.. indices]);
    }

    private static void AddMesh(Node node, bool usesLowestDetail, List<Vertex> vertices, List<int> indices)
    {
        if (node.Get<Model>() is { Mesh: { } fullMesh } model)
        {
            var mesh = usesLowestDetail && model.Lods is [.., var lowestLod] ? lowestLod.Mesh : fullMesh;
            Node[] joints = model.Joints is { } jointNodes ? [.. jointNodes] : [node];
            AddMesh(mesh, joints, model.Materials[0].Color, vertices, indices);
        }
        for (var i = 0; i < node.ChildCount; i++) AddMesh(node.Child(i), usesLowestDetail, vertices, indices);
    }

    private static void AddMesh(Mesh mesh, Node[] joints, Color tint, List<Vertex> vertices, List<int> indices)
    {
        var newIndices = new int?[mesh.Vertices.Length];
        foreach (var index in mesh.Indices)
        {
            var vertex = mesh.Vertices[index];
            var joint = joints[vertex.Joint];
            if (joint.LocalScale == TankTrack.HiddenLinkScale) continue;
            if (newIndices[index] is not { } newIndex)
            {
                newIndices[index] = newIndex = vertices.Count;
                vertices.Add(TransformVertex(vertex, joint, tint));
            }
            indices.Add(newIndex);
        }
    }

    /// <summary>Applies the joint's current transform and the final colour to a vertex.</summary>
    private static Vertex TransformVertex(Vertex vertex, Node joint, Color tint)
    {
        vertex.Position = joint.ToWorld(vertex.Position);
        vertex.Normal = Vector3.Transform(vertex.Normal, joint.Rotation);
        vertex.Color = vertex.Color.Tint(tint.Mix(Color.White, vertex.OwnColorWeight / 255f));
        vertex.Joint = 0;
        vertex.OwnColorWeight = 255;
        return vertex;
    }
}
