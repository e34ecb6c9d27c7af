namespace Fenwaith.Game;

/// <summary>Marks the levels that the player has reached, and the next one. A completed stage lights up.</summary>
public sealed class UpgradeLevels : Component
{
    public required Label Level { get; init; }
    public required IReadOnlyList<Node> ReachedLevelMarkers { get; init; }
    public required IReadOnlyList<Node> NextLevelMarkers { get; init; }
    public required IReadOnlyList<Animator> StageEffects { get; init; }

    public void Show(int level)
    {
        Level.Text = level.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < ReachedLevelMarkers.Count; i++)
            (ReachedLevelMarkers[i].IsOn, NextLevelMarkers[i].IsOn) = (i < level, i == level);
    }

    /// <param name="level">The last level of the completed stage.</param>
    public void PlayStageEffect(int level) => StageEffects[level / UpgradableItem.LevelsPerStage - 1].Play();
}
