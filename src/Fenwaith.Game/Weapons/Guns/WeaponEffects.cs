namespace Fenwaith.Game;

/// <summary>The muzzle flash, the recoil and the sounds of a weapon.</summary>
public sealed class WeaponEffects(Weapon weapon)
{
    /// <summary>Shortest reload time at which a weapon has a reload sound, in seconds. Faster weapons would click all the time.</summary>
    private const float MinAudibleReloadSeconds = 1;

    /// <summary>Seconds until the rotating barrels stand still.</summary>
    private float _rotationSecondsLeft;
    private double _lastFlashTime, _lastSoundTime;
    private Routine? _reloadSoundRoutine;

    /// <summary>Whether the weapon has one sound that plays continuously while it fires.</summary>
    public bool HasContinuousSound =>
        weapon is { IsBurstFire: true, AudioPerShot: false } && (!weapon.isRotating || weapon.RotateWithLoopAudio);

    /// <summary>Plays the effects and the sound of a shot from one barrel.</summary>
    public void PlayShot(Barrel firingBarrel)
    {
        PlayMuzzleFlash(firingBarrel);
        PlayRecoil(firingBarrel);
        PlayShotSound();
    }

    /// <summary>Restarts the muzzle flash of weapons that flash at regular intervals while the trigger is held.</summary>
    public void RepeatMuzzleFlash()
    {
        if (weapon.EffectDelay > 0 && Clock.Now >= _lastFlashTime + weapon.EffectDelay) PlayMuzzleFlash(weapon.barrel);
    }

    /// <summary>Stops the continuous sound of a burst weapon. The sounds of single shots end by themselves.</summary>
    public void StopSound()
    {
        if (HasContinuousSound) weapon.GunshotSound?.Stop();
    }

    /// <summary>Slows rotating barrels down after the last shot.</summary>
    /// <param name="nextShotTime">Time at which the next shot is due if the weapon continues to fire.</param>
    public void SlowDownBarrels(double nextShotTime)
    {
        if (_rotationSecondsLeft <= 0 || weapon.barrel.gunRecoilAnim is not { } recoil) return;
        if (Clock.Now < nextShotTime) return;
        _rotationSecondsLeft -= Clock.Delta;
        if (_rotationSecondsLeft > 0) recoil.Speed = _rotationSecondsLeft / weapon.rotationStopDelay;
        else recoil.Stop();
    }

    /// <summary>Lets the player hear when the weapon has reloaded.</summary>
    public void PlayReloadSoundLater()
    {
        var isAudible = weapon.tankController is { isMine: true } || weapon.GunReloading != null;
        if (!isAudible || weapon.shellReloadTime < MinAudibleReloadSeconds) return;
        _reloadSoundRoutine?.Stop();
        _reloadSoundRoutine = weapon.RunAfter(weapon.shellReloadTime, PlayReloadSound);
    }

    private void PlayReloadSound()
    {
        if (weapon.GunReloading is { } reloadSound) reloadSound.Play();
        else if (weapon.CanShoot) GameAudioManager.Instance.PlayAudioGunLoaded();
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
        if (!weapon.isRotating)
        {
            recoil.Play();
            return;
        }
        recoil.Loops = true;
        recoil.Speed = 1;
        _rotationSecondsLeft = weapon.rotationStopDelay;
        if (!recoil.IsPlaying) recoil.Play();
    }

    private void PlayShotSound()
    {
        // After a lag spike several shots arrive at once. Their sounds together would be one loud bang.
        if (weapon.GunshotSound is not { } sound || _lastSoundTime == Clock.Now) return;
        _lastSoundTime = Clock.Now;
        if (weapon.AudioPerShot || !weapon.IsBurstFire) sound.PlayOnce(sound.Sound);
        else if (!sound.IsPlaying || !HasContinuousSound) sound.Play();
    }
}
