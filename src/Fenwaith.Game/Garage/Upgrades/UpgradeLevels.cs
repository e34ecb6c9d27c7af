namespace Fenwaith.Game;

/// <summary>A mark for each level: those that are reached, and the next one. Each stage that is done bursts into light.</summary>
public sealed class UpgradeLevels : Component
{
    public required Label Level { get; init; }
    public required IReadOnlyList<Node> LitMarks { get; init; }
    public required IReadOnlyList<Node> NextMarks { get; init; }

    /// <summary>One for each stage.</summary>
    public required IReadOnlyList<Motions> Bursts { get; init; }

    public void Show(int level)
    {
        Level.Text = level.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < LitMarks.Count; i++) (LitMarks[i].IsOn, NextMarks[i].IsOn) = (i < level, i == level);
    }

    /// <param name="level">The last one of a stage.</param>
    public void Burst(int level) => Bursts[level / UpgradeSubject.LevelsOfStage - 1].Play();
}
