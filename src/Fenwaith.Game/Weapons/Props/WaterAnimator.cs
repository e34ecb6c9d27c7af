namespace Fenwaith.Game;

/// <summary>Moves the surface of water or lava a little, so that its edges are never still.</summary>
public sealed class WaterAnimator : Component
{
    /// <summary>How far the surface moves sideways, in metres.</summary>
    public float Drift { get; set; } = 0.5f;

    /// <summary>How far the surface moves up and down, in metres.</summary>
    public float Heave { get; set; } = 0.05f;

    /// <summary>Duration of one cycle, in seconds.</summary>
    public float CycleSeconds { get; set; } = 9;

    public override void OnFrame()
    {
        var cycles = Clock.Now / CycleSeconds;
        var (sin, cos) = MathF.SinCos((float)(cycles % 1) * MathF.Tau);
        var height = MathF.Sin((float)(cycles * 2 % 1) * MathF.Tau) * Heave;
        Node.LocalPosition = new(sin * Drift, height, cos * Drift);
    }
}
