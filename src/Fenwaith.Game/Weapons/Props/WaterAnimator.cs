namespace Fenwaith.Game;

/// <summary>Moves the surface of water or lava a little, so that its edges are never still.</summary>
public sealed class WaterAnimator : Component
{
    /// <summary>How far the surface moves sideways, in metres.</summary>
    public float HorizontalAmplitude { get; set; } = 0.5f;

    /// <summary>How far the surface moves up and down, in metres.</summary>
    public float VerticalAmplitude { get; set; } = 0.05f;

    /// <summary>Duration of one cycle, in seconds.</summary>
    public float CycleSeconds { get; set; } = 9;

    public override void OnFrame()
    {
        var cycleCount = Clock.Now / CycleSeconds;
        var (sin, cos) = MathF.SinCos((float)(cycleCount % 1) * MathF.Tau);
        var height = MathF.Sin((float)(cycleCount * 2 % 1) * MathF.Tau) * VerticalAmplitude;
        Node.LocalPosition = new(sin * HorizontalAmplitude, height, cos * HorizontalAmplitude);
    }
}
