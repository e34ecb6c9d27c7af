namespace Fenwaith.Engine;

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

    /// <summary>Fraction of the lifetime that has passed.</summary>
    public readonly float Progress => Age / Lifetime;
}
