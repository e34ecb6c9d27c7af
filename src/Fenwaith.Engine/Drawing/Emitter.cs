namespace Fenwaith.Engine;

/// <summary>Throws particles along its node's forward axis. It plays as soon as its node is live, and anew when it was off.</summary>
public sealed class Emitter : Component
{
    /// <summary>Particles a second, and at once on each start.</summary>
    public float Rate { get; set; }
    public int Burst { get; set; }

    /// <summary>Seconds, degrees, m/s, metres and m/s².</summary>
    public float Life { get; set; } = 1;
    public float Spread { get; set; }
    public float StartSpeed { get; set; }
    public float StartSize { get; set; } = 1;
    public float Gravity { get; set; }

    /// <summary>Factor on the size over the life, 0 to 1.</summary>
    public Curve? Size { get; set; }
    public Color StartColor { get; set; } = Color.White;
    public Color EndColor { get; set; } = Color.White;
    public Material? Material { get; set; }
    public int Order { get; set; }

    /// <summary>Seconds of one cycle, also of a looping one.</summary>
    public float Duration { get; set; } = 1;
    public bool Loops { get; set; }
    public bool IsEmitting { get; set; } = true;
    public bool IsPlaying { get; private set; }

    public void Play() => IsPlaying = true;

    /// <summary>Throws no more; living particles fade.</summary>
    public void Stop() => IsPlaying = false;

    internal override void WentLive() => Drawing.Emitters.Add(this);
    internal override void WentOff() => Drawing.Emitters.Remove(this);
}
