namespace Fenwaith.Game;

/// <summary>
/// One vehicle's progress in capturing a base. The client that drives the vehicle reports the progress to the room. Other clients count it
/// too and limit the reported value, so that nobody can cheat by concealing hits.
/// </summary>
/// <param name="capturedPercent">How much of the base the vehicle had already captured when this client first saw it there, in per
/// cent.</param>
internal sealed class CapturedPointController(VehicleController vehicle, int capturedPercent)
{
    private const float PointCoef = 100, STEP_BY_HIT = 0.1f;

    /// <summary>
    /// How far the reported progress of a remote vehicle may exceed this client's own count, as a fraction of the base. The vehicle's
    /// driver sees it enter the base a little earlier.
    /// </summary>
    private const float ReportedProgressTolerance = 0.05f;

    /// <summary>
    /// After a hit on a remote vehicle, further hits within this many seconds don't reduce its progress. They may have reached the
    /// vehicle's driver together, and count as one hit there.
    /// </summary>
    private const double HitMergeSeconds = 1.4;

    private int _lastHP = vehicle.CurrentHP, _reportedPercent = capturedPercent;
    private double _hitReportDueTime;
    private bool _isLocal = vehicle.IsLocal;

    /// <summary>The progress that this client has counted, from 0 to 1. For a remote vehicle, it limits the reported progress.</summary>
    private float _countedProgress = capturedPercent / PointCoef;

    public int PlayerId { get; } = vehicle.PlayerId;

    /// <summary>The fraction of the base that the vehicle has captured, from 0 to 1.</summary>
    public float MyCapProgress => _isLocal ? _countedProgress : Math.Min(ReportedProgress, MaxReportedProgress);

    /// <summary>The progress that the vehicle's driver has reported to the room.</summary>
    private float ReportedProgress => GameNetwork.GetVehicleProperties(PlayerId).CapturePoints / PointCoef;

    /// <summary>The tolerance doesn't apply just after a hit, when the driver may not have reported the loss yet.</summary>
    private float MaxReportedProgress =>
        Clock.Now < _hitReportDueTime ? _countedProgress : _countedProgress + ReportedProgressTolerance;

    /// <summary>
    /// Adds the progress made since the last call, and subtracts a penalty if the vehicle was hit. Several hits count as one.
    /// </summary>
    /// <param name="progress">Fraction of the base that a vehicle captures between two calls.</param>
    public void CountProgress(VehicleController currentVehicle, float progress)
    {
        if (currentVehicle.IsLocal != _isLocal) ChangeDriver(isLocal: currentVehicle.IsLocal);
        if (currentVehicle.CurrentHP < _lastHP && Clock.Now >= _hitReportDueTime)
        {
            progress -= STEP_BY_HIT;
            if (!_isLocal) _hitReportDueTime = Clock.Now + HitMergeSeconds;
        }
        _lastHP = currentVehicle.CurrentHP;
        _countedProgress = Math.Clamp(_countedProgress + progress, 0, 1);
        if (_isLocal) Save();
    }

    /// <summary>Called when this client has taken over a bot, which keeps its reported progress, or has given it away.</summary>
    private void ChangeDriver(bool isLocal)
    {
        if (isLocal) _countedProgress = MyCapProgress;
        _isLocal = isLocal;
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
        GameNetwork.GetVehicleProperties(PlayerId).SaveCapturePoints(points);
    }
}
