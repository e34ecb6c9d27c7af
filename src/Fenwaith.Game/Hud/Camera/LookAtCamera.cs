namespace Fenwaith.Game;

/// <summary>Turns a text on a map towards the main camera, so that the player can read it. The text is on the back of its node.</summary>
public sealed class LookAtCamera : Component
{
    private Node? _camera;

    public override void OnCreated() => _camera = Scenes.MainCamera?.Node;

    public override void OnFrame()
    {
        if (_camera.OrNull() is { } camera) Node.Rotation = Rotations.LookAlong(Node.Position - camera.Position, Vector3.UnitY);
    }
}
