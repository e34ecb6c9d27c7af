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
            var isResting = !part.Collider.IsGone && part.CheckRest(DelayForCheck, MinDistanceForCheck, MinRotationForCheck);
            if (isResting) part.Freeze();
            if (isResting || part.Collider.IsGone) _parts.RemoveAt(i);
        }
    }

    public override void OnTouched(in Contact contact)
    {
        if (TypeDisableColliders != IgnorWreckType.IgnoreCollisionByColliders) return;
        foreach (var part in _parts) Layers.IgnoreCollision(part.Collider, contact.OtherCollider);
    }
}
