namespace Fenwaith.Game;

/// <summary>
/// Billboard for a single text on a map. Turns the back of its node towards the main camera, so that the text can be read.
/// </summary>
public sealed class LookAtCamera : Component
{
    private Node? target;

    public override void Created() => target = SceneNodeUtils.GetMainCamera()?.Node;

    public override void Frame()
    {
        if (target.OrNull() is { } camera) Node.Rotation = Rotations.LookAlong(Node.Position - camera.Position, Vector3.UnitY);
    }
}
