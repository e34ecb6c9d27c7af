namespace Fenwaith.Game;

/// <summary>The muzzle flash and the recoil of a weapon, and the rotation of its barrels.</summary>
public sealed class WeaponEffects(Weapon weapon)
{
    /// <summary>Seconds for which rotating barrels still turn after the last shot. 0 while they stand still.</summary>
    private float _rotationSecondsLeft;
    private double _lastFlashTime;

    public bool HasRotatingBarrels { get; set; }

    /// <summary>Seconds that rotating barrels take to stop after the last shot.</summary>
    public float RotationStopSeconds { get; set; } = 1;

    /// <summary>Seconds after which the muzzle flash restarts while the trigger is held. If 0, only shots start it.</summary>
    public float FlashIntervalSeconds { get; set; }

    public void PlayShot(Barrel barrel)
    {
        PlayMuzzleFlash(barrel);
        if (barrel.ShotAnimation is not { } animation) return;
        if (HasRotatingBarrels) StartBarrelRotation(animation);
        else animation.Play();
    }

    /// <summary>Restarts the muzzle flash of weapons that flash at regular intervals while the trigger is held.</summary>
    public void RepeatMuzzleFlash()
    {
        var isDue = FlashIntervalSeconds > 0 && Clock.Now >= _lastFlashTime + FlashIntervalSeconds;
        if (isDue) PlayMuzzleFlash(weapon.FirstBarrel);
    }

    private void PlayMuzzleFlash(Barrel barrel)
    {
        _lastFlashTime = Clock.Now;
        var vehicle = weapon.Vehicle;
        var isSniper = vehicle is { IsMine: true, Battle.View.IsSniperActive: true };
        var flashes = isSniper && barrel.SniperFlashes.Count > 0 ? barrel.SniperFlashes : barrel.Flashes;
        foreach (var flash in flashes)
        {
            var canUseEffect = vehicle == null || vehicle.CanUseEffect(flash);
            if (!canUseEffect) continue;
            flash.IsOn = false; // restarts the flash
            if (!isSniper) flash.LocalScale = new(EffectScale.GetForShot(flash.Position));
            flash.IsOn = true;
        }
    }

    private void StartBarrelRotation(Animator rotation)
    {
        _rotationSecondsLeft = RotationStopSeconds;
        rotation.Loops = true;
        rotation.Speed = 1;
        if (!rotation.IsPlaying) rotation.Play();
    }

    /// <summary>Slows rotating barrels down after the last shot. Called in each frame.</summary>
    /// <param name="nextShotTime">Time at which the next shot is due if the weapon continues to fire.</param>
    public void UpdateBarrelRotation(double nextShotTime)
    {
        var isSlowingDown = _rotationSecondsLeft > 0 && Clock.Now >= nextShotTime;
        if (!isSlowingDown || weapon.FirstBarrel.ShotAnimation is not { } rotation) return;
        _rotationSecondsLeft -= Clock.Delta;
        if (_rotationSecondsLeft > 0) rotation.Speed = _rotationSecondsLeft / RotationStopSeconds;
        else rotation.Stop();
    }
}
