namespace Fenwaith.Game;

/// <summary>Marks the levels that the player has reached, and the next one. A completed stage lights up.</summary>
public sealed class UpgradeLevels : Component
{
    public required Label Level { get; init; }
    public required IReadOnlyList<Node> ReachedLevelMarkers { get; init; }
    public required IReadOnlyList<Node> NextLevelMarkers { get; init; }
    public required IReadOnlyList<Animator> StageEffects { get; init; }

    /// <param name="level">The item's level, which is also the number of levels that the player has reached.</param>
    public void Show(int level)
    {
        Level.Text = level.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < ReachedLevelMarkers.Count; i++)
        {
            ReachedLevelMarkers[i].IsOn = i < level;
            NextLevelMarkers[i].IsOn = i == level;
        }
    }

    public void PlayStageEffect(int lastLevel)
    {
        var stage = lastLevel / UpgradableItem.LevelsPerStage;
        StageEffects[stage - 1].Play();
    }
}
