namespace Fenwaith.Engine;

/// <summary>A recipe for nodes: a vehicle, a shell, a window. Each <see cref="Make(Node?)"/> runs it anew.</summary>
public sealed class Template(Func<Node> recipe)
{
    /// <summary>One copy that never enters a scene, for reading durations, places and offsets.</summary>
    public Node Sample => field ??= recipe();

    /// <summary>Makes a node with the recipe's own pose and switch.</summary>
    /// <param name="parent">None: the top node of the newest scene.</param>
    public Node Make(Node? parent = null)
    {
        var node = recipe();
        (parent ?? Scenes.Root).Add(node);
        return node;
    }

    /// <summary>Makes a node at a pose in the world.</summary>
    public Node Make(Vector3 position, Quaternion rotation, Node? parent = null)
    {
        parent ??= Scenes.Root;
        var node = recipe();
        node.LocalPosition = parent.ToLocal(position); // before it becomes live, so nothing is seen or hit elsewhere
        node.LocalRotation = Quaternion.Normalize(Quaternion.Conjugate(parent.Rotation) * rotation);
        parent.Add(node);
        return node;
    }
}
