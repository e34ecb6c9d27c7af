namespace Fenwaith.Game;

public enum IgnorWreckType { IgnoreCollisionByColliders, CheckMove }

/// <summary>
/// Handles the loose parts of a wreck that breaks into solid pieces. Depending on <see cref="TypeDisableColliders"/>, a part is either
/// removed from the physics simulation once it lies still, or no longer collides with objects that have touched the wreck.
/// </summary>
public sealed class WreckColliderController : Component
{
    private sealed class WreckPart
    {
        public required Collider Collider { get; init; }
        public Vector3 Position { get; set; }
        public Quaternion Rotation { get; set; }
        public double LastCheckTime { get; set; }
    }

    private readonly List<WreckPart> colliders = [];

    public IgnorWreckType TypeDisableColliders { get; set; } = IgnorWreckType.CheckMove;

    /// <summary>Metres that a part may move between two checks and still count as resting.</summary>
    public float MinDistanceForCheck { get; set; } = 0.1f;

    /// <summary>Degrees that a part may turn between two checks and still count as resting.</summary>
    public float MinRotationForCheck { get; set; } = 0.1f;

    /// <summary>Seconds between two checks.</summary>
    public float DelayForCheck { get; set; } = 1;

    public override void OnStarted()
    {
        List<Collider> foundColliders = [];
        Node.GetBelow(foundColliders);
        foreach (var collider in foundColliders)
        {
            if (collider.IsVolume || collider.Shape.Kind is ShapeKind.Hull or ShapeKind.Mesh) continue;
            var part = new WreckPart { Collider = collider };
            RecordPose(part);
            colliders.Add(part);
        }
    }

    public override void OnFrame()
    {
        if (TypeDisableColliders != IgnorWreckType.CheckMove || colliders.Count == 0) return;
        if (GameManager.Instance is { IsGameOver: true }) return;
        for (var i = colliders.Count - 1; i >= 0; i--)
        {
            var part = colliders[i];
            if (part.Collider.IsGone) colliders.RemoveAt(i);
            else if (Clock.Now < part.LastCheckTime + DelayForCheck) continue;
            else if (IsResting(part))
            {
                Freeze(part.Collider);
                colliders.RemoveAt(i);
            }
            else RecordPose(part);
        }
    }

    public override void OnTouched(in Contact contact)
    {
        if (TypeDisableColliders != IgnorWreckType.IgnoreCollisionByColliders) return;
        foreach (var part in colliders) Layers.IgnoreCollision(part.Collider, contact.OtherCollider);
    }

    private bool IsResting(WreckPart part)
    {
        var node = part.Collider.Node;
        return Vector3.Distance(node.Position, part.Position) <= MinDistanceForCheck
            && Rotations.DegreesBetween(node.Forward, Vector3.Transform(Vector3.UnitZ, part.Rotation)) <= MinRotationForCheck
            && Rotations.DegreesBetween(node.Up, Vector3.Transform(Vector3.UnitY, part.Rotation)) <= MinRotationForCheck;
    }

    private static void RecordPose(WreckPart part)
    {
        part.Position = part.Collider.Node.Position;
        part.Rotation = part.Collider.Node.Rotation;
        part.LastCheckTime = Clock.Now;
    }

    private static void Freeze(Collider collider)
    {
        collider.IsEnabled = false;
        if (collider.Body is not { } body) return;
        body.IsKinematic = true;
        body.HasGravity = false;
    }
}
