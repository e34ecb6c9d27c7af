namespace Fenwaith.Game;

/// <summary>What one vehicle has taken of the base in which it stands.</summary>
/// <param name="taken">In percent, before this machine has seen it there.</param>
internal sealed class CapturedPointController(VehicleController vehicle, int taken)
{
    private const float PointCoef = 100;

    /// <summary>Percent that may be on their way here.</summary>
    private const int Ahead = 5;

    private int _seenHP = vehicle.CurrentHP, _sentPoints = taken;

    public int PlayerId { get; } = vehicle.PlayerId;

    /// <summary>0 to 1.</summary>
    public float MyCapProgress { get; private set; } = taken / PointCoef;

    public void Add(float share) => MyCapProgress = Math.Clamp(MyCapProgress + share, 0, 1);

    /// <summary>Goes no farther than its driver tells: he may have lost his line, and goes on from there when he is back.</summary>
    public void KeepTo(int told) => MyCapProgress = Math.Min(MyCapProgress, (told + Ahead) / PointCoef);

    /// <summary>However many hits it has taken since the last look, they count as one.</summary>
    public bool WasHit(VehicleController now)
    {
        var wasHit = now.CurrentHP < _seenHP;
        _seenHP = now.CurrentHP;
        return wasHit;
    }

    /// <summary>The room needs the points for the results.</summary>
    public void Save()
    {
        var points = (int)(MyCapProgress * PointCoef);
        if (points == _sentPoints) return;
        _sentPoints = points;
        RoomPropsManager.Instance?.SaveCapturePoints(PlayerId, points);
    }
}
