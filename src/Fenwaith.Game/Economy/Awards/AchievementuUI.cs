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
