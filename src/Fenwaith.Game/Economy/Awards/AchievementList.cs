namespace Fenwaith.Game;

/// <summary>All achievements, with the rewards that the server currently pays.</summary>
public partial class AchievementList
{
    private static AchievementList? _instance;

    private readonly Achievement[] _achievements = [.. AchievementLevels.CreateAchievements()];

    static AchievementList() => GameHost.GameStarting += static () => _instance = null;

    public static AchievementList Instance => _instance ??= new();

    /// <summary>Returns the achievement with a number, or the last one if none has this number.</summary>
    public Achievement Get(int number) => _achievements.ElementAtOrDefault(number - 1) ?? _achievements[^1];

    public void SetReward(int number, int gold, int coins)
    {
        var exists = number >= 1 && number <= _achievements.Length;
        if (exists) _achievements[number - 1] = _achievements[number - 1] with { Gold = gold, Coins = coins };
        else Log.Error($"The server pays for achievement {number}, which does not exist.");
    }
}

/// <summary>The table of achievements. Each level has one each for battles, victories, kills and upgrades.</summary>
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

    public static IEnumerable<Achievement> CreateAchievements() =>
        _levels.SelectMany(static (level, index) => CreateLevel(level, levelNumber: index + 1));

    private static Achievement[] CreateLevel(Level level, int levelNumber)
    {
        const int achievementsPerLevel = 4;
        var firstNumber = (levelNumber - 1) * achievementsPerLevel + 1;
        return
        [
            Create(firstNumber, AchievementType.Battles, level.Battles, GetName(UiText.DroneMaster), UiText.RemainingBattles),
            Create(firstNumber + 1, AchievementType.Wins, level.Wins, GetName(UiText.SupremeOperator), UiText.RemainingVictories),
            Create(firstNumber + 2, AchievementType.Kills, level.Kills, GetName(UiText.DroneAce), UiText.RemainingDrones),
            Create(firstNumber + 3, AchievementType.FullUpgrade, level.Upgrades, AddLevelNumber(UiText.UpgradeExpert, levelNumber),
                UiText.RemainingLevels) with { Coins = level.CoinsForUpgrades },
        ];

        // On the first level, only the achievement for upgrades has a number in its name.
        Phrase GetName(Phrase name) => levelNumber == 1 ? name : AddLevelNumber(name, levelNumber);

        Achievement Create(int number, AchievementType type, int goal, Phrase name, Phrase goalText) =>
            new(number, type, goal) { Name = name, GoalText = goalText, Coins = level.Coins, Gold = level.Gold };
    }

    private static Phrase AddLevelNumber(Phrase name, int levelNumber) =>
        name with { English = $"{name.English} {levelNumber}", Russian = $"{name.Russian} {levelNumber}" };

    private sealed record Level(int Battles, int Wins, int Kills, int Upgrades, int Coins, int CoinsForUpgrades, int Gold);
}

/// <summary>What a player has to do for an achievement. Damage and TankCount (owned vehicles) are unused.</summary>
public enum AchievementType { Battles, Wins, Kills, Damage, TankCount, FullUpgrade }

/// <summary>One achievement of the list that the player completes in order.</summary>
/// <param name="Number">Position in the list, starting with 1. It is stored in players' profiles.</param>
/// <param name="Goal">How many battles, victories and so on the achievement takes.</param>
public partial record Achievement(int Number, AchievementType Type, int Goal)
{
    public required Phrase Name { get; init; }
    public required Phrase GoalText { get; init; } // description with a placeholder for what is left to do
    public required int Coins { get; init; }
    public required int Gold { get; init; }
}
