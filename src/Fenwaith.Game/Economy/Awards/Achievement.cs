namespace Fenwaith.Game;

/// <summary>What a player has to do for an achievement. No achievement currently uses Damage and TankCount (owned vehicles).</summary>
public enum AchievementType { Battles, Wins, Kills, Damage, TankCount, FullUpgrade }

/// <summary>One achievement of the list that the player completes in order.</summary>
/// <param name="Number">Position in the list, starting with 1. It is stored in players' profiles.</param>
/// <param name="Goal">How many battles, victories and so on the achievement takes.</param>
public partial record Achievement(int Number, AchievementType Type, int Goal)
{
    public required Phrase Name { get; init; }

    /// <summary>Description with a placeholder for what is left to do.</summary>
    public required Phrase GoalText { get; init; }

    public required int Coins { get; init; }
    public required int Gold { get; init; }
}
