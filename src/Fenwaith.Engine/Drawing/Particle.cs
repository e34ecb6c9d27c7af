namespace Fenwaith.Engine;

/// <summary>What the particles of an <see cref="Emitter"/> look like.</summary>
public enum ParticleShape
{
    Smoke, // an opaque lumpy ball that is lit by the scene
    Fire, // an opaque lumpy ball that glows
    Dust, // a soft round sprite that blends with the colours behind it
    Glow, // a soft round sprite that adds its colour to the colours behind it
    Spark, // a streak along the particle's path
    Star, // a spiked star that faces the emitter's forward axis
    Plate, // a tumbling plate
}

/// <summary>A particle of an <see cref="Emitter"/>. Times are in seconds; the size is a radius in metres.</summary>
internal struct Particle
{
    public Vector3 Position, Velocity;
    public float Age, Lifetime, Size;
    public uint Seed;
    public readonly float Progress => Age / Lifetime;
}
