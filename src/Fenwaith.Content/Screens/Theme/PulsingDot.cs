namespace Fenwaith.Content;

/// <summary>Makes a dot light up once a second. In a row of dots, each lights up a little later than the previous one.</summary>
public sealed class PulsingDot : Component
{
    public required RoundedPanel Background { get; init; }
    public int Index { get; init; }

    public override void OnFrame()
    {
        var phase = (float)(Clock.RealTime % 1) - Index * 0.18f;
        Background.Color = Theme.PrimaryColor.Fade(0.25f + 0.75f * MathF.Max(0, MathF.Sin(phase * MathF.Tau)));
    }
}
