namespace Fenwaith.Engine;

/// <summary>What the particles of an <see cref="Emitter"/> look like.</summary>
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

/// <summary>A particle of an <see cref="Emitter"/>. Times are in seconds; the size is a radius in metres.</summary>
internal struct Particle
{
    public Vector3 Position, Velocity;
    public float Age, Lifetime, Size;

    /// <summary>Makes the particle look different from the others.</summary>
    public uint Seed;

    /// <summary>From 0 to 1 over the particle's lifetime.</summary>
    public readonly float Progress => Age / Lifetime;
}
