namespace Fenwaith.Game;

/// <summary>The sounds of a weapon: its shots, and the sound with which the player hears that it has reloaded.</summary>
public sealed class WeaponSounds(Weapon weapon)
{
    /// <summary>Shortest reload time at which a weapon has a reload sound, in seconds. Faster weapons would click all the time.</summary>
    private const float MinAudibleReloadSeconds = 1;

    private double _lastShotTime;
    private Routine? _reloadRoutine;

    /// <summary>Whether the weapon has one sound that plays continuously while it fires.</summary>
    public bool IsContinuous =>
        weapon is { IsBurstFire: true, AudioPerShot: false } && (!weapon.isRotating || weapon.RotateWithLoopAudio);

    public void PlayShot()
    {
        // After a lag spike several shots arrive at once. Their sounds together would be one loud bang.
        if (weapon.GunshotSound is not { } sound || _lastShotTime == Clock.Now) return;
        _lastShotTime = Clock.Now;
        if (weapon.AudioPerShot || !weapon.IsBurstFire) sound.PlayOnce(sound.Sound);
        else if (!sound.IsPlaying || !IsContinuous) sound.Play();
    }

    /// <summary>Stops the continuous sound of a burst weapon. The sounds of single shots end by themselves.</summary>
    public void Stop()
    {
        if (IsContinuous) weapon.GunshotSound?.Stop();
    }

    /// <summary>Lets the player hear when the weapon has reloaded.</summary>
    public void PlayReloadLater()
    {
        var isAudible = weapon.tankController is { isMine: true } || weapon.GunReloading != null;
        if (!isAudible || weapon.shellReloadTime < MinAudibleReloadSeconds) return;
        _reloadRoutine?.Stop();
        _reloadRoutine = weapon.RunAfter(weapon.shellReloadTime, PlayReload);
    }

    private void PlayReload()
    {
        if (weapon.GunReloading is { } reloadSound) reloadSound.Play();
        else if (weapon.CanShoot) GameAudioManager.Instance.PlayAudioGunLoaded();
    }
}
