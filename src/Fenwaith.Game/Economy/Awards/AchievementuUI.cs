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
