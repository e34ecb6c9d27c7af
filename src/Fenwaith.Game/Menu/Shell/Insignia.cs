namespace Fenwaith.Game;

/// <summary>A player's level as a badge: stars make a rank, ranks make a branch. Higher levels keep the last badge.</summary>
public readonly record struct Insignia(int Branch, int Rank, int Stars)
{
    public const int MaxStars = 4, MaxRanks = 4, MaxBranches = 4;

    private const int LevelsPerRank = MaxStars + 1;
    private const int LevelsPerBranch = LevelsPerRank * (MaxRanks + 1);
    private const int LastLevel = LevelsPerBranch * (MaxBranches + 1) - 1;

    public static Insignia Of(int level)
    {
        level = Math.Clamp(level, 0, LastLevel);
        return new(level / LevelsPerBranch, level % LevelsPerBranch / LevelsPerRank, level % LevelsPerRank);
    }
}
