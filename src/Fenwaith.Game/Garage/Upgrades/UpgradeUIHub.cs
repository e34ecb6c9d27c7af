namespace Fenwaith.Game;

/// <summary>
/// A turntable on the ring of upgrades. While it stands before the camera it steps forward, turns, and is bathed in light.
/// </summary>
public sealed class UpgradeUIHub : Component
{
    private const float RotationSpeed = 14, MoveSpeed = 5;

    /// <summary>What it shows hangs on it.</summary>
    public required Node Item { get; init; }

    /// <summary>The stand, while it is in front and otherwise.</summary>
    public required Node Lit { get; init; }
    public required Node Dark { get; init; }

    /// <summary>All that steps forward, and where to.</summary>
    public required Node MoveObject { get; init; }
    public required Node ActivePoint { get; init; }

    public required Emitter Effect { get; init; }

    public bool IsInFront
    {
        get;
        set
        {
            if (field == value) return;
            field = Lit.IsOn = Effect.IsEmitting = value;
            Dark.IsOn = !value;
        }
    }

    public override void Frame()
    {
        var goal = IsInFront ? ActivePoint.LocalPosition : default;
        MoveObject.LocalPosition = Vector3.Lerp(MoveObject.LocalPosition, goal, MathUtils.ShareOfWay(MoveSpeed, Clock.Delta));
        if (!IsInFront) return;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, RotationSpeed * MathF.PI / 180 * Clock.Delta);
        Item.LocalRotation = Quaternion.Normalize(Item.LocalRotation * turn);
    }
}
