namespace Fenwaith.Game;

/// <summary>The player's level, which depends on their rank points. The profile calls these points Vasks.</summary>
public sealed partial class UserRanking
{
    public const int LevelUpBonusCoins = 6000;

    private readonly int _savedPoints = UserSettings.Instance.RankPoints;

    /// <summary>Rank points from the current battle that haven't been saved yet.</summary>
    public int NewVasks { get; set; }
    public int Vasks => _savedPoints + NewVasks;
    public RankLevel Level => RankLevel.FromPoints(Vasks);

    public int LevelNumber => Level.Number;

    /// <summary>Progress within the current level, from 0 to 1.</summary>
    public float NormalizedLevelValue => Level.Progress;

    /// <summary>Adds the rank points of a battle to the profile. A new level earns a bonus, but only one even if there are several.</summary>
    public static void AddPoints(int points)
    {
        var profile = UserSettings.Instance;
        var previousLevel = RankLevel.FromPoints(profile.RankPoints);
        profile.RankPoints += points;
        if (RankLevel.FromPoints(profile.RankPoints).Number == previousLevel.Number) return;
        UserManager.Instance.Wallet.AddCoins(LevelUpBonusCoins);
        BackEndManager.Instance?.Wallet.ReportPrice("User Rank Up", LevelUpBonusCoins);
    }
}

/// <summary>A level, the points that the player has reached in it, and the points that it takes to complete it.</summary>
public readonly record struct RankLevel(int Number, int ReachedPoints, int RequiredPoints)
{
    /// <summary>Each level takes 100 points more than the one before, up to a limit.</summary>
    public const int FirstLevelPoints = 400, MaxLevelPoints = 2000, PointsIncrement = 100;

    /// <summary>Progress within the level, from 0 to 1.</summary>
    public float Progress => Math.Clamp((float)ReachedPoints / RequiredPoints, 0, 1);

    public static RankLevel FromPoints(int points)
    {
        var level = new RankLevel(1, points, FirstLevelPoints);
        while (level.ReachedPoints > level.RequiredPoints) level = level.GetNext(); // the next one begins with the first point in it
        return level;
    }

    private RankLevel GetNext() =>
        new(Number + 1, ReachedPoints - RequiredPoints, Math.Min(RequiredPoints + PointsIncrement, MaxLevelPoints));
}
