namespace Fenwaith.Game;

/// <summary>All achievements with what they earn: ten levels, each with battles, victories, destroyed enemies and finished upgrades.</summary>
public sealed class AchievementuUIList
{
    private static readonly ImmutableArray<(int Battles, int Wins, int Kills, int Upgrades, int Coins, int CoinsForUpgrades, int Gold)> _levels =
    [
        // battles  wins  kills  upgrades  coins   for upgrades  gold
        (        5,    2,     2,        1,   1250,         1295,    7),
        (       10,    5,     5,        1,   2500,         2575,   15),
        (       20,   10,    10,        1,   5000,         3455,   30),
        (       50,   25,    25,        1,  12500,         4320,   75),
        (      100,   50,    50,        1,  25000,         5450,  150),
        (      200,  100,   100,        2,  50000,        26160,  300),
        (      350,  175,   175,        2,  87500,        31392,  525),
        (      500,  250,   250,        2, 125000,        37680,  700),
        (      700,  350,   350,        2, 175000,        45216, 1050),
        (      950,  475,   475,        2, 237500,        54256, 1400),
    ];

    private static AchievementuUIList? _instance;

    private readonly List<AchievementuUI> _achievements = [];

    static AchievementuUIList() => GameHost.Fresh += static () => _instance = null;

    private AchievementuUIList()
    {
        foreach (var (level, (battles, wins, kills, upgrades, coins, coinsForUpgrades, gold)) in _levels.Index())
        {
            Add(AchievementType.Battles, battles, Words.DroneMaster, Words.BattlesToFight, coins);
            Add(AchievementType.Wins, wins, Words.SupremeOperator, Words.BattlesToWin, coins);
            Add(AchievementType.Kills, kills, Words.DroneAce, Words.DronesToDestroy, coins);
            Add(AchievementType.FullUpgrade, upgrades, Words.UpgradeExpert, Words.StagesToFinish, coinsForUpgrades);

            void Add(AchievementType type, int steps, Phrase name, Phrase text, int reward) => _achievements.Add(new(_achievements.Count + 1, type, steps)
            {
                QuestName = level == 0 ? name : name with { English = $"{name.English} {level + 1}", Russian = $"{name.Russian} {level + 1}" },
                QuestText = text, Reward = reward, RewardGold = gold,
            });
        }
    }

    public static AchievementuUIList Instance => _instance ??= new();

    public int GetAchievementCount() => _achievements.Count;

    /// <summary>The last one also stands for whatever comes after it.</summary>
    public AchievementuUI GetAchievement(int order) => _achievements.Find(achievement => achievement.Order == order) ?? _achievements[^1];

    public void SetAchievementGoldAndCoin(int order, int gold, int coins)
    {
        var achievement = GetAchievement(order);
        if (achievement.Order == order) (achievement.RewardGold, achievement.Reward) = (gold, coins);
        else FWDebug.LogError($"The server pays for achievement {order}, which does not exist.");
    }
}
