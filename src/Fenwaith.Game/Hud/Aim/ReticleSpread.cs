namespace Fenwaith.Game;

/// <summary>Calculates how far a reticle is open: because the vehicle drives, because the gun turns, and after shots.</summary>
internal sealed class ReticleSpread
{
    private float _resizeSpeed = 0.5f; // how fast the reticle opens and closes, as a fraction of its range per second
    private float _burstSeconds; // length of the longest burst that the vehicle can fire, in seconds. 0 without bursts
    private float _openingFraction; // fraction of a burst after which the reticle is fully open
    private double? _burstStartTime; // when the current burst started. Null if there is none, or if it has lasted for its full length

    // How far each cause opens the reticle, from 0 to 1
    private float _turningSpread, _speedSpread, _shotSpread;

    /// <summary>Whether any weapon of the vehicle fires bursts. They open the reticle gradually.</summary>
    public bool HasBurstFire { get; set; }
    public bool IsGunTurning { get; set; }
    public float SpeedFraction { get; set; }
    public float Value { get; private set; }

    /// <summary>Adapts to the barrel that's firing now. A vehicle may have several with different settings.</summary>
    public void AdaptTo(StretchingReticleSettings settings, float burstSeconds)
    {
        _resizeSpeed = settings.StretchingSpeed;
        _openingFraction = settings.TimeToMaxStretchInPercents;
        _burstSeconds = Math.Max(_burstSeconds, burstSeconds);
    }

    /// <summary>Called when the player pulls the trigger. Without this, shots of a burst don't open the reticle.</summary>
    public void StartBurst(double time) => _burstStartTime = time;
    public void StopBurst() => _burstStartTime = null;

    public void OpenFully() => _turningSpread = 1;

    /// <summary>Opens the reticle after a shot: fully after a single shot, and gradually during a burst.</summary>
    /// <param name="closedFraction">Size of the closed reticle, as a fraction of the open one.</param>
    public void OpenAfterShot(float closedFraction, double time)
    {
        var opensGradually = HasBurstFire && _openingFraction != 0 && _burstSeconds != 0;
        if (!opensGradually)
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
        var openingSeconds = _burstSeconds * _openingFraction;
        _shotSpread = Math.Clamp(closedFraction + (1 - closedFraction) * elapsed / openingSeconds, 0, 1);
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
