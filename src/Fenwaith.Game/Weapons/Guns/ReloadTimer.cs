namespace Fenwaith.Game;

/// <summary>Decides when a weapon can fire its next shot.</summary>
public sealed class ReloadTimer
{
    private double _reloadStartTime = double.MinValue;

    public float ReloadSeconds { get; set; } = 3;
    public float ShotIntervalSeconds { get; set; } // seconds between two shots of the first barrel

    /// <summary>Time at which the first barrel last fired.</summary>
    public double LastShotTime { get; private set; } = double.MinValue;

    /// <summary>Time at which the first barrel can fire again, unless the weapon has to reload.</summary>
    public double NextShotTime => LastShotTime + ShotIntervalSeconds;

    public bool IsReloading => Clock.Now < _reloadStartTime + ReloadSeconds;
    public float RemainingReloadSeconds =>
        (float)Math.Clamp(_reloadStartTime + ReloadSeconds - Clock.Now, 0, ReloadSeconds);

    /// <param name="volleySeconds">Seconds between the shots of the first and the last barrel.</param>
    public double GetReadyTime(float volleySeconds) =>
        Math.Max(NextShotTime + volleySeconds, _reloadStartTime + ReloadSeconds);

    public void StartReloading(double time) => _reloadStartTime = time;

    /// <summary>Records the first barrel's shot. It counts from when it was due, or slow frames would reduce the rate of fire.</summary>
    public void RecordShot(double dueTime)
    {
        var delay = Clock.Now - dueTime;
        LastShotTime = delay >= 0 && delay < Clock.Delta ? dueTime : Clock.Now;
    }
}
