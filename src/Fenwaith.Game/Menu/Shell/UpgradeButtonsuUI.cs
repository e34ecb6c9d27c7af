namespace Fenwaith.Game;

/// <summary>One upgrade of the chosen vehicle: a star for each whole stage, and a bar for the one that is begun.</summary>
public sealed class UpgradeButtonsuUI : Component
{
    private const int LevelsOfStage = 5, Stages = 4;

    /// <summary>Lit stars over those that are not.</summary>
    public required IReadOnlyList<Node> Stars { get; init; }
    public required Plate Bar { get; init; }

    public void SetProgres(int level)
    {
        for (var i = 0; i < Stars.Count; i++) Stars[i].IsOn = i < level / LevelsOfStage;
        Bar.Fill = level >= LevelsOfStage * Stages ? 1 : level % LevelsOfStage / (float)LevelsOfStage;
    }
}
