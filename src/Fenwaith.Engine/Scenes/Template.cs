namespace Fenwaith.Engine;

/// <summary>
/// Builds copies of a node, such as a vehicle, a shell or a window. Each <see cref="Instantiate(Node?)"/> runs the recipe again.
/// </summary>
public sealed class Template(Func<Node> recipe)
{
    /// <summary>A copy that never enters a scene, for reading durations, positions and other settings.</summary>
    public Node Sample => field ??= recipe();

    /// <summary>Adds a copy to the scene, with the transform that the recipe gives it.</summary>
    /// <param name="parent">The top node of the newest scene if null.</param>
    public Node Instantiate(Node? parent = null)
    {
        var node = recipe();
        (parent ?? Scenes.Root).Add(node);
        return node;
    }

    /// <summary>Adds a copy to the scene at a position and rotation in the world.</summary>
    public Node Instantiate(Vector3 position, Quaternion rotation, Node? parent = null)
    {
        parent ??= Scenes.Root;
        var node = recipe();
        node.LocalPosition = parent.ToLocal(position); // before it becomes live, so that it's never seen or hit elsewhere
        node.LocalRotation = Quaternion.Normalize(Quaternion.Conjugate(parent.Rotation) * rotation);
        parent.Add(node);
        return node;
    }
}
