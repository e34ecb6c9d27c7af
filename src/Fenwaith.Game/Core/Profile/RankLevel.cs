namespace Fenwaith.Game;

/// <summary>A player's level, the rank points that they have reached in it, and the points that it takes to complete it.</summary>
public readonly record struct RankLevel(int Number, int ReachedPoints, int RequiredPoints)
{
    /// <summary>Each level takes 100 points more than the one before, up to a limit.</summary>
    public const int FirstLevelPoints = 400, MaxLevelPoints = 2000, PointsIncrement = 100;
    public const int BonusCoins = 6000; // coins that a player gets for each new level

    public float Progress => Math.Clamp((float)ReachedPoints / RequiredPoints, 0, 1); // from 0 to 1

    /// <param name="points">All rank points that the player has ever earned.</param>
    public static RankLevel FromPoints(int points)
    {
        var level = new RankLevel(1, points, FirstLevelPoints);
        while (level.ReachedPoints > level.RequiredPoints) level = level.GetNext(); // the next one begins with the first point in it
        return level;
    }

    private RankLevel GetNext() =>
        new(Number + 1, ReachedPoints - RequiredPoints, Math.Min(RequiredPoints + PointsIncrement, MaxLevelPoints));
}
