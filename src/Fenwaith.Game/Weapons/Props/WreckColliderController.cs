namespace Fenwaith.Game;

/// <summary>What happens to the loose parts of a wreck.</summary>
public enum IgnorWreckType
{
    IgnoreCollisionByColliders, // they no longer collide with objects that have touched the wreck
    CheckMove, // they are removed from the physics simulation once they lie still
}

/// <summary>Keeps the loose parts of a wreck from slowing the game down or getting in the way.</summary>
public sealed partial class WreckColliderController : Component
{
    private readonly List<WreckPart> _parts = [];

    public IgnorWreckType PartHandling { get; set; } = IgnorWreckType.CheckMove;

    // How far a part may move and turn between two checks and still count as resting
    public float MaxRestMetres { get; set; } = 0.1f;
    public float MaxRestDegrees { get; set; } = 0.1f;
    public float CheckIntervalSeconds { get; set; } = 1;

    public override void OnStarted()
    {
        List<Collider> colliders = [];
        Node.GetBelow(colliders);
        foreach (var collider in colliders)
        {
            var isSimpleShape = collider.Shape.Kind is not (ShapeKind.Hull or ShapeKind.Mesh);
            if (isSimpleShape && !collider.IsVolume) _parts.Add(new(collider));
        }
    }

    public override void OnFrame()
    {
        if (PartHandling != IgnorWreckType.CheckMove || _parts.Count == 0) return;
        if (GameManager.Instance is { IsGameOver: true }) return;

        for (var i = _parts.Count - 1; i >= 0; i--) // from the end, because parts are removed
        {
            var part = _parts[i];
            if (part.Collider.IsGone) _parts.RemoveAt(i);
            else if (part.CheckRest(CheckIntervalSeconds, MaxRestMetres, MaxRestDegrees))
            {
                part.Freeze();
                _parts.RemoveAt(i);
            }
        }
    }

    public override void OnTouched(in Contact contact)
    {
        if (PartHandling != IgnorWreckType.IgnoreCollisionByColliders) return;
        foreach (var part in _parts) Layers.IgnoreCollision(part.Collider, contact.OtherCollider);
    }
}

/// <summary>A loose part of a wreck.</summary>
internal sealed class WreckPart
{
    private Vector3 _position;
    private Quaternion _rotation;
    private double _lastCheckTime;

    public WreckPart(Collider collider)
    {
        Collider = collider;
        RecordPose();
    }

    public Collider Collider { get; }

    /// <summary>Checks whether the part has moved since the last check. The first check compares it with where it was created.</summary>
    /// <returns>Whether the part lies still. False until the next check is due.</returns>
    public bool CheckRest(double intervalSeconds, float maxMetres, float maxDegrees)
    {
        if (Clock.Now < _lastCheckTime + intervalSeconds) return false;
        var isResting = IsResting(maxMetres, maxDegrees);
        RecordPose();
        return isResting;
    }

    /// <summary>Removes the part from the physics simulation. It stays visible.</summary>
    public void Freeze()
    {
        Collider.IsEnabled = false;
        if (Collider.Body is not { } body) return;
        body.IsKinematic = true;
        body.HasGravity = false;
    }

    private bool IsResting(float maxMetres, float maxDegrees)
    {
        var node = Collider.Node;
        return Vector3.Distance(node.Position, _position) <= maxMetres
            && Rotations.DegreesBetween(node.Forward, Vector3.Transform(Vector3.UnitZ, _rotation)) <= maxDegrees
            && Rotations.DegreesBetween(node.Up, Vector3.Transform(Vector3.UnitY, _rotation)) <= maxDegrees;
    }

    private void RecordPose()
    {
        _position = Collider.Node.Position;
        _rotation = Collider.Node.Rotation;
        _lastCheckTime = Clock.Now;
    }
}
