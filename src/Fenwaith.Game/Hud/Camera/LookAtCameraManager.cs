namespace Fenwaith.Game;

/// <summary>Turns all nodes with the tag <see cref="TagLookAtCamera"/> towards the camera. They must exist before this starts.</summary>
public sealed partial class LookAtCameraManager : GameBehaviour
{
    public const string TagLookAtCamera = "LookAtCamera";

    private readonly List<Node> _nodes = [];
    private Node? _camera;

    /// <summary>Objects farther away from the camera than this many metres aren't turned.</summary>
    public float MaxDistance { get; set; } = 200;

    public override void OnCreated()
    {
        SetupOptimizations();
        _camera = Scenes.MainCamera?.Node;
    }

    public override void OnStarted() => Scenes.FindTagged(TagLookAtCamera, _nodes);

    protected override void UpdateOddFrame()
    {
        if (_camera.OrNull() is not { } camera) return;
        foreach (var node in _nodes)
        {
            if (Vector3.DistanceSquared(camera.Position, node.Position) > MaxDistance * MaxDistance) continue;
            node.Rotation = Rotations.LookAlong(camera.Position - node.Position, Vector3.UnitY);
        }
    }
}

/// <summary>Turns a text on a map, which is on the back of its node, towards the main camera.</summary>
public sealed class LookAtCamera : Component
{
    private Node? _camera;

    public override void OnCreated() => _camera = Scenes.MainCamera?.Node;

    public override void OnFrame()
    {
        if (_camera.OrNull() is { } camera) Node.Rotation = Rotations.LookAlong(Node.Position - camera.Position, Vector3.UnitY);
    }
}
