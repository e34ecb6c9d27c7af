namespace Fenwaith.Game;

/// <summary>What an achievement counts.</summary>
public enum AchievementType { Battles, Wins, Kills, Damage, TankCount, FullUpgrade }

/// <summary>One achievement of the long row through which the player works.</summary>
/// <param name="Order">Its place in the row, from 1. Profiles keep it.</param>
public sealed record AchievementuUI(int Order, AchievementType Type, int MaxSteps)
{
    public required Phrase QuestName { get; init; }

    /// <summary>With a place for the steps that are missing.</summary>
    public required Phrase QuestText { get; init; }

    /// <summary>Coins. Both rewards are the server's, once it has answered.</summary>
    public required int Reward { get; set; }
    public required int RewardGold { get; set; }
}
