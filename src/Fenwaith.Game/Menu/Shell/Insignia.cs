namespace Fenwaith.Game;

/// <summary>A player's level as a badge: stars make a rank, ranks make a branch. Levels above the last badge keep it.</summary>
public readonly record struct Insignia(int Branch, int Rank, int Stars)
{
    public const int MostStars = 4, MostRanks = 4, MostBranches = 4;

    private const int LevelsOfRank = MostStars + 1;
    private const int LevelsOfBranch = LevelsOfRank * (MostRanks + 1);
    private const int LastLevel = LevelsOfBranch * (MostBranches + 1) - 1;

    public static Insignia Of(int level)
    {
        level = Math.Clamp(level, 0, LastLevel);
        return new(level / LevelsOfBranch, level % LevelsOfBranch / LevelsOfRank, level % LevelsOfRank);
    }
}
