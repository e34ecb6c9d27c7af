namespace Fenwaith.Game;

/// <summary>The dimensions and the physics of a car's wheels, in SI units.</summary>
/// <param name="ForwardGrip">Grip in the direction in which the wheels roll, as a fraction of the default.</param>
/// <param name="SideGrip">Sideways grip, as a fraction of the default.</param>
public sealed record CarWheelSettings(
    float Mass, float Radius, float SuspensionLength, float Spring, float Damper, float ForwardGrip, float SideGrip)
{
    private const float Gravity = 9.81f;

    /// <summary>Calculates how far the vehicle's weight compresses the springs at rest, in metres.</summary>
    public float GetRestCompression(float vehicleMass, int wheelCount) => vehicleMass * Gravity / (Spring * Math.Max(1, wheelCount));

    /// <param name="restCompression">At rest, the wheel has to be where the model shows it.</param>
    public Wheel CreateWheel(float restCompression)
    {
        var wheel = new Wheel
        {
            Mass = Mass, Radius = Radius,
            SuspensionLength = SuspensionLength, Spring = Spring, Damper = Damper,
            Centre = new(0, SuspensionLength - restCompression, 0),
        };
        wheel.ForwardFriction = wheel.ForwardFriction with { Stiffness = ForwardGrip };
        wheel.SideFriction = wheel.SideFriction with { Stiffness = SideGrip };
        return wheel;
    }
}

/// <summary>A wheel of a car, with its physics wheel and the bone that moves with it.</summary>
public sealed class CarWheel : WheelDataExt
{
    public bool IsLeft { get; init; }

    /// <summary>Whether the motor drives the wheel.</summary>
    public bool IsDriven { get; init; }

    /// <summary>
    /// Steering angle at full steering to the right, in degrees. Negative for wheels that steer opposite to the front ones.
    /// </summary>
    public float MaxSteerDegrees { get; init; }

    /// <summary>Turns the visible wheel for one frame.</summary>
    public void Roll(float rpm)
    {
        wheelRotationAngles = wheelRotationAngles with { Y = col.SteeringAngle };
        Spin(Clock.Delta * rpm * DegreesPerSecondPerRpm);
    }
}
