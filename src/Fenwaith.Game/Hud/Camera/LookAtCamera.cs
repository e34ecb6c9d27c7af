namespace Fenwaith.Game;

/// <summary>Turns its node's back to the main camera, so that its text can be read. For single texts on a map.</summary>
public sealed class LookAtCamera : Component
{
    private Node? target;

    public override void Created() => target = SceneNodeUtils.GetMainCamera()?.Node;

    public override void Frame()
    {
        if (target.OrNull() is { } camera) Node.Rotation = Rotations.LookAlong(Node.Position - camera.Position, Vector3.UnitY);
    }
}
