namespace Fenwaith.Game;

/// <summary>The muzzle flash and the recoil of a weapon.</summary>
public sealed class WeaponEffects(Weapon weapon)
{
    /// <summary>Seconds until the rotating barrels stand still.</summary>
    private float _rotationSecondsLeft;
    private double _lastFlashTime;

    /// <summary>Whether the barrels rotate while the weapon fires.</summary>
    public bool HasRotatingBarrels { get; set; }

    /// <summary>Seconds that rotating barrels take to stop after the last shot.</summary>
    public float RotationStopSeconds { get; set; } = 1;

    /// <summary>Seconds after which the muzzle flash restarts while the trigger is held. If 0, only shots start it.</summary>
    public float FlashIntervalSeconds { get; set; }

    /// <summary>Plays the effects of a shot from one barrel.</summary>
    public void PlayShot(Barrel firingBarrel)
    {
        PlayMuzzleFlash(firingBarrel);
        PlayRecoil(firingBarrel);
    }

    /// <summary>Restarts the muzzle flash of weapons that flash at regular intervals while the trigger is held.</summary>
    public void RepeatMuzzleFlash()
    {
        if (FlashIntervalSeconds > 0 && Clock.Now >= _lastFlashTime + FlashIntervalSeconds) PlayMuzzleFlash(weapon.barrel);
    }

    /// <summary>Slows rotating barrels down after the last shot.</summary>
    /// <param name="nextShotTime">Time at which the next shot is due if the weapon continues to fire.</param>
    public void SlowDownBarrels(double nextShotTime)
    {
        if (_rotationSecondsLeft <= 0 || weapon.barrel.gunRecoilAnim is not { } recoil) return;
        if (Clock.Now < nextShotTime) return;
        _rotationSecondsLeft -= Clock.Delta;
        if (_rotationSecondsLeft > 0) recoil.Speed = _rotationSecondsLeft / RotationStopSeconds;
        else recoil.Stop();
    }

    private void PlayMuzzleFlash(Barrel firingBarrel)
    {
        _lastFlashTime = Clock.Now;
        var vehicle = weapon.tankController;
        var isSniper = vehicle is { isMine: true, gameManager.View.IsSniperActive: true };
        var hasSniperEffect = firingBarrel.SniperEffectProperties.Count > 0;
        foreach (var effect in isSniper && hasSniperEffect ? firingBarrel.SniperEffectProperties : firingBarrel.EffectProperties)
        {
            if (vehicle?.CanUseEffect(effect) == false) continue;
            effect.IsOn = false;
            if (!isSniper) effect.LocalScale = new(EffectScale.GetForShot(effect.Position));
            effect.IsOn = true;
        }
    }

    private void PlayRecoil(Barrel firingBarrel)
    {
        if (firingBarrel.gunRecoilAnim is not { } recoil) return;
        if (!HasRotatingBarrels)
        {
            recoil.Play();
            return;
        }
        recoil.Loops = true;
        recoil.Speed = 1;
        _rotationSecondsLeft = RotationStopSeconds;
        if (!recoil.IsPlaying) recoil.Play();
    }
}
