namespace Fenwaith.Game;

/// <summary>
/// Calculates the player's level from their rank points, called Vasks. Each level takes more points than the one before, up to a limit.
/// </summary>
public sealed class UserRanking
{
    public const int MinLevelUpLimit = 400, MaxLevelUpLimit = 2000, LevelUpIncrement = 100;

    private readonly int _savedVasks = UserSettings.Instance.Vasks;

    public static int LevelUpBonusCoins => 6000;

    /// <summary>Rank points from the current battle that haven't been saved yet.</summary>
    public int NewVasks { get; set; }
    public int Vasks => _savedVasks + NewVasks;

    /// <summary>The player's level. The next one only begins once the player has more points than the current level takes.</summary>
    public int LevelNumber => FindLevel().Level;

    /// <summary>Progress within the current level, from 0 to 1.</summary>
    public float NormalizedLevelValue
    {
        get
        {
            var (_, pointsInLevel, requiredPoints) = FindLevel();
            return Math.Clamp((float)pointsInLevel / requiredPoints, 0, 1);
        }
    }

    /// <summary>
    /// Adds the rank points of a battle to the profile. Reaching a new level earns a bonus, which is paid only once even if the player
    /// passes several levels.
    /// </summary>
    public static void AddPoints(int points)
    {
        var ranking = new UserRanking();
        var previousLevel = ranking.LevelNumber;
        ranking.NewVasks = points;
        ranking.Save();
        if (ranking.LevelNumber == previousLevel) return;
        UserManager.Instance.Wallet.AddCoins(LevelUpBonusCoins);
        BackEndManager.Instance?.Wallet.ReportPrice("User Rank Up", LevelUpBonusCoins);
    }

    public void Save() => UserSettings.Instance.Vasks = Vasks;

    /// <summary>Number of points that a level takes, calculated from the number for the previous level.</summary>
    public static int NextLevelUpLimit(int previousLimit) => Math.Clamp(previousLimit + LevelUpIncrement, MinLevelUpLimit, MaxLevelUpLimit);

    /// <summary>For testing, sets the player's rank points to ten below the end of level 2.</summary>
    public static void SetupTestData() => UserSettings.Instance.Vasks = MinLevelUpLimit + NextLevelUpLimit(MinLevelUpLimit) - 10;

    private (int Level, int PointsInLevel, int RequiredPoints) FindLevel()
    {
        var (level, pointsInLevel, requiredPoints) = (1, Vasks, MinLevelUpLimit);
        for (; pointsInLevel > requiredPoints; level++)
        {
            pointsInLevel -= requiredPoints;
            requiredPoints = NextLevelUpLimit(requiredPoints);
        }
        return (level, pointsInLevel, requiredPoints);
    }
}
