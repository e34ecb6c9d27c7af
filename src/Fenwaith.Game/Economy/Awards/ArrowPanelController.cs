namespace Fenwaith.Game;

/// <summary>A row of arrows that shows the progress of an achievement.</summary>
public sealed class ArrowPanelController
{
    public required IReadOnlyList<Icon> Arrows { get; init; }
    public required Color ReachedColor { get; init; }
    public required Color RemainingColor { get; init; }

    public void SetAchievement(float progress)
    {
        var reachedCount = MathF.Round(progress * Arrows.Count);
        for (var i = 0; i < Arrows.Count; i++) Arrows[i].Color = i < reachedCount ? ReachedColor : RemainingColor;
    }
}
