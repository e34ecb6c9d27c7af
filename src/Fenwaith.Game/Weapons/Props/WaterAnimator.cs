namespace Fenwaith.Game;

/// <summary>Lets the surface of water or lava drift and heave a little, so that its banks are never still.</summary>
public sealed class WaterAnimator : Component
{
    /// <summary>Metres from its place, and up and down.</summary>
    public float Drift { get; set; } = 0.5f;
    public float Heave { get; set; } = 0.05f;

    /// <summary>Seconds of one round.</summary>
    public float Seconds { get; set; } = 9;

    public override void Frame()
    {
        var (sine, cosine) = MathF.SinCos((float)(Clock.Now / Seconds % 1) * MathF.Tau);
        Node.LocalPosition = new(sine * Drift, MathF.Sin((float)(Clock.Now / Seconds * 2 % 1) * MathF.Tau) * Heave, cosine * Drift);
    }
}
