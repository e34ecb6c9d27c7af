using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

public enum ParticleForm
{
    /// <summary>Solid lumpy balls, lit by the scene or shining: smoke and fire need no sorting.</summary>
    Smoke, Fire,

    /// <summary>Soft spots, mixed in or added as light.</summary>
    Dust, Glow,

    /// <summary>A streak along its way, a spiked star that looks along the emitter, a tumbling plate.</summary>
    Spark, Star, Plate,
}

/// <summary>Throws particles along its node's forward axis. It plays as soon as its node is live, and anew when it was off.</summary>
public sealed class Emitter : Component
{
    private const int Most = 256;
    private static uint _count;
    private readonly List<Particle> _particles = [];
    private double _played, _owed;
    private Vector3 _last;
    private float _lastScale;
    private uint _chance = unchecked(++_count * 2654435761); // emitters of one effect must not throw the same way

    public ParticleForm Form { get; set; }

    /// <summary>Particles a second, and at once on each start.</summary>
    public float Rate { get; set; }
    public int Burst { get; set; }

    /// <summary>Seconds that a particle lives.</summary>
    public float Life { get; set; } = 1;

    /// <summary>Degrees around the forward axis; 180 throws to all sides.</summary>
    public float Spread { get; set; }

    /// <summary>Metres a second, and the share of it that is lost in a second.</summary>
    public float StartSpeed { get; set; }
    public float Drag { get; set; }

    /// <summary>Radius in metres, and how far from the node particles begin.</summary>
    public float StartSize { get; set; } = 1;
    public float StartRadius { get; set; }

    /// <summary>Seconds of its way that a <see cref="ParticleForm.Spark"/> draws behind it.</summary>
    public float Trail { get; set; } = 0.05f;

    /// <summary>By how much speed, size and life differ, 0 to 1.</summary>
    public float Variety { get; set; } = 0.3f;

    /// <summary>Metres a second squared, downwards.</summary>
    public float Gravity { get; set; }

    /// <summary>Metres a second in the world, such as wind. A particle takes it up little by little.</summary>
    public Vector3 Drift { get; set; }

    /// <summary>Factor on the size over the life, 0 to 1.</summary>
    public Curve? Size { get; set; }
    public Color StartColor { get; set; } = Color.White;
    public Color EndColor { get; set; } = Color.White;

    /// <summary>It throws what lies on the ground there: both colours tint that of the place's dust.</summary>
    public bool IsOfGround { get; set; }

    /// <summary>Seconds of one cycle, also of a looping one, and before its first particle.</summary>
    public float Duration { get; set; } = 1;
    public float Delay { get; set; }
    public bool Loops { get; set; }

    /// <summary>Its particles move and grow along with the node: flames on a vehicle, the glow of a shell.</summary>
    public bool IsHeld { get; set; }

    /// <summary>Off: no new particles; the living ones go on.</summary>
    public bool IsEmitting { get; set; } = true;

    /// <summary>Whether it throws or some of its particles still live.</summary>
    public bool IsPlaying => IsThrowing || _particles.Count > 0;

    private bool IsThrowing { get; set; }

    /// <summary>Below a screen layer its particles are drawn among the widgets, not in the world.</summary>
    internal bool IsOnScreen { get; private set; }

    internal ReadOnlySpan<Particle> Particles => CollectionsMarshal.AsSpan(_particles);

    /// <param name="age">Share of its life that a particle has behind it.</param>
    internal Color ColorAt(float age)
    {
        var color = StartColor.Mix(EndColor, age);
        return IsOfGround ? color.Tint(Atmosphere.Now.Dust) : color;
    }

    public void Play()
    {
        (IsThrowing, _played, _owed, _last, _lastScale) = (true, 0, 0, Node.Position, Node.WorldScale.X);
        if (Delay <= 0) Throw(Burst);
    }

    /// <summary>Throws no more; living particles fade.</summary>
    public void Stop() => IsThrowing = false;

    internal override void WentLive()
    {
        Drawing.Emitters.Add(this);
        IsOnScreen = Node.GetAbove<ScreenLayer>() != null;
        if (IsOnScreen) Widgets.OrderChanged();
        _particles.Clear();
        Play();
    }

    internal override void WentOff()
    {
        Drawing.Emitters.Remove(this);
        if (IsOnScreen) Widgets.OrderChanged();
        _particles.Clear();
        IsThrowing = false;
    }

    internal static void Reset() => _count = 0;

    internal void Advance(float seconds)
    {
        var carried = IsHeld ? Node.Position - _last : default;
        var grown = IsHeld && _lastScale > 0 ? Node.WorldScale.X / _lastScale : 1;
        for (var i = 0; i < _particles.Count; i++)
        {
            var particle = _particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Life)
            {
                _particles[i--] = _particles[^1];
                _particles.RemoveAt(_particles.Count - 1);
                continue;
            }
            particle.Velocity *= MathF.Max(0, 1 - Drag * seconds);
            particle.Velocity.Y -= Gravity * seconds;
            particle.Size *= grown;
            particle.Position += carried + (particle.Velocity + Drift * (particle.Age / particle.Life)) * seconds;
            _particles[i] = particle;
        }
        var since = IsHeld ? Node.Position : _last;
        (_last, _lastScale) = (Node.Position, Node.WorldScale.X);
        if (!IsThrowing) return;
        var before = _played;
        _played += seconds;
        if (before < Delay && _played >= Delay) Throw(Burst);
        if (_played >= Delay && Rate > 0)
        {
            _owed += Rate * Math.Min(seconds, _played - Delay);
            Throw((int)_owed, since);
            _owed -= (int)_owed;
        }
        if (_played < Delay + Duration) return;
        if (Loops)
        {
            _played -= Duration;
            if (Burst > 0 && Rate == 0) Throw(Burst);
        }
        else IsThrowing = false;
    }

    /// <param name="since">Where the node was in the last frame: a fast one leaves an even trail.</param>
    private void Throw(int count, Vector3? since = null)
    {
        if (!IsEmitting) return;
        var (now, before, scale) = (Node.Position, since ?? Node.Position, Node.WorldScale.X);
        for (var i = 0; i < count && _particles.Count < Most; i++)
        {
            var direction = Aside(Node.Rotation);
            var shift = StartRadius > 0 ? Aside(Quaternion.Identity, 180) * StartRadius * scale * Chance() : default;
            _particles.Add(new()
            {
                Position = Vector3.Lerp(before, now, (i + 1f) / count) + shift,
                Velocity = direction * StartSpeed * scale * Varied(),
                Life = Life * Varied(),
                Size = StartSize * scale * Varied(),
                Seed = _chance,
            });
        }
    }

    /// <summary>A direction within the spread around forward.</summary>
    private Vector3 Aside(Quaternion around, float? spread = null)
    {
        var angle = (spread ?? Spread) * MathF.PI / 180;
        var z = 1 - Chance() * (1 - MathF.Cos(angle));
        var (sine, cosine) = MathF.SinCos(Chance() * MathF.Tau);
        var flat = MathF.Sqrt(MathF.Max(0, 1 - z * z));
        return Vector3.Transform(new(flat * cosine, flat * sine, z), around);
    }

    private float Varied() => 1 + Variety * (2 * Chance() - 1);

    /// <summary>Chance of its own: what is only seen must not change the game's dice.</summary>
    private float Chance()
    {
        _chance = _chance * 1664525 + 1013904223;
        return (_chance >> 8) / (float)(1 << 24);
    }
}

internal struct Particle
{
    public Vector3 Position, Velocity;
    public float Age, Life, Size;
    public uint Seed;
}
