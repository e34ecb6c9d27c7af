namespace Fenwaith.Game;

/// <summary>How a remote vehicle moves, estimated from its last two updates.</summary>
/// <param name="Velocity">Metres per second.</param>
/// <param name="TurnRate">Turn rate of the vehicle in radians per second, positive to the right.</param>
/// <param name="AimTurnRate">Turn rate of the player's aim in radians per second, positive to the right.</param>
internal readonly record struct MotionEstimate(Vector3 Velocity, float TurnRate, float AimTurnRate)
{
    private const float MpsToKmh = 3.6f;

    /// <summary>How far measured and reported speed may differ, as a fraction, because updates are sent unevenly.</summary>
    private const float MaxSpeedError = 0.55f;

    /// <summary>Fraction of its turn rate that a vehicle keeps when the driver releases or reverses the steering.</summary>
    private const float KeptTurnFraction = 0.3f;

    /// <summary>Maximum extrapolated turn rate of the aim, in radians per second. Aim assist turns turrets instantly.</summary>
    private const float MaxAimTurnRate = 1.2f;

    /// <param name="updateRate">Updates per second. With 0, the estimate is that the vehicle stands still.</param>
    public static MotionEstimate Calculate(
        VehiclePose previousPose, TankMessage update, float previousKmh, float previousSteering, float updateRate)
    {
        var measuredVelocity = (update.Position - previousPose.Position) * updateRate;
        var reportedSpeed = MathF.Sqrt(update.SquaredSpeed) / MpsToKmh;
        var accelerationFactor = GetAccelerationFactor(measuredVelocity.Length(), previousKmh / MpsToKmh, reportedSpeed);

        var turnRate = Headings.GetChange(previousPose.Rotation, update.Rotation) * updateRate;
        var hasReversedSteering = update.Steering * previousSteering < 0;
        if (update.Steering == 0 || hasReversedSteering) turnRate *= KeptTurnFraction;

        var aimTurnRate = Headings.GetChange(previousPose.Aim, update.Rotation * update.TurretLocalRotation) * updateRate;
        aimTurnRate = Math.Clamp(aimTurnRate, -MaxAimTurnRate, MaxAimTurnRate);
        return new(measuredVelocity * accelerationFactor, turnRate, aimTurnRate);
    }

    /// <summary>
    /// Estimates how the vehicle's current speed compares to its average speed since the previous update. If the reported speeds don't
    /// match the measured one, the vehicle may be sliding or being pushed, so the lower of two estimates is used. All speeds are in m/s.
    /// </summary>
    private static float GetAccelerationFactor(float measuredSpeed, float previousSpeed, float reportedSpeed)
    {
        if (measuredSpeed == 0 || previousSpeed + reportedSpeed == 0) return 1;
        var averageSpeed = (previousSpeed + reportedSpeed) / 2;
        var isReportPlausible = MathF.Abs(measuredSpeed - averageSpeed) < MaxSpeedError * averageSpeed;
        if (isReportPlausible) return reportedSpeed / measuredSpeed;

        var factorFromReports = reportedSpeed / averageSpeed;
        var factorFromMeasurement = MathF.Max(reportedSpeed / measuredSpeed, 1);
        return MathF.Min(factorFromReports, factorFromMeasurement);
    }
}

/// <summary>Position and rotation of a vehicle, and the rotations of its turret and gun relative to their parents.</summary>
internal readonly record struct VehiclePose(
    Vector3 Position, Quaternion Rotation, Quaternion TurretRotation, Quaternion GunRotation)
{
    public static VehiclePose Identity { get; } =
        new(default, Quaternion.Identity, Quaternion.Identity, Quaternion.Identity);
    public Quaternion Aim => Rotation * TurretRotation;
}

/// <summary>Turns to the left and right, in radians. Positive angles are to the right.</summary>
internal static class Headings
{
    public static float GetChange(Quaternion from, Quaternion to) =>
        Angles.ToSigned(Rotations.ToAngles(to).Y - Rotations.ToAngles(from).Y) * (MathF.PI / 180);

    public static Quaternion CreateRotation(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
}
