namespace Fenwaith.Game;

/// <summary>A turntable with one item on the carousel of upgrades. In front of the camera, it moves forward, turns and lights up.</summary>
public class Turntable : Component
{
    private const float RotationSpeed = 14, MoveSpeed = 5;

    public required Node Item { get; init; }

    /// <summary>The lit stand. It's only shown in front of the camera.</summary>
    public required Node LitStand { get; init; }

    /// <summary>The unlit stand. It's shown everywhere else on the carousel.</summary>
    public required Node DarkStand { get; init; }

    public required Node MoveObject { get; init; }

    /// <summary>The position to which <see cref="MoveObject"/> moves in front of the camera.</summary>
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

    public override void OnFrame()
    {
        var targetPosition = IsInFront ? ActivePoint.LocalPosition : default;
        MoveObject.LocalPosition = Vector3.Lerp(MoveObject.LocalPosition, targetPosition, Smoothing.GetFactor(MoveSpeed, Clock.Delta));
        if (!IsInFront) return;
        var rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, RotationSpeed * MathF.PI / 180 * Clock.Delta);
        Item.LocalRotation = Quaternion.Normalize(Item.LocalRotation * rotation);
    }
}
