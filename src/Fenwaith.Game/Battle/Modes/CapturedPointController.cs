namespace Fenwaith.Game;

/// <summary>
/// One vehicle's progress in capturing a base. The client that drives the vehicle counts the progress and reports it to the room. The other
/// clients limit the reported value to what they have counted themselves, so that nobody can capture a base by concealing hits.
/// </summary>
/// <param name="taken">Percentage of the base that the vehicle had captured before this client saw it there.</param>
internal sealed class CapturedPointController(VehicleController vehicle, int taken)
{
    private const float PointCoef = 100, STEP_BY_HIT = 0.1f;

    /// <summary>
    /// Fraction of the base by which a remote vehicle may report more progress than this client has counted. Its driver sees it enter the
    /// base earlier.
    /// </summary>
    private const float ReportTolerance = 0.05f;

    /// <summary>
    /// Seconds during which all hits on a remote vehicle count as one, because hits that reach this client separately may have reached the
    /// vehicle's driver together. After this time, the driver's report includes the hits.
    /// </summary>
    private const double HitReportSeconds = 1.4;

    private int _lastHP = vehicle.CurrentHP, _sentPoints = taken;
    private double _hitReportDueAt;
    private bool _isLocal = vehicle.IsLocal;

    /// <summary>The progress that this client has counted, from 0 to 1. For a remote vehicle, it limits the reported progress.</summary>
    private float _countedShare = taken / PointCoef;

    public int PlayerId { get; } = vehicle.PlayerId;

    /// <summary>The fraction of the base that the vehicle has captured, from 0 to 1.</summary>
    public float MyCapProgress
    {
        get
        {
            if (_isLocal) return _countedShare;
            var most = Clock.Now < _hitReportDueAt ? _countedShare : _countedShare + ReportTolerance;
            return Math.Min(most, RoomPropsManager.GetCapturePoints(PlayerId) / PointCoef);
        }
    }

    /// <summary>Adds the progress since the last call. All hits that the vehicle has taken since then count as one.</summary>
    /// <param name="share">Fraction of the base that a vehicle captures between two calls.</param>
    public void CountProgress(VehicleController now, float share)
    {
        if (now.IsLocal) _countedShare = MyCapProgress; // this client may just have taken over a bot
        _isLocal = now.IsLocal;
        if (now.CurrentHP < _lastHP && Clock.Now >= _hitReportDueAt)
        {
            share -= STEP_BY_HIT;
            if (!_isLocal) _hitReportDueAt = Clock.Now + HitReportSeconds;
        }
        _lastHP = now.CurrentHP;
        _countedShare = Math.Clamp(_countedShare + share, 0, 1);
        if (_isLocal) Save();
    }

    /// <summary>Resets the progress, because the vehicle has left the base or is destroyed.</summary>
    public void Reset()
    {
        _countedShare = 0;
        if (_isLocal) Save();
    }

    /// <summary>Reports the progress to the room, which also needs it for the results.</summary>
    private void Save()
    {
        var points = (int)(_countedShare * PointCoef);
        if (points == _sentPoints) return;
        _sentPoints = points;
        RoomPropsManager.Instance?.SaveCapturePoints(PlayerId, points);
    }
}
