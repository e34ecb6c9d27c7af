namespace Fenwaith.Engine;

/// <summary>Emits particles along its node's forward axis. Starts again each time the node becomes live.</summary>
/// <remarks>Units are metres and seconds.</remarks>
public sealed class Emitter : Component
{
    private const int MaxParticles = 256;
    private const uint SeedFactor = 2654435761; // large, so that the seeds of consecutive emitters are very different
    private static uint _emitterCount;
    private readonly List<Particle> _particles = [];
    private EmissionCycle _cycle = new();

    // The node's transform in the last frame.
    private Vector3 _lastPosition;
    private float _lastScale;

    // Each emitter starts with a different seed. Otherwise, all emitters of an effect would look the same.
    private EffectRandom _random = new(seed: unchecked(++_emitterCount * SeedFactor));

    // When particles are emitted: after the delay for one duration, or again and again if the emitter loops.
    public float Delay { get => _cycle.Delay; set => _cycle.Delay = value; }
    public float Duration { get => _cycle.Duration; set => _cycle.Duration = value; }
    public bool Loops { get => _cycle.Loops; set => _cycle.Loops = value; }

    /// <summary>Particles per second.</summary>
    public float EmissionRate { get => _cycle.ParticlesPerSecond; set => _cycle.ParticlesPerSecond = value; }

    /// <summary>Particles emitted at once when a cycle starts. If there is a rate, only in the first cycle.</summary>
    public int BurstCount { get; set; }

    /// <summary>Whether new particles appear. Unlike <see cref="Stop"/>, this doesn't end the cycle.</summary>
    public bool IsEmitting { get; set; } = true;

    // How they start.
    public float Lifetime { get; set; } = 1;
    public float StartSpeed { get; set; }

    /// <summary>Maximum angle to the forward axis in degrees; 180 emits particles in all directions.</summary>
    public float SpreadAngle { get; set; }

    /// <summary>Radius around the node in which particles start, in metres.</summary>
    public float StartRadius { get; set; }

    /// <summary>Radius of a new particle in metres.</summary>
    public float StartSize { get; set; } = 1;

    /// <summary>How much speed, size and lifetime vary at random, 0 to 1.</summary>
    public float Variation { get; set; } = 0.3f;

    // How they move.
    public float Gravity { get; set; }

    /// <summary>Fraction of its speed that a particle loses per second.</summary>
    public float Drag { get; set; }

    /// <summary>Velocity of the wind in the world. Particles pick it up gradually over their lifetime.</summary>
    public Vector3 WindVelocity { get; set; }

    /// <summary>Whether particles move and grow with the node, like flames on a vehicle.</summary>
    public bool MovesWithNode { get; set; }

    // What they look like.
    public ParticleShape Shape { get; set; }
    public Color StartColor { get; set; } = Color.White;
    public Color EndColor { get; set; } = Color.White;

    /// <summary>Whether the particles are dust, tinted with the <see cref="Atmosphere.DustColor"/>.</summary>
    public bool HasDustColor { get; set; }

    /// <summary>Scale of a particle over its lifetime, which runs from 0 to 1.</summary>
    public Curve? SizeCurve { get; set; }

    /// <summary>A <see cref="ParticleShape.Spark"/> is as long as the way it covers in this many seconds.</summary>
    public float TrailSeconds { get; set; } = 0.05f;

    /// <summary>Whether the cycles haven't ended, or there are particles that are still alive.</summary>
    public bool IsPlaying => _cycle.IsRunning || _particles.Count > 0;

    /// <summary>Whether the particles are drawn among the widgets: the emitter is below a screen layer.</summary>
    internal bool IsOnScreen { get; private set; }

    internal ReadOnlySpan<Particle> Particles => CollectionsMarshal.AsSpan(_particles);

    internal Color GetColor(in Particle particle)
    {
        var color = StartColor.Mix(EndColor, particle.Progress);
        return HasDustColor ? color.Tint(Atmosphere.Current.DustColor) : color;
    }

    internal float GetRadius(in Particle particle) => particle.Size * (SizeCurve?.Evaluate(particle.Progress) ?? 1);

    public void Play()
    {
        _lastPosition = Node.Position;
        _lastScale = Node.WorldScale.X;
        if (_cycle.Start()) Emit(BurstCount);
    }

    /// <summary>Stops emitting. Existing particles live out their lifetime.</summary>
    public void Stop() => _cycle.Stop();

    internal override void OnActivated()
    {
        Drawables.Emitters.Add(this);
        IsOnScreen = Node.GetAbove<ScreenLayer>() != null;
        if (IsOnScreen) Widgets.Current.InvalidateOrder();
        _particles.Clear();
        Play();
    }

    internal override void OnDeactivated()
    {
        Drawables.Emitters.Remove(this);
        if (IsOnScreen) Widgets.Current.InvalidateOrder();
        _particles.Clear();
        _cycle.Stop();
    }

    internal static void Reset() => _emitterCount = 0;

    internal void Advance(float seconds)
    {
        MoveParticles(seconds);
        var previousPosition = MovesWithNode ? Node.Position : _lastPosition;
        _lastPosition = Node.Position;
        _lastScale = Node.WorldScale.X;
        var (bursts, particles) = _cycle.Advance(seconds);
        for (var i = 0; i < bursts; i++) Emit(BurstCount);
        if (particles > 0) Emit(particles, previousPosition);
    }

    private void MoveParticles(float seconds)
    {
        var movement = MovesWithNode ? Node.Position - _lastPosition : default;
        var scaleFactor = MovesWithNode && _lastScale > 0 ? Node.WorldScale.X / _lastScale : 1;
        var i = 0;
        while (i < _particles.Count)
        {
            var particle = _particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Lifetime)
            {
                // Replace it by the last one, which is faster than moving all others, and continue with that.
                _particles[i] = _particles[^1];
                _particles.RemoveAt(_particles.Count - 1);
                continue;
            }
            particle.Velocity *= MathF.Max(0, 1 - Drag * seconds);
            particle.Velocity.Y -= Gravity * seconds;
            particle.Size *= scaleFactor;
            particle.Position += movement + (particle.Velocity + WindVelocity * particle.Progress) * seconds;
            _particles[i] = particle;
            i++;
        }
    }

    /// <param name="previousPosition">Position of the node in the last frame. Particles are spread along the way from
    /// there, so that a fast node leaves an even trail.</param>
    private void Emit(int count, Vector3? previousPosition = null)
    {
        if (!IsEmitting) return;
        var (currentPosition, scale) = (Node.Position, Node.WorldScale.X);
        var startPosition = previousPosition ?? currentPosition;
        for (var i = 0; i < count && _particles.Count < MaxParticles; i++)
        {
            var direction = Vector3.Transform(_random.NextDirection(SpreadAngle), Node.Rotation);
            var offset = StartRadius > 0 ? CreateStartOffset(scale) : default;
            _particles.Add(new()
            {
                Position = Vector3.Lerp(startPosition, currentPosition, (i + 1f) / count) + offset,
                Velocity = direction * StartSpeed * scale * _random.NextFactor(Variation),
                Lifetime = Lifetime * _random.NextFactor(Variation),
                Size = StartSize * scale * _random.NextFactor(Variation),
                Seed = _random.State,
            });
        }
    }

    private Vector3 CreateStartOffset(float scale) =>
        _random.NextDirection(spreadAngle: 180) * StartRadius * scale * _random.Next();
}
