namespace Fenwaith.Game;

/// <summary>The torques of a tracked drive as curves over the speed, and the sideways grip of its wheels.</summary>
/// <param name="HullDamper">Keeps the hull level in a turn.</param>
/// <param name="TurningGrip">Sideways grip while the vehicle turns.</param>
/// <param name="WheelCount">Number of wheels that share the turning of the hull.</param>
public sealed record TrackMotorSettings(
    VAconfig Driving, HAconfig TurningOnSpot, HAconfig TurningWhileDriving, Curve HullDamper,
    FrictionCurve SideGrip, FrictionCurve TurningGrip, int WheelCount);

/// <summary>The motor, the brakes and the grip of the wheels of a tracked drive.</summary>
/// <param name="topSpeed">Speed of the vehicle in km/h, including upgrades and boosters.</param>
/// <param name="torqueCurveStretch">
/// How far upgrades and boosters stretch the torque curve towards higher speeds, so that the vehicle reaches its new top speed quickly.
/// </param>
public sealed class TrackMotor(TrackMotorSettings settings, float topSpeed, float torqueCurveStretch)
{
    private const float FastSteeringFactor = 0.7f, OverSpeedBrakeFactor = 1.5f;

    /// <summary>Speed in km/h above which the vehicle steers less.</summary>
    private const float LowerSteerOverSpeedKmh = 40;

    /// <summary>The motor is cut if the vehicle exceeds its top speed by more than this, in km/h.</summary>
    private const float OverMaxSpeedToleranceKmh = 4;

    /// <summary>Slope in degrees above which the throttle is reduced.</summary>
    private const float AngleToSlowDown = 28;

    /// <summary>Slope in degrees at which the throttle no longer has any effect.</summary>
    private const float MaxAngleToRide = 50;

    /// <summary>Applies the motor, the brake and the grip of one wheel.</summary>
    /// <param name="steer">How much the wheel should turn the hull. Positive to go faster than the wheels on the other side.</param>
    /// <param name="pitch">Pitch of the vehicle in degrees, positive if the nose points down.</param>
    /// <returns>How much the wheel turns the hull.</returns>
    public RFRD DriveWheel(Wheel wheel, float accel, float steer, float pitch, float brakeFactor)
    {
        var kmh = MathF.Abs(TankTracksController.RPMtoKMPH(wheel.Radius, wheel.Rpm));
        var isTooFast = kmh > topSpeed + OverMaxSpeedToleranceKmh;
        if (isTooFast) accel = 0;
        if (kmh > LowerSteerOverSpeedKmh) steer *= FastSteeringFactor;
        var isTurning = steer != 0 && wheel.IsOnGround(out _);
        var turningCurves = accel == 0 ? settings.TurningOnSpot : settings.TurningWhileDriving;

        // Use the original throttle here, not the one reduced on a slope. Otherwise a vehicle that can't climb any further would roll back
        // without braking.
        var isSlowingDown = accel == 0 ? steer == 0 : accel * wheel.Rpm < 0;
        var brake = 0f;
        if (isSlowingDown) brake = settings.Driving.brake.Evaluate(kmh);
        else if (steer != 0) brake = turningCurves.brake.Evaluate(kmh);

        var motorTorque = 0f;
        if (accel != 0) motorTorque = GetTorque(kmh) * ReduceThrottleOnSlope(accel, pitch);
        else if (steer != 0 && !isTurning) motorTorque = GetTorque(kmh) * steer;

        wheel.MotorTorque = motorTorque;
        wheel.BrakeTorque = brake * brakeFactor * (isTooFast ? OverSpeedBrakeFactor : 1);
        wheel.SideFriction = isTurning ? settings.TurningGrip : settings.SideGrip;
        if (!isTurning) return default;
        return new(turningCurves.rotateSpeed.Evaluate(kmh) / settings.WheelCount, settings.HullDamper.Evaluate(kmh) / settings.WheelCount);
    }

    /// <summary>Finds the highest speed in whole km/h at which the motor still accelerates.</summary>
    public int FindTopSpeed()
    {
        const int maxKmh = 200;
        for (var kmh = 1; kmh < maxKmh; kmh++)
            if (GetTorque(kmh) <= 0) return kmh - 1;
        return maxKmh;
    }

    /// <summary>Torque of the motor at full throttle.</summary>
    private float GetTorque(float kmh) => settings.Driving.acceleration.Evaluate(kmh / torqueCurveStretch);

    private static float ReduceThrottleOnSlope(float accel, float pitch)
    {
        if (MathF.Abs(pitch) < AngleToSlowDown || accel * pitch > 0) return accel;
        return accel * Math.Clamp((MaxAngleToRide - MathF.Abs(pitch)) / (MaxAngleToRide - AngleToSlowDown), 0, 1);
    }
}
