namespace Fenwaith.Game;

/// <summary>What a car does in one physics step. Determines how much of its brakes and its grip it uses.</summary>
/// <param name="ForwardKmh">Speed in km/h, negative in reverse.</param>
public readonly record struct CarMovement(DriveInput Input, float ForwardKmh, bool CanSteer)
{
    /// <summary>Below this speed in km/h, the throttle decides whether the car reverses. Above it, the actual movement does.</summary>
    public const float MaxStandingKmh = 2;

    private const float MaxPivotSpeed = 12; // km/h below which steering gradually becomes turning on the spot
    private const float SteeringBrakeFraction = 0.4f; // while the vehicle steers without throttle
    private const float ReversingBrakeFraction = 0.5f; // while the throttle is against the current movement
    private const float HoldingBrakeFraction = 0.5f; // for each km/h at which a car that turns on the spot rolls away

    /// <summary>How much the car turns on the spot: from 0 in a bend to 1 at rest.</summary>
    public float PivotFraction
    {
        get
        {
            if (!CanSteer || Input.Steering == 0) return 0;
            return Math.Clamp(1 - MathF.Abs(ForwardKmh) / MaxPivotSpeed, 0, 1);
        }
    }

    /// <summary>Whether the car drives backwards, or starts to do so.</summary>
    public bool IsReversing => MathF.Abs(ForwardKmh) < MaxStandingKmh ? Input.Throttle < 0 : ForwardKmh < 0;

    public float BrakeFraction
    {
        get
        {
            var isChangingDirection = Input.Throttle * ForwardKmh < 0 && MathF.Abs(ForwardKmh) > MaxStandingKmh;
            if (isChangingDirection) return ReversingBrakeFraction;
            if (Input.Throttle != 0 || PivotFraction > 0) return 0;
            if (Input.Steering == 0) return 1;
            return CanSteer ? SteeringBrakeFraction : 0;
        }
    }

    /// <summary>Fraction of the brake torque with which the motor holds a car that turns on a slope. Positive forwards.</summary>
    public float HoldingFraction =>
        Input.Throttle == 0 ? Math.Clamp(-ForwardKmh * HoldingBrakeFraction, -1, 1) * PivotFraction : 0;

    /// <summary>Whether the car can't accelerate any further in the direction of the throttle.</summary>
    public bool IsAtTopSpeed(float maxSpeed, float maxReverseSpeed) =>
        Input.Throttle * ForwardKmh > 0 && MathF.Abs(ForwardKmh) >= (Input.Throttle > 0 ? maxSpeed : maxReverseSpeed);
}
