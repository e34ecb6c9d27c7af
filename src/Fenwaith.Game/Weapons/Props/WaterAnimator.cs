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
        var rounds = Clock.Now / Seconds;
        var (sine, cosine) = MathF.SinCos((float)(rounds % 1) * MathF.Tau);
        var height = MathF.Sin((float)(rounds * 2 % 1) * MathF.Tau) * Heave;
        Node.LocalPosition = new(sine * Drift, height, cosine * Drift);
    }
}
