namespace Fenwaith.Game;

/// <summary>
/// The badge for a player's level. Each level adds a star, every fifth level starts a new rank, and every fifth rank a new branch. Levels
/// beyond the last badge keep it.
/// </summary>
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
