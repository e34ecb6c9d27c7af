namespace Fenwaith.Game;

/// <summary>Calculates how wide a reticle is. Driving, turning the gun and shots widen it.</summary>
internal sealed class ReticleSpread
{
    private float _resizeSpeed = 0.5f; // how fast the reticle changes, as a fraction of its range per second
    private float _burstSeconds; // length of the longest burst that the vehicle can fire. 0 without bursts
    private float _wideningFraction; // fraction of a burst after which the reticle is as wide as possible
    private double? _burstStartTime; // null if there is no burst, or if it has lasted for its full length

    // How much each cause widens the reticle, from 0 to 1
    private float _turningSpread, _speedSpread, _shotSpread;

    /// <summary>Whether any weapon of the vehicle fires bursts. They widen the reticle gradually.</summary>
    public bool HasBurstFire { get; set; }
    public bool IsGunTurning { get; set; }

    /// <summary>The vehicle's speed, as a fraction of its highest speed.</summary>
    public float SpeedFraction { get; set; }

    /// <summary>How wide the reticle is, from 0 to 1.</summary>
    public float Value { get; private set; }

    /// <summary>Adapts to the barrel that's firing now. Only the length of bursts is the longest of all barrels.</summary>
    public void AdaptTo(StretchingReticleSettings settings, float burstSeconds)
    {
        _resizeSpeed = settings.StretchingSpeed;
        _wideningFraction = settings.TimeToMaxStretchInPercents; // a fraction, in spite of its name
        _burstSeconds = Math.Max(_burstSeconds, burstSeconds);
    }

    /// <summary>Called when the player pulls the trigger. A burst widens the reticle by the time since then.</summary>
    public void StartBurst(double time) => _burstStartTime = time;
    public void StopBurst() => _burstStartTime = null;

    /// <summary>Widens the reticle as if the gun had been turning for a while.</summary>
    public void WidenFully() => _turningSpread = 1;

    /// <summary>Widens the reticle after a shot: completely after a single shot, and gradually during a burst.</summary>
    public void WidenAfterShot(float narrowestFraction, double time)
    {
        var widensGradually = HasBurstFire && _wideningFraction != 0 && _burstSeconds != 0;
        if (!widensGradually)
        {
            _shotSpread = 1;
            return;
        }

        if (_burstStartTime is not { } startTime) return;
        var elapsed = (float)(time - startTime);
        if (elapsed >= _burstSeconds)
        {
            StopBurst();
            return;
        }

        var wideningSeconds = _burstSeconds * _wideningFraction;
        _shotSpread = Math.Clamp(narrowestFraction + (1 - narrowestFraction) * elapsed / wideningSeconds, 0, 1);
    }

    public void Update(float seconds)
    {
        var maxChange = seconds * _resizeSpeed;
        _turningSpread = Math.Clamp(_turningSpread + (IsGunTurning ? maxChange : -maxChange), 0, 1);
        _speedSpread += Math.Clamp(SpeedFraction - _speedSpread, -maxChange, maxChange);
        _shotSpread = Math.Clamp(_shotSpread - maxChange, 0, 1);
        Value = Math.Clamp(_turningSpread + _speedSpread + _shotSpread, 0, 1);
    }
}
