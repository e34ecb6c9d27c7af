namespace Fenwaith.Game;

/// <summary>
/// One vehicle's progress in capturing a base. The client that drives the vehicle counts the progress and reports it to the room. The other
/// clients limit the reported value to what they have counted themselves, so that nobody can capture a base by concealing hits.
/// </summary>
/// <param name="capturedPercent">How much of the base the vehicle had already captured when this client first saw it there, in per
/// cent.</param>
internal sealed class CapturedPointController(VehicleController vehicle, int capturedPercent)
{
    private const float PointCoef = 100, STEP_BY_HIT = 0.1f;

    /// <summary>
    /// How much more progress a remote vehicle may report than this client has counted, as a fraction of the base. The vehicle's driver
    /// sees it enter the base earlier than this client does.
    /// </summary>
    private const float ReportedProgressTolerance = 0.05f;

    /// <summary>
    /// Seconds during which all hits on a remote vehicle count as one. Hits that reach this client one after the other may have reached the
    /// vehicle's driver together, and count as one there. After this time, the driver's report includes the hits.
    /// </summary>
    private const double HitMergeSeconds = 1.4;

    private int _lastHP = vehicle.CurrentHP, _reportedPercent = capturedPercent;
    private double _hitReportDueTime;
    private bool _isLocal = vehicle.IsLocal;

    /// <summary>The progress that this client has counted, from 0 to 1. For a remote vehicle, it limits the reported progress.</summary>
    private float _countedProgress = capturedPercent / PointCoef;

    public int PlayerId { get; } = vehicle.PlayerId;

    /// <summary>The fraction of the base that the vehicle has captured, from 0 to 1.</summary>
    public float MyCapProgress
    {
        get
        {
            if (_isLocal) return _countedProgress;
            var maxProgress = Clock.Now < _hitReportDueTime ? _countedProgress : _countedProgress + ReportedProgressTolerance;
            return Math.Min(maxProgress, RoomPropsManager.GetCapturePoints(PlayerId) / PointCoef);
        }
    }

    /// <summary>Adds the progress since the last call. All hits that the vehicle has taken since then count as one.</summary>
    /// <param name="progress">Fraction of the base that a vehicle captures between two calls.</param>
    public void CountProgress(VehicleController currentVehicle, float progress)
    {
        // a bot that this client has just taken over keeps its reported progress
        if (currentVehicle.IsLocal) _countedProgress = MyCapProgress;
        _isLocal = currentVehicle.IsLocal;
        if (currentVehicle.CurrentHP < _lastHP && Clock.Now >= _hitReportDueTime)
        {
            progress -= STEP_BY_HIT;
            if (!_isLocal) _hitReportDueTime = Clock.Now + HitMergeSeconds;
        }
        _lastHP = currentVehicle.CurrentHP;
        _countedProgress = Math.Clamp(_countedProgress + progress, 0, 1);
        if (_isLocal) Save();
    }

    /// <summary>Resets the progress, because the vehicle has left the base or is destroyed.</summary>
    public void Reset()
    {
        _countedProgress = 0;
        if (_isLocal) Save();
    }

    /// <summary>Reports the progress to the room, which also needs it for the results.</summary>
    private void Save()
    {
        var points = (int)(_countedProgress * PointCoef);
        if (points == _reportedPercent) return;
        _reportedPercent = points;
        RoomPropsManager.Instance?.SaveCapturePoints(PlayerId, points);
    }
}
