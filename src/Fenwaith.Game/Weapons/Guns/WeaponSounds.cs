namespace Fenwaith.Game;

/// <summary>The sounds of a weapon: its shots, and the sound with which the player hears that it has reloaded.</summary>
public sealed class WeaponSounds(Weapon weapon)
{
    /// <summary>Shortest reload time at which a weapon has a reload sound, in seconds. Faster weapons would click all the time.</summary>
    private const float MinAudibleReloadSeconds = 1;

    private double _lastShotTime;
    private Routine? _reloadRoutine;

    private enum ShotSoundMode
    {
        Separate, // each shot has its own sound
        Looping, // one sound loops during a burst
        Restarting, // each shot restarts the same sound
    }

    public Speaker? ShotSpeaker { get; set; }

    /// <summary>Plays in the garage when the weapon has reloaded. In battles, a sound at the camera replaces it.</summary>
    public Speaker? ReloadSpeaker { get; set; }

    public bool IsPerShot { get; set; } = true; // whether each shot of a burst weapon has its own sound

    /// <summary>If shots have no sounds of their own: whether the sound of rotating barrels loops instead of restarting.</summary>
    public bool LoopsWhileRotating { get; set; } = true;

    private ShotSoundMode Mode
    {
        get
        {
            if (IsPerShot || !weapon.Burst.IsContinuous) return ShotSoundMode.Separate;
            return LoopsWhileRotating || !weapon.Effects.HasRotatingBarrels ? ShotSoundMode.Looping : ShotSoundMode.Restarting;
        }
    }

    public void PlayShot()
    {
        // After a lag spike several shots arrive in the same frame. Their sounds together would be one loud bang.
        if (ShotSpeaker is not { } speaker || _lastShotTime == Clock.Now) return;
        _lastShotTime = Clock.Now;
        var mode = Mode;
        if (mode == ShotSoundMode.Separate) speaker.PlayOnce(speaker.Sound);
        else if (mode == ShotSoundMode.Restarting || !speaker.IsPlaying) speaker.Play();
    }

    /// <summary>Stops the looping sound of a burst. Other sounds end by themselves.</summary>
    public void Stop()
    {
        if (Mode == ShotSoundMode.Looping) ShotSpeaker?.Stop();
    }

    /// <summary>Lets the player hear when the weapon has reloaded.</summary>
    public void PlayReloadLater()
    {
        var isInGarage = ReloadSpeaker != null;
        var isAudible = isInGarage || weapon.Vehicle is { IsMine: true };
        if (!isAudible || weapon.Reload.ReloadSeconds < MinAudibleReloadSeconds) return;
        _reloadRoutine?.Stop();
        _reloadRoutine = weapon.RunAfter(weapon.Reload.ReloadSeconds, PlayReload);
    }

    private void PlayReload()
    {
        if (ReloadSpeaker is { } speaker) speaker.Play();
        else if (weapon.MayFire) GameAudioManager.Instance.PlayAudioGunLoaded();
    }
}
