namespace Fenwaith.Game;

/// <summary>The motor, the brakes and the grip of the wheels of a tracked drive.</summary>
/// <param name="sideGrip">Sideways grip while the vehicle doesn't turn.</param>
/// <param name="topSpeed">Speed of the vehicle in km/h, including upgrades and boosters.</param>
/// <param name="torqueCurveStretch">
/// How far upgrades and boosters stretch the torque curve towards higher speeds, so that the vehicle reaches its new top speed quickly.
/// </param>
public sealed class TrackMotor(
    TrackMotorSettings settings, FrictionCurve sideGrip, int wheelCount, float topSpeed, float torqueCurveStretch)
{
    private const float FastSteeringFactor = 0.7f, FastSteeringKmh = 40; // above this speed, the vehicle steers less
    private const float OverSpeedBrakeFactor = 1.5f, OverSpeedToleranceKmh = 4; // the vehicle then brakes harder
    private const float KmhPerMetrePerMinute = 60 / 1000f;

    // Slopes in degrees: from the first one on, the throttle is reduced, and at the second one, it no longer has any effect.
    private const float MaxSlopeAtFullThrottle = 28, MaxSlope = 50;

    private readonly FrictionCurve _turningGrip = sideGrip with
    {
        PeakForce = sideGrip.PeakForce * settings.PeakGripInTurns,
        TailForce = sideGrip.TailForce * settings.TailGripInTurns,
    };

    public static float GetKmh(float radius, float rpm) => radius * MathF.Tau * rpm * KmhPerMetrePerMinute;

    /// <summary>Applies the motor, the brake and the grip of one wheel.</summary>
    /// <param name="steering">Positive if the wheel should turn faster than those on the other side, negative if more slowly.</param>
    /// <param name="pitch">Pitch of the vehicle in degrees, positive if the nose points down.</param>
    /// <param name="brakeFactor">Factor for the brake torque.</param>
    /// <returns>The angular acceleration of the hull at full steering to either side. Zero in the air or without steering.</returns>
    public RFRD DriveWheel(Wheel wheel, float throttle, float steering, float pitch, float brakeFactor)
    {
        var kmh = MathF.Abs(GetKmh(wheel.Radius, wheel.Rpm));
        var isTooFast = kmh > topSpeed + OverSpeedToleranceKmh;
        if (isTooFast) throttle = 0;
        if (kmh > FastSteeringKmh) steering *= FastSteeringFactor;

        var isSteering = steering != 0;
        var turnsHull = isSteering && wheel.IsOnGround(out _);
        var turningSettings = throttle == 0 ? settings.TurningOnSpot : settings.TurningWhileDriving;

        // In the air, steering can't turn the hull, but still spins the wheels.
        var isSpinningInAir = throttle == 0 && isSteering && !turnsHull;
        wheel.MotorTorque = isSpinningInAir ? GetTorque(kmh) * steering : GetDrivingTorque(kmh, throttle, pitch);
        var overSpeedFactor = isTooFast ? OverSpeedBrakeFactor : 1;
        var brakeTorque = GetBrakeTorque(wheel, kmh, throttle, isSteering, turningSettings);
        wheel.BrakeTorque = brakeTorque * brakeFactor * overSpeedFactor;

        wheel.SideFriction = turnsHull ? _turningGrip : sideGrip;
        if (!turnsHull) return default;
        var yaw = turningSettings.HullAcceleration.Evaluate(kmh) / wheelCount;
        var roll = settings.HullDamper.Evaluate(kmh) / wheelCount;
        return new(yaw, roll);
    }

    /// <summary>Finds the highest speed in whole km/h at which the motor still accelerates.</summary>
    public int FindTopSpeed()
    {
        const int maxKmh = 200;
        for (var kmh = 1; kmh < maxKmh; kmh++)
            if (GetTorque(kmh) <= 0) return kmh - 1;
        return maxKmh;
    }

    /// <param name="throttle">Not reduced on slopes, or a vehicle that can't climb any further would roll back unbraked.</param>
    private float GetBrakeTorque(Wheel wheel, float kmh, float throttle, bool isSteering, HAconfig turningSettings)
    {
        var isRollingBack = throttle * wheel.Rpm < 0;
        var isCoasting = throttle == 0 && !isSteering;
        if (isRollingBack || isCoasting) return settings.Driving.BrakeTorque.Evaluate(kmh);
        return isSteering ? turningSettings.BrakeTorque.Evaluate(kmh) : 0;
    }

    private float GetDrivingTorque(float kmh, float throttle, float pitch) =>
        throttle == 0 ? 0 : GetTorque(kmh) * ReduceThrottleOnSlope(throttle, pitch);

    /// <summary>Torque of the motor at full throttle.</summary>
    private float GetTorque(float kmh) => settings.Driving.MotorTorque.Evaluate(kmh / torqueCurveStretch);

    private static float ReduceThrottleOnSlope(float throttle, float pitch)
    {
        var isDownhill = throttle * pitch > 0;
        var slope = MathF.Abs(pitch);
        if (isDownhill || slope < MaxSlopeAtFullThrottle) return throttle;
        return throttle * Math.Clamp((MaxSlope - slope) / (MaxSlope - MaxSlopeAtFullThrottle), 0, 1);
    }
}

/// <summary>The angular acceleration with which wheels turn the hull (yaw), and with which they keep it level in the turn (roll).</summary>
public readonly partial record struct RFRD(float Yaw, float Roll)
{
    public static RFRD operator +(RFRD a, RFRD b) => new(a.Yaw + b.Yaw, a.Roll + b.Roll);
}
