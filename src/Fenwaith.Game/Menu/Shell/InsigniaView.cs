namespace Fenwaith.Game;

/// <summary>Shows a player's level: the badge, its stars and the progress towards the next level.</summary>
public sealed class InsigniaView : Component
{
    public required Icon Badge { get; init; }
    public required Func<int, int, VectorIcon> GetBadge { get; init; }
    public required IReadOnlyList<Node> Stars { get; init; }
    public RoundedPanel? ProgressBar { get; init; }

    public void Show(RankLevel level)
    {
        var insignia = Insignia.FromLevel(level.Number);
        Badge.Shape = GetBadge(insignia.Branch, insignia.Rank);
        for (var i = 0; i < Stars.Count; i++) Stars[i].IsOn = i < insignia.Stars;
        ProgressBar?.FillFraction = level.Progress;
    }
}

/// <summary>The badge for a player's level: five levels make a rank, and five ranks a branch. Higher levels keep the last.</summary>
public readonly record struct Insignia(int Branch, int Rank, int Stars)
{
    public const int MaxStars = 4, MaxRank = 4, MaxBranch = 4;
    private const int LevelsPerRank = MaxStars + 1;
    private const int LevelsPerBranch = LevelsPerRank * (MaxRank + 1);
    private const int LastLevel = LevelsPerBranch * (MaxBranch + 1) - 1;

    public static Insignia FromLevel(int level)
    {
        level = Math.Clamp(level, 0, LastLevel);
        return new(level / LevelsPerBranch, level % LevelsPerBranch / LevelsPerRank, level % LevelsPerRank);
    }
}
