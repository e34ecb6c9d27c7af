namespace Fenwaith.Game;

public enum IgnorWreckType { IgnoreCollisionByColliders, CheckMove }

/// <summary>
/// Removes the loose parts of a wreck from the physics simulation once they lie still, or lets everything pass through them. Meant for
/// wrecks that break into solid parts.
/// </summary>
public sealed class WreckColliderController : Component
{
    private sealed class Part
    {
        public required Collider Collider { get; init; }
        public Vector3 Position { get; set; }
        public Quaternion Rotation { get; set; }
        public double LastCheck { get; set; }
    }

    private readonly List<Part> colliders = [];

    public IgnorWreckType TypeDisableColliders { get; set; } = IgnorWreckType.CheckMove;

    /// <summary>Metres that a part may move between two checks and still count as resting.</summary>
    public float MinDistanceForCheck { get; set; } = 0.1f;

    /// <summary>Degrees that a part may turn between two checks and still count as resting.</summary>
    public float MinRotationForCheck { get; set; } = 0.1f;

    /// <summary>Seconds between two checks.</summary>
    public float DelayForCheck { get; set; } = 1;

    public override void Started()
    {
        List<Collider> found = [];
        Node.GetBelow(found);
        foreach (var collider in found)
        {
            if (collider.IsVolume || collider.Shape.Kind is FormKind.Hull or FormKind.Mesh) continue;
            var part = new Part { Collider = collider };
            RecordPose(part);
            colliders.Add(part);
        }
    }

    public override void Frame()
    {
        if (TypeDisableColliders != IgnorWreckType.CheckMove || colliders.Count == 0) return;
        if (GameManager.Instance is { IsGameOver: true }) return;
        for (var i = colliders.Count - 1; i >= 0; i--)
        {
            var part = colliders[i];
            if (part.Collider.IsGone) colliders.RemoveAt(i);
            else if (Clock.Now < part.LastCheck + DelayForCheck) continue;
            else if (IsResting(part))
            {
                Freeze(part.Collider);
                colliders.RemoveAt(i);
            }
            else RecordPose(part);
        }
    }

    public override void Touched(in Contact contact)
    {
        if (TypeDisableColliders != IgnorWreckType.IgnoreCollisionByColliders) return;
        foreach (var part in colliders) Layers.IgnoreCollision(part.Collider, contact.Other);
    }

    private bool IsResting(Part part)
    {
        var node = part.Collider.Node;
        return Vector3.Distance(node.Position, part.Position) <= MinDistanceForCheck
            && Rotations.DegreesBetween(node.Forward, Vector3.Transform(Vector3.UnitZ, part.Rotation)) <= MinRotationForCheck
            && Rotations.DegreesBetween(node.Up, Vector3.Transform(Vector3.UnitY, part.Rotation)) <= MinRotationForCheck;
    }

    private static void RecordPose(Part part)
    {
        part.Position = part.Collider.Node.Position;
        part.Rotation = part.Collider.Node.Rotation;
        part.LastCheck = Clock.Now;
    }

    private static void Freeze(Collider collider)
    {
        collider.IsEnabled = false;
        if (collider.Body is not { } body) return;
        body.IsKinematic = true;
        body.HasGravity = false;
    }
}
