namespace Fenwaith.Game;

/// <summary>Counts down while a vehicle is taking or delivering a flag.</summary>
internal sealed class FlagCountdown
{
    private double _startTime;
    private float _durationSeconds;

    /// <summary>The vehicle that is taking or delivering the flag. Null if none is doing so.</summary>
    public VehicleController? Vehicle { get => field.OrNull(); private set; }
    public float Progress =>
        Vehicle == null ? 0 : Math.Clamp((float)((Clock.Now - _startTime) / _durationSeconds), 0, 1);

    /// <summary>Whole seconds left. 0 if there is no countdown.</summary>
    public int SecondsLeft => Vehicle == null ? 0 : (int)(_durationSeconds * (1 - Progress)) + 1;

    /// <summary>Whether the countdown of a vehicle that this client drives has ended.</summary>
    public bool HasLocalVehicleFinished => Progress == 1 && Vehicle is { IsLocal: true };

    /// <summary>Starts the countdown for a vehicle, unless it is already running. Without a vehicle, the countdown stops.</summary>
    public bool SetVehicle(VehicleController? vehicle, float seconds)
    {
        if (vehicle == Vehicle) return false;
        Vehicle = vehicle;
        _startTime = Clock.Now;
        _durationSeconds = seconds;
        return vehicle != null;
    }

    public void Stop() => Vehicle = null;
}
