namespace Fenwaith.Game;

/// <summary>
/// Turns many objects on a map, such as discs and signs without text, towards the main camera. They need the tag
/// <see cref="TagLookAtCamera"/>, and must exist before this component starts.
/// </summary>
public sealed class LookAtCameraManager : GameBehaviour
{
    public const string TagLookAtCamera = "LookAtCamera";

    private readonly List<Node> objectsToLookAtCamera = [];
    private Node? cameraTransform;

    /// <summary>Objects farther away from the camera than this many metres aren't turned.</summary>
    public float ignoreObjectsOverDistance { get; set; } = 200;

    public override void OnCreated()
    {
        SetupOptimizations();
        cameraTransform = Scenes.MainCamera?.Node;
    }

    public override void OnStarted() => Scenes.FindTagged(TagLookAtCamera, objectsToLookAtCamera);

    protected override void UpdateOddFrame()
    {
        if (cameraTransform.OrNull() is not { } camera) return;
        foreach (var node in objectsToLookAtCamera)
        {
            if (Vector3.DistanceSquared(camera.Position, node.Position) > ignoreObjectsOverDistance * ignoreObjectsOverDistance) continue;
            node.Rotation = Rotations.LookAlong(camera.Position - node.Position, Vector3.UnitY);
        }
    }
}
