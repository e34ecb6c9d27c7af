namespace Fenwaith.Game;

/// <summary>What an achievement counts.</summary>
public enum AchievementType { Battles, Wins, Kills, Damage, TankCount, FullUpgrade }

/// <summary>One achievement of the list that the player completes in order.</summary>
/// <param name="Order">Position in the list, from 1. Profiles store it.</param>
public sealed record AchievementuUI(int Order, AchievementType Type, int MaxSteps)
{
    public required Phrase QuestName { get; init; }

    /// <summary>Text with a placeholder for the number of steps that are missing.</summary>
    public required Phrase QuestText { get; init; }

    /// <summary>Reward in coins. The server can change both this and the gold.</summary>
    public required int Reward { get; set; }
    public required int RewardGold { get; set; }
}
