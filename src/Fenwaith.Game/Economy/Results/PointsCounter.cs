namespace Fenwaith.Game;

/// <summary>Counts the rank points from a battle up to their total, for an animation that begins after a short delay.</summary>
public sealed class PointsCounter
{
    private const float DelaySeconds = 1, DurationSeconds = 2;

    private readonly int _total;
    private readonly double _startTime = Clock.Now + DelaySeconds;
    private float _countedPoints;

    /// <param name="total">The points from the battle. The profile already includes them.</param>
    public PointsCounter(int total)
    {
        _total = total;
        CountedRanking.NewVasks = -total;
    }

    public bool HasStarted => Clock.Now >= _startTime;
    public bool IsFinished => _countedPoints >= _total;

    /// <summary>Number of points that haven't been counted yet.</summary>
    public int Remaining => _total - (int)_countedPoints;

    /// <summary>The player's level with the points counted so far.</summary>
    public UserRanking CountedRanking { get; } = new();

    /// <summary>The player's level with all points.</summary>
    public UserRanking FinalRanking { get; } = new();

    /// <returns>Whether the number of remaining points has changed.</returns>
    public bool Advance(float seconds)
    {
        _countedPoints = Math.Min(_countedPoints + seconds * _total / DurationSeconds, _total);
        if (CountedRanking.NewVasks == -Remaining) return false;
        CountedRanking.NewVasks = -Remaining;
        return true;
    }
}
