namespace Fenwaith.Game;

/// <summary>A turntable on the carousel of upgrades. The one in front of the camera moves forward, turns and lights up.</summary>
public sealed class UpgradeUIHub : Component
{
    private const float RotationSpeed = 14, MoveSpeed = 5;

    /// <summary>The parent node of the item on display.</summary>
    public required Node Item { get; init; }

    /// <summary>The stand while it is in front of the camera.</summary>
    public required Node LitStand { get; init; }

    /// <summary>The stand while it is elsewhere on the carousel.</summary>
    public required Node DarkStand { get; init; }

    /// <summary>The parts that move forward.</summary>
    public required Node MoveObject { get; init; }

    /// <summary>Where <see cref="MoveObject"/> moves to in front of the camera.</summary>
    public required Node ActivePoint { get; init; }

    public required Emitter Effect { get; init; }

    public bool IsInFront
    {
        get;
        set
        {
            if (field == value) return;
            field = LitStand.IsOn = Effect.IsEmitting = value;
            DarkStand.IsOn = !value;
        }
    }

    public override void Frame()
    {
        var goal = IsInFront ? ActivePoint.LocalPosition : default;
        MoveObject.LocalPosition = Vector3.Lerp(MoveObject.LocalPosition, goal, MathUtils.LerpFactor(MoveSpeed, Clock.Delta));
        if (!IsInFront) return;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, RotationSpeed * MathF.PI / 180 * Clock.Delta);
        Item.LocalRotation = Quaternion.Normalize(Item.LocalRotation * turn);
    }
}
