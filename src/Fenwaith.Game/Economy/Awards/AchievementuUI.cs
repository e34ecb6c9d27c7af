namespace Fenwaith.Game;

/// <summary>What a player has to do for an achievement.</summary>
public enum AchievementType { Battles, Wins, Kills, Damage, TankCount, FullUpgrade }

/// <summary>One achievement of the list that the player completes in order.</summary>
/// <param name="Order">Position in the list, starting with 1. It is stored in players' profiles.</param>
public sealed record AchievementuUI(int Order, AchievementType Type, int MaxSteps)
{
    public required Phrase QuestName { get; init; }

    /// <summary>Description with a placeholder for the number of remaining steps.</summary>
    public required Phrase QuestText { get; init; }

    /// <summary>Reward in coins.</summary>
    public required int Reward { get; init; }
    public required int RewardGold { get; init; }
}

/// <summary>All achievements, with the rewards that the server currently pays.</summary>
public sealed class AchievementuUIList
{
    private static AchievementuUIList? _instance;

    private readonly AchievementuUI[] _achievements = [.. AchievementLevels.Achievements];

    static AchievementuUIList() => GameHost.GameStarting += static () => _instance = null;

    public static AchievementuUIList Instance => _instance ??= new();

    public int GetAchievementCount() => _achievements.Length;

    /// <summary>Returns the achievement at a position in the list. For positions after the end, returns the last achievement.</summary>
    public AchievementuUI GetAchievement(int order) => _achievements.ElementAtOrDefault(order - 1) ?? _achievements[^1];

    public void SetAchievementGoldAndCoin(int order, int gold, int coins)
    {
        var achievement = GetAchievement(order);
        if (achievement.Order == order) _achievements[order - 1] = achievement with { RewardGold = gold, Reward = coins };
        else Log.Error($"The server pays for achievement {order}, which does not exist.");
    }
}

/// <summary>All achievements: ten levels, each with one for battles, victories, destroyed enemies and completed upgrades.</summary>
internal static class AchievementLevels
{
    private static readonly ImmutableArray<Level> _levels =
    [
        // Goals and rewards of each level. Columns:
        // battles  wins  kills  upgrades  coins  upgrade coins  gold
        new(     5,    2,     2,        1,   1250,         1295,    7),
        new(    10,    5,     5,        1,   2500,         2575,   15),
        new(    20,   10,    10,        1,   5000,         3455,   30),
        new(    50,   25,    25,        1,  12500,         4320,   75),
        new(   100,   50,    50,        1,  25000,         5450,  150),
        new(   200,  100,   100,        2,  50000,        26160,  300),
        new(   350,  175,   175,        2,  87500,        31392,  525),
        new(   500,  250,   250,        2, 125000,        37680,  700),
        new(   700,  350,   350,        2, 175000,        45216, 1050),
        new(   950,  475,   475,        2, 237500,        54256, 1400),
    ];

    public static ImmutableArray<Achievement> Achievements { get; } =
        [.. _levels.SelectMany(GetAchievements).Select(static (achievement, index) => achievement with { Order = index + 1 })];

    private static Achievement[] GetAchievements(Level level, int levelIndex)
    {
        return
        [
            Create(AchievementType.Battles, level.Battles, UiText.DroneMaster, UiText.RemainingBattles, level.Coins),
            Create(AchievementType.Wins, level.Wins, UiText.SupremeOperator, UiText.RemainingVictories, level.Coins),
            Create(AchievementType.Kills, level.Kills, UiText.DroneAce, UiText.RemainingDrones, level.Coins),
            Create(AchievementType.FullUpgrade, level.Upgrades, UiText.UpgradeExpert, UiText.RemainingLevels, level.CoinsForUpgrades),
        ];

        // The order is set once the achievements of all levels are in one list.
        Achievement Create(AchievementType type, int maxSteps, Phrase name, Phrase text, int coins) => new(Order: 0, type, maxSteps)
        {
            QuestName = HasLevelNumber(type) ? AddLevelNumber(name, levelIndex + 1) : name,
            QuestText = text,
            Reward = coins,
            RewardGold = level.Gold,
        };

        // On the first level, only the achievement for upgrades has a number.
        bool HasLevelNumber(AchievementType type) => levelIndex > 0 || type == AchievementType.FullUpgrade;
    }

    private static Phrase AddLevelNumber(Phrase name, int level) =>
        name with { English = $"{name.English} {level}", Russian = $"{name.Russian} {level}" };

    private sealed record Level(int Battles, int Wins, int Kills, int Upgrades, int Coins, int CoinsForUpgrades, int Gold);
}
