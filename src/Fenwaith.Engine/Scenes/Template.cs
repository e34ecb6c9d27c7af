namespace Fenwaith.Engine;

/// <summary>Creates copies of a node, such as a vehicle or a window, by calling the same function again.</summary>
public sealed class Template(Func<Node> createNode)
{
    /// <summary>A copy that is never added to a scene. Used to read settings such as durations and positions.</summary>
    public Node Sample => field ??= createNode();

    /// <summary>Adds a copy to the scene, with the transform that it was built with.</summary>
    /// <param name="parent">Parent of the copy. Defaults to the root of the newest scene.</param>
    public Node Instantiate(Node? parent = null)
    {
        var node = createNode();
        (parent ?? Scenes.Root).Add(node);
        return node;
    }

    /// <summary>Adds a copy to the scene at a position and rotation in the world.</summary>
    public Node Instantiate(Vector3 position, Quaternion rotation, Node? parent = null)
    {
        parent ??= Scenes.Root;
        var node = createNode();
        // Set before the node becomes live, so that it never appears anywhere else.
        node.LocalPosition = parent.ToLocal(position);
        node.LocalRotation = Quaternion.Normalize(Quaternion.Conjugate(parent.Rotation) * rotation);
        parent.Add(node);
        return node;
    }
}
