namespace Fenwaith.Engine;

/// <summary>A point light, such as a flash, a fire or a lamp.</summary>
public sealed class Light : Component
{
    public Color Color { get; set; } = Color.White;
    public float Reach { get; set; } = 5;

    /// <summary>Duration of a flash, which starts whenever the node becomes live; 0 for a constant light.</summary>
    public float FadeSeconds { get; set; }

    private double _startTime;

    internal float ScaledReach => Reach * Node.WorldScale.X;
    internal Color CurrentColor => FadeSeconds > 0 ? Color.Fade(1 - (float)(Clock.Now - _startTime) / FadeSeconds) : Color;

    internal override void OnActivated()
    {
        _startTime = Clock.Now;
        Drawables.Lights.Add(this);
    }

    internal override void OnDeactivated() => Drawables.Lights.Remove(this);
}
