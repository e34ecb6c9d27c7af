namespace Fenwaith.Game;

/// <summary>
/// Converts the player's rank points, called Vasks, to a level. Each level takes more points than the one before, up to a limit.
/// </summary>
public sealed class UserRanking
{
    public const int MinLevelUpLimit = 400, MaxLevelUpLimit = 2000, LevelUpIncrement = 100;

    private readonly int _savedVasks = UserSettings.Instance.Vasks;

    public static int LevelUpBonusCoins => 6000;

    /// <summary>Points from the current battle that aren't saved yet.</summary>
    public int NewVasks { get; set; }
    public int Vasks => _savedVasks + NewVasks;

    /// <summary>The player's level. A total exactly at the end of a level still belongs to it.</summary>
    public int LevelNumber => FindLevel().Level;

    /// <summary>Progress within the current level, from 0 to 1.</summary>
    public float NormalizedLevelValue
    {
        get
        {
            var (_, rest, size) = FindLevel();
            return Math.Clamp((float)rest / size, 0, 1);
        }
    }

    /// <summary>
    /// Adds a battle's points to the profile. A new level earns a bonus, paid only once even if several levels were passed.
    /// </summary>
    public static void AddPoints(int points)
    {
        var ranking = new UserRanking();
        var before = ranking.LevelNumber;
        ranking.NewVasks = points;
        ranking.Save();
        if (ranking.LevelNumber == before) return;
        UserManager.Instance.AddCoins(LevelUpBonusCoins);
        BackEndManager.Instance?.ChangeUserAccount("User Rank Up", LevelUpBonusCoins);
    }

    public void Save() => UserSettings.Instance.Vasks = Vasks;

    /// <summary>Points that a level takes, given those of the level before.</summary>
    public static int NextLevelUpLimit(int levelUpVasks) => Math.Clamp(levelUpVasks + LevelUpIncrement, MinLevelUpLimit, MaxLevelUpLimit);

    /// <summary>Sets the total to ten points before the end of level 2, for testing.</summary>
    public static void SetupTestData() => UserSettings.Instance.Vasks = MinLevelUpLimit + NextLevelUpLimit(MinLevelUpLimit) - 10;

    private (int Level, int Inside, int Size) FindLevel()
    {
        var (level, rest, size) = (1, Vasks, MinLevelUpLimit);
        for (; rest > size; level++)
        {
            rest -= size;
            size = NextLevelUpLimit(size);
        }
        return (level, rest, size);
    }
}
