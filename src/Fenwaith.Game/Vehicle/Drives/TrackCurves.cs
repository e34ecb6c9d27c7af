namespace Fenwaith.Game;

/// <summary>Motor and brake torque of a wheel, as curves over its speed in km/h.</summary>
public sealed class VAconfig
{
    public Curve acceleration { get; init; } = new((0, 750), (80, 0));
    public Curve brake { get; init; } = new((0, 1000), (80, 1100));
}

/// <summary>Settings for turning, as curves over a wheel's speed in km/h: angular acceleration of the hull, and brake torque.</summary>
public sealed class HAconfig
{
    public Curve rotateSpeed { get; init; } = new((0, 6.5f), (80, 5.5f));
    public Curve brake { get; init; } = new((0, 0), (80, 1000));
}

/// <summary>How much a wheel contributes to turning the hull, and to keeping the hull level in the turn.</summary>
public readonly record struct RFRD(float rotationForce, float rotationDamper)
{
    public static RFRD operator +(RFRD a, RFRD b) => new(a.rotationForce + b.rotationForce, a.rotationDamper + b.rotationDamper);
}
