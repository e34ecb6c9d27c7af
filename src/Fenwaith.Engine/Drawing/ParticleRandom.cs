namespace Fenwaith.Engine;

/// <summary>Random numbers for effects, which mustn't affect those of the game itself (<see cref="Dice"/>).</summary>
internal struct ParticleRandom(uint seed)
{
    public uint State { get; private set; } = seed;

    /// <summary>Returns a number from 0 to 1.</summary>
    public float Next()
    {
        State = State * 1664525 + 1013904223;
        return (State >> 8) / (float)(1 << 24);
    }

    /// <summary>Returns a factor around 1.</summary>
    /// <param name="variation">Maximum difference from 1.</param>
    public float NextFactor(float variation) => 1 + variation * (2 * Next() - 1);

    /// <summary>Returns a direction within a cone around the z axis.</summary>
    /// <param name="spreadAngle">Maximum angle between the direction and the axis, in degrees.</param>
    public Vector3 NextDirection(float spreadAngle)
    {
        var z = 1 - Next() * (1 - MathF.Cos(spreadAngle * MathF.PI / 180));
        var (sin, cos) = MathF.SinCos(Next() * MathF.Tau);
        var radius = MathF.Sqrt(MathF.Max(0, 1 - z * z));
        return new(radius * cos, radius * sin, z);
    }
}

public enum ParticleShape
{
    /// <summary>An opaque lumpy ball that is lit by the scene.</summary>
    Smoke,

    /// <summary>An opaque lumpy ball that glows.</summary>
    Fire,

    /// <summary>A soft round sprite that blends with the colours behind it.</summary>
    Dust,

    /// <summary>A soft round sprite that adds its colour to the colours behind it.</summary>
    Glow,

    /// <summary>A streak along the particle's path.</summary>
    Spark,

    /// <summary>A spiked star that faces the emitter's forward axis.</summary>
    Star,

    /// <summary>A tumbling plate.</summary>
    Plate,
}

internal struct Particle
{
    public Vector3 Position, Velocity;
    public float Age, Lifetime, Size;
    public uint Seed;

    public readonly float Progress => Age / Lifetime;
}
