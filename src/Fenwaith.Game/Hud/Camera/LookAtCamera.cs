namespace Fenwaith.Game;

/// <summary>
/// Turns its node's back to the main camera, as writing in the world has to stand to be read. For writing that stands free on a map.
/// </summary>
public sealed class LookAtCamera : Component
{
    private Node? target;

    public override void Created() => target = SceneNodeUtils.GetMainCamera()?.Node;

    public override void Frame()
    {
        if (target.OrNone() is { } camera) Node.Rotation = Turns.Looking(Node.Position - camera.Position, Vector3.UnitY);
    }
}
