namespace Fenwaith.Game;

/// <summary>
/// Steers a vehicle by the angle of its wheels, and also turns the hull directly. With the wheels alone, the vehicle would only drive wide
/// bends, and never turn on the spot.
/// </summary>
public sealed class WheelSteering
{
    private const float SnapDegrees = 0.1f, KmhPerMetrePerSecond = 3.6f, DegreesPerRadian = 180 / MathF.PI;
    private const float MaxSideAcceleration = 10.5f; // largest sideways acceleration in a bend, in m/s²
    private const float HullGain = 20, MaxHullAcceleration = 6.5f;

    /// <summary>Turning speed at full steering, in degrees per second. Fast vehicles turn more slowly, so that they hardly skid.</summary>
    public float MaxTurnSpeed { get; set; } = 55;

    public float WheelSpeed { get; set; } = 10; // how quickly the wheels turn into a bend
    public float StraighteningSpeed { get; set; } = 1; // how quickly the wheels straighten

    /// <summary>Turns the wheels for one step.</summary>
    public void TurnWheels(CarWheels wheels, float steering, float kmh)
    {
        foreach (var wheel in wheels.All) wheel.Physics.SteeringAngle = GetWheelAngle(wheel, steering, kmh);
    }

    /// <summary>Calculates the angle of a wheel in this step, in degrees.</summary>
    private float GetWheelAngle(CarWheel wheel, float steering, float kmh)
    {
        var currentAngle = wheel.Physics.SteeringAngle;
        if (steering == 0)
        {
            var isMoving = kmh > 1; // a vehicle at rest keeps its wheels turned
            return isMoving ? Smoothing.Lerp(currentAngle, 0, Clock.Delta * StraighteningSpeed, SnapDegrees) : currentAngle;
        }
        // The wheels only turn as far as the bend requires at this speed. At a larger angle they would just skid.
        var axleDistance = MathF.Abs(wheel.Physics.Node.LocalPosition.Z);
        var sideSpeed = GetTurnSpeed(kmh) * (MathF.PI / 180) * axleDistance; // metres per second
        var bendAngle = MathF.Atan(sideSpeed * KmhPerMetrePerSecond / Math.Max(kmh, 1)) * DegreesPerRadian;
        var targetAngle = steering * Math.Clamp(wheel.MaxSteerDegrees, -bendAngle, bendAngle);
        return Smoothing.Lerp(currentAngle, targetAngle, Clock.Delta * WheelSpeed, SnapDegrees);
    }

    /// <summary>Accelerates the rotation of the hull for one step.</summary>
    /// <param name="direction">From -1 (left) to 1 (right).</param>
    public void TurnHull(Body body, float direction, float kmh)
    {
        var currentSpeed = Vector3.Dot(body.AngularVelocity, body.Node.Up);
        var acceleration = HullGain * (direction * GetTurnSpeed(kmh) * (MathF.PI / 180) - currentSpeed);
        body.AddAngularAcceleration(new(0, Math.Clamp(acceleration, -MaxHullAcceleration, MaxHullAcceleration), 0));
    }

    /// <summary>Calculates the turning speed at full steering, in degrees per second.</summary>
    private float GetTurnSpeed(float kmh) =>
        Math.Min(MaxTurnSpeed, MaxSideAcceleration * KmhPerMetrePerSecond / Math.Max(kmh, 1) * DegreesPerRadian);
}
