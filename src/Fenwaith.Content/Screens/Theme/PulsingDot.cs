namespace Fenwaith.Content;

/// <summary>Lights up a dot once a second, each dot of a row a little after the one before.</summary>
public sealed class PulsingDot : Component
{
    public required RoundBox Plate { get; init; }
    public int Index { get; init; }

    public override void Frame()
    {
        var turn = (float)(Clock.SinceStart % 1) - Index * 0.18f;
        Plate.Color = Theme.Action.Fade(0.25f + 0.75f * MathF.Max(0, MathF.Sin(turn * MathF.Tau)));
    }
}
