namespace Fenwaith.Game;

/// <summary>The motor, the brakes and the grip of the wheels of a tracked drive.</summary>
public sealed class TrackMotor(TankTracksController drive)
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

    /// <summary>
    /// How far upgrades and boosters stretch the motor's torque curve towards higher speeds, so that the vehicle reaches its new top speed
    /// quickly.
    /// </summary>
    public float TorqueCurveStretch { get; set; } = 1;

    /// <summary>Applies the motor, the brake and the grip of one wheel.</summary>
    /// <returns>How much the wheel turns the hull.</returns>
    public RFRD DriveWheel(Wheel wheel, float accel, float steer)
    {
        var kmh = MathF.Abs(TankTracksController.RPMtoKMPH(wheel.Radius, wheel.Rpm));
        var isTooFast = kmh > drive.MaxSpeed + OverMaxSpeedToleranceKmh;
        if (isTooFast) accel = 0;
        if (kmh > LowerSteerOverSpeedKmh) steer *= FastSteeringFactor;
        var isTurning = steer != 0 && wheel.IsOnGround(out _);
        var turningCurves = accel == 0 ? drive.rotationOnStayConfiguration : drive.rotationOnAccelerationConfiguration;

        // Use the original throttle here, not the one reduced on a slope. Otherwise a vehicle that can't climb any further would roll back
        // without braking.
        var isSlowingDown = accel == 0 ? steer == 0 : accel * wheel.Rpm < 0;
        var brake = 0f;
        if (isSlowingDown) brake = drive.accelerationConfiguration.brake.Evaluate(kmh);
        else if (steer != 0) brake = turningCurves.brake.Evaluate(kmh);

        var motorTorque = 0f;
        if (accel != 0) motorTorque = GetTorque(kmh) * ReduceThrottleOnSlope(accel);
        else if (steer != 0 && !isTurning) motorTorque = GetTorque(kmh) * steer;

        wheel.MotorTorque = motorTorque;
        wheel.BrakeTorque = brake * drive.Brake * (isTooFast ? OverSpeedBrakeFactor : 1);
        wheel.SideFriction = isTurning ? GetTurningGrip() : drive.TemplateWheel.SideFriction;
        if (!isTurning) return default;
        return new(turningCurves.rotateSpeed.Evaluate(kmh) / drive.WheelCount, drive.rotationDamper.Evaluate(kmh) / drive.WheelCount);
    }

    /// <summary>Finds the highest speed in whole km/h at which the motor still accelerates.</summary>
    public int FindTopSpeed()
    {
        const int maxKmh = 200;
        for (var kmh = 1; kmh < maxKmh; kmh++)
            if (GetTorque(kmh) <= 0) return kmh - 1;
        return maxKmh;
    }

    /// <summary>Returns the sideways grip of the wheels while the vehicle turns.</summary>
    private FrictionCurve GetTurningGrip()
    {
        var grip = drive.TemplateWheel.SideFriction;
        return grip with
        {
            PeakForce = grip.PeakForce * drive.sidewaysFrictionExtremumFactor,
            TailForce = grip.TailForce * drive.sidewaysFrictionAsymptoteFactor,
        };
    }

    /// <summary>Torque of the motor at full throttle.</summary>
    private float GetTorque(float kmh) => drive.accelerationConfiguration.acceleration.Evaluate(kmh / TorqueCurveStretch);

    private float ReduceThrottleOnSlope(float accel)
    {
        var pitch = drive.Pitch;
        if (MathF.Abs(pitch) < AngleToSlowDown || accel * pitch > 0) return accel;
        return accel * Math.Clamp((MaxAngleToRide - MathF.Abs(pitch)) / (MaxAngleToRide - AngleToSlowDown), 0, 1);
    }
}
