namespace Fenwaith.Game;

/// <summary>
/// Billboards for maps with many discs or signs without text. Turns the front of every node with its tag towards the main camera. Only
/// finds nodes that existed before it started.
/// </summary>
public sealed class LookAtCameraManager : GameBehaviour
{
    public const string TagLookAtCamera = "LookAtCamera";

    private readonly List<Node> objectsToLookAtCamera = [];
    private Node? cameraTransform;

    /// <summary>Metres from the camera beyond which objects aren't turned.</summary>
    public float ignoreObjectsOverDistance { get; set; } = 200;

    public override void Created()
    {
        SetupOptimizations();
        cameraTransform = SceneNodeUtils.GetMainCamera()?.Node;
    }

    public override void Started() => Scenes.FindTagged(TagLookAtCamera, objectsToLookAtCamera);

    protected override void UpdateOddFrame()
    {
        if (cameraTransform.OrNull() is not { } camera) return;
        foreach (var thing in objectsToLookAtCamera)
        {
            if (MathUtils.isDistanceOverLimit(camera.Position, thing.Position, ignoreObjectsOverDistance)) continue;
            thing.Rotation = Rotations.LookAlong(camera.Position - thing.Position, Vector3.UnitY);
        }
    }
}
