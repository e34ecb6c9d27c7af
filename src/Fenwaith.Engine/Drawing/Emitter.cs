using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

public enum ParticleForm
{
    /// <summary>Lumpy balls, lit by the scene (smoke) or glowing (fire). They are opaque, so they need no sorting.</summary>
    Smoke, Fire,

    /// <summary>Soft round sprites, blended (dust) or additive (glow).</summary>
    Dust, Glow,

    /// <summary>A streak along the particle's path, a spiked star that faces along the emitter, and a tumbling plate.</summary>
    Spark, Star, Plate,
}

/// <summary>Emits particles along its node's forward axis. It starts each time the node becomes live.</summary>
public sealed class Emitter : Component
{
    private const int MaxParticles = 256;
    private static uint _count;
    private readonly List<Particle> _particles = [];
    private double _elapsedSeconds, _particlesDue;
    private Vector3 _lastPosition;
    private float _lastScale;
    private uint _chance = unchecked(++_count * 2654435761); // or all emitters of an effect would emit the same way

    public ParticleForm Shape { get; set; }

    /// <summary>Particles per second.</summary>
    public float Rate { get; set; }
    /// <summary>Particles that are emitted at once at each start and, without a rate, at each repetition.</summary>
    public int Burst { get; set; }

    /// <summary>Lifetime of a particle in seconds.</summary>
    public float Lifetime { get; set; } = 1;

    /// <summary>Largest angle between a particle's direction and the forward axis in degrees; 180 emits in all directions.</summary>
    public float Spread { get; set; }

    /// <summary>Metres per second.</summary>
    public float StartSpeed { get; set; }
    /// <summary>Share of its speed that a particle loses per second.</summary>
    public float Drag { get; set; }

    /// <summary>Radius of a new particle in metres.</summary>
    public float StartSize { get; set; } = 1;
    /// <summary>Metres from the node within which particles start.</summary>
    public float StartRadius { get; set; }

    /// <summary>Length of the streak behind a <see cref="ParticleForm.Spark"/>, as seconds of its path.</summary>
    public float Trail { get; set; } = 0.05f;

    /// <summary>How much speed, size and lifetime vary at random, 0 to 1.</summary>
    public float Variation { get; set; } = 0.3f;

    /// <summary>Downward acceleration in metres per second squared.</summary>
    public float Gravity { get; set; }

    /// <summary>Wind, in metres per second in the world. Particles pick it up gradually.</summary>
    public Vector3 Wind { get; set; }

    /// <summary>Factor for the size over a particle's life, from 0 to 1.</summary>
    public Curve? Size { get; set; }
    public Color StartColor { get; set; } = Color.White;
    public Color EndColor { get; set; } = Color.White;

    /// <summary>Whether the particles come from the ground: their colours are tinted with <see cref="Atmosphere.Dust"/>.</summary>
    public bool HasDustColor { get; set; }

    /// <summary>Length of one cycle in seconds.</summary>
    public float Duration { get; set; } = 1;
    /// <summary>Seconds before the first particle.</summary>
    public float Delay { get; set; }
    public bool Loops { get; set; }

    /// <summary>Whether particles move and grow with the node, like flames on a vehicle or the glow of a shell.</summary>
    public bool MovesWithNode { get; set; }

    /// <summary>Whether new particles are emitted. Living ones aren't affected.</summary>
    public bool IsEmitting { get; set; } = true;

    /// <summary>Whether it is running, or some of its particles are still alive.</summary>
    public bool IsPlaying => IsRunning || _particles.Count > 0;

    private bool IsRunning { get; set; }

    /// <summary>Whether the emitter is below a screen layer. Its particles are then drawn among the widgets, not in the world.</summary>
    internal bool IsOnScreen { get; private set; }

    internal ReadOnlySpan<Particle> Particles => CollectionsMarshal.AsSpan(_particles);

    /// <param name="age">Share of its lifetime that has passed, 0 to 1.</param>
    internal Color ColorAt(float age)
    {
        var color = StartColor.Mix(EndColor, age);
        return HasDustColor ? color.Tint(Atmosphere.Current.Dust) : color;
    }

    public void Play()
    {
        (IsRunning, _elapsedSeconds, _particlesDue, _lastPosition, _lastScale) = (true, 0, 0, Node.Position, Node.WorldScale.X);
        if (Delay <= 0) Emit(Burst);
    }

    /// <summary>Stops emitting. Living particles go on until they fade.</summary>
    public void Stop() => IsRunning = false;

    internal override void WentLive()
    {
        Drawables.Emitters.Add(this);
        IsOnScreen = Node.GetAbove<ScreenLayer>() != null;
        if (IsOnScreen) Widgets.OrderChanged();
        _particles.Clear();
        Play();
    }

    internal override void WentOff()
    {
        Drawables.Emitters.Remove(this);
        if (IsOnScreen) Widgets.OrderChanged();
        _particles.Clear();
        IsRunning = false;
    }

    internal static void Reset() => _count = 0;

    internal void Advance(float seconds)
    {
        var carried = MovesWithNode ? Node.Position - _lastPosition : default;
        var grown = MovesWithNode && _lastScale > 0 ? Node.WorldScale.X / _lastScale : 1;
        for (var i = 0; i < _particles.Count; i++)
        {
            var particle = _particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Lifetime)
            {
                _particles[i--] = _particles[^1];
                _particles.RemoveAt(_particles.Count - 1);
                continue;
            }
            particle.Velocity *= MathF.Max(0, 1 - Drag * seconds);
            particle.Velocity.Y -= Gravity * seconds;
            particle.Size *= grown;
            particle.Position += carried + (particle.Velocity + Wind * (particle.Age / particle.Lifetime)) * seconds;
            _particles[i] = particle;
        }
        var since = MovesWithNode ? Node.Position : _lastPosition;
        (_lastPosition, _lastScale) = (Node.Position, Node.WorldScale.X);
        if (!IsRunning) return;
        var before = _elapsedSeconds;
        _elapsedSeconds += seconds;
        if (before < Delay && _elapsedSeconds >= Delay) Emit(Burst);
        if (_elapsedSeconds >= Delay && Rate > 0)
        {
            _particlesDue += Rate * Math.Min(seconds, _elapsedSeconds - Delay);
            Emit((int)_particlesDue, since);
            _particlesDue -= (int)_particlesDue;
        }
        if (_elapsedSeconds < Delay + Duration) return;
        if (Loops)
        {
            _elapsedSeconds -= Duration;
            if (Burst > 0 && Rate == 0) Emit(Burst);
        }
        else IsRunning = false;
    }

    /// <param name="since">Where the node was in the last frame. Particles are spread along the way, so that a fast node leaves an even
    /// trail.</param>
    private void Emit(int count, Vector3? since = null)
    {
        if (!IsEmitting) return;
        var (now, before, scale) = (Node.Position, since ?? Node.Position, Node.WorldScale.X);
        for (var i = 0; i < count && _particles.Count < MaxParticles; i++)
        {
            var direction = RandomDirection(Node.Rotation);
            var shift = StartRadius > 0 ? RandomDirection(Quaternion.Identity, 180) * StartRadius * scale * Chance() : default;
            _particles.Add(new()
            {
                Position = Vector3.Lerp(before, now, (i + 1f) / count) + shift,
                Velocity = direction * StartSpeed * scale * RandomFactor(),
                Lifetime = Lifetime * RandomFactor(),
                Size = StartSize * scale * RandomFactor(),
                Seed = _chance,
            });
        }
    }

    /// <summary>Returns a random direction within the spread around the forward axis.</summary>
    private Vector3 RandomDirection(Quaternion around, float? spread = null)
    {
        var angle = (spread ?? Spread) * MathF.PI / 180;
        var z = 1 - Chance() * (1 - MathF.Cos(angle));
        var (sine, cosine) = MathF.SinCos(Chance() * MathF.Tau);
        var flat = MathF.Sqrt(MathF.Max(0, 1 - z * z));
        return Vector3.Transform(new(flat * cosine, flat * sine, z), around);
    }

    private float RandomFactor() => 1 + Variation * (2 * Chance() - 1);

    /// <summary>
    /// Returns a random number from 0 to 1. Effects don't use <see cref="Dice"/>, because they must not influence the game.
    /// </summary>
    private float Chance()
    {
        _chance = _chance * 1664525 + 1013904223;
        return (_chance >> 8) / (float)(1 << 24);
    }
}

internal struct Particle
{
    public Vector3 Position, Velocity;
    public float Age, Lifetime, Size;
    public uint Seed;
}
