namespace Fenwaith.Game;

/// <summary>
/// One vehicle's progress in capturing a base. The client that drives the vehicle reports the progress to the room. Other clients count it
/// too and limit the reported value, so that nobody can cheat by concealing hits.
/// </summary>
/// <param name="roomVehicle">The vehicle's properties in the room, which contain the reported progress in per cent.</param>
/// <param name="initialPercent">Progress that the vehicle has already made, before this client could see it.</param>
internal sealed partial class CapturedPointController(
    VehicleController vehicle, VehicleProperties roomVehicle, int initialPercent)
{
    /// <summary>Progress that a hit costs, as a fraction of the base.</summary>
    private const float HitPenalty = 0.1f;

    /// <summary>Fraction of the base by which reported progress may exceed this client's count, because of the delay.</summary>
    private const float ReportedProgressTolerance = 0.05f;

    /// <summary>Further hits within this many seconds cost nothing, because they may have reached the driver as one hit.</summary>
    private const double HitMergeSeconds = 1.4;

    /// <summary>The progress that this client has counted, from 0 to 1. For a remote vehicle, it limits the reported progress.</summary>
    private float _countedProgress = initialPercent / 100f;
    private int _lastHitPoints = vehicle.Health.Current;

    /// <summary>Only used on the driver's client.</summary>
    private int _reportedPercent = initialPercent;

    /// <summary>Only used on other clients: when hits cost progress again. Until then, the driver may not have reported the loss.</summary>
    private double _nextPenaltyTime;

    public VehicleController Vehicle => vehicle;

    /// <summary>Whether this client reports the progress, because it drove the vehicle when the progress was last counted.</summary>
    public bool IsReportedHere { get; private set; } = vehicle.IsLocal;

    /// <summary>The fraction of the base that the vehicle has captured, from 0 to 1.</summary>
    public float Progress =>
        IsReportedHere ? _countedProgress : Math.Min(roomVehicle.CapturedPercent / 100f, MaxReportedProgress);

    /// <summary>The limit for the reported progress. Just after a hit, there is no tolerance.</summary>
    private float MaxReportedProgress =>
        Clock.Now < _nextPenaltyTime ? _countedProgress : _countedProgress + ReportedProgressTolerance;

    /// <summary>Adds the progress made since the last call. Any number of hits in that time costs one penalty.</summary>
    /// <param name="gain">Fraction of the base that a vehicle captures between two calls if it isn't hit.</param>
    public void Advance(float gain)
    {
        if (vehicle.IsLocal != IsReportedHere) ChangeDriver();

        var wasHit = vehicle.Health.Current < _lastHitPoints;
        _lastHitPoints = vehicle.Health.Current;
        var costsProgress = wasHit && Clock.Now >= _nextPenaltyTime;
        if (costsProgress && !IsReportedHere) _nextPenaltyTime = Clock.Now + HitMergeSeconds;

        var change = costsProgress ? gain - HitPenalty : gain;
        _countedProgress = Math.Clamp(_countedProgress + change, 0, 1);
        if (IsReportedHere) Report();
    }

    /// <summary>Called when this client has taken over a bot, which keeps its reported progress, or has given it away.</summary>
    private void ChangeDriver()
    {
        if (vehicle.IsLocal) _countedProgress = Progress;
        IsReportedHere = vehicle.IsLocal;
    }

    /// <summary>Resets the progress, because the vehicle has left the base or is destroyed.</summary>
    public void Reset()
    {
        _countedProgress = 0;
        if (IsReportedHere) Report();
    }

    private void Report()
    {
        var percent = (int)(_countedProgress * 100);
        if (percent == _reportedPercent) return;
        _reportedPercent = percent;
        roomVehicle.SaveCapturedPercent(percent);
    }
}
