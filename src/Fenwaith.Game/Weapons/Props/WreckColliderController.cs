namespace Fenwaith.Game;

/// <summary>What happens to the loose parts of a wreck.</summary>
public enum IgnorWreckType
{
    /// <summary>They no longer collide with objects that have touched the wreck.</summary>
    IgnoreCollisionByColliders,

    /// <summary>They are removed from the physics simulation once they lie still.</summary>
    CheckMove,
}

/// <summary>Keeps the loose parts of a wreck that breaks into solid pieces from slowing the game down or getting in the way.</summary>
public sealed class WreckColliderController : Component
{
    private readonly List<WreckPart> _parts = [];

    public IgnorWreckType TypeDisableColliders { get; set; } = IgnorWreckType.CheckMove;

    /// <summary>Metres that a part may move between two checks and still count as resting.</summary>
    public float MinDistanceForCheck { get; set; } = 0.1f;

    /// <summary>Degrees that a part may turn between two checks and still count as resting.</summary>
    public float MinRotationForCheck { get; set; } = 0.1f;

    /// <summary>Seconds between two checks.</summary>
    public float DelayForCheck { get; set; } = 1;

    public override void OnStarted()
    {
        List<Collider> colliders = [];
        Node.GetBelow(colliders);
        foreach (var collider in colliders)
            if (!collider.IsVolume && collider.Shape.Kind is not (ShapeKind.Hull or ShapeKind.Mesh)) _parts.Add(new(collider));
    }

    public override void OnFrame()
    {
        if (TypeDisableColliders != IgnorWreckType.CheckMove || _parts.Count == 0) return;
        if (GameManager.Instance is { IsGameOver: true }) return;
        for (var i = _parts.Count - 1; i >= 0; i--)
        {
            var part = _parts[i];
            var isGone = part.Collider.IsGone;
            if (!isGone && !part.CheckRest(DelayForCheck, MinDistanceForCheck, MinRotationForCheck)) continue;
            if (!isGone) part.Freeze();
            _parts.RemoveAt(i);
        }
    }

    public override void OnTouched(in Contact contact)
    {
        if (TypeDisableColliders != IgnorWreckType.IgnoreCollisionByColliders) return;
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
