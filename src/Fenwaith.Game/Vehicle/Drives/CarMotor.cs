namespace Fenwaith.Game;

/// <summary>The simulated motor of a wheeled vehicle. Its power depends on how fast it turns.</summary>
public sealed class CarMotor
{
    private const float FullPower = 5000, MaxRpm = 6500;

    /// <summary>Motor power as a function of the revolutions per minute.</summary>
    public Curve Power { get; set; } = new((0, 5000), (8000, 0));

    public float Torque { get; set; } = 3500; // at full power, in newton metres
    public float IdleRpm { get; set; } = 500;
    public float Rpm { get; private set; }

    // Largest changes of the motor's speed within a second
    public float MaxRpmIncrease { get; set; } = 500;
    public float MaxRpmDecrease { get; set; } = 1000;

    /// <summary>Adapts the motor's speed to the speed of the driven wheels.</summary>
    /// <returns>The torque at full throttle, in newton metres.</returns>
    public float Update(float wheelRpm)
    {
        var minRpm = Rpm - Clock.Delta * MaxRpmDecrease;
        var maxRpm = Rpm + Clock.Delta * MaxRpmIncrease;
        Rpm = Math.Min(Math.Clamp(MathF.Abs(wheelRpm), minRpm, maxRpm), MaxRpm);
        var torque = Power.Evaluate(Rpm) * Torque / FullPower;
        Rpm = Math.Max(Rpm, IdleRpm);
        return torque;
    }
}
