namespace Fenwaith.Game;

/// <summary>The sounds of a weapon: its shots, and the sound with which the player hears that it has reloaded.</summary>
public sealed class WeaponSounds(Weapon weapon)
{
    /// <summary>Shortest reload time at which a weapon has a reload sound, in seconds. Faster weapons would click all the time.</summary>
    private const float MinAudibleReloadSeconds = 1;

    private double _lastShotTime;
    private Routine? _reloadRoutine;

    public Speaker? ShotSpeaker { get; set; }

    /// <summary>Plays in the garage when the weapon has reloaded. In battles, a sound at the camera replaces it.</summary>
    public Speaker? ReloadSpeaker { get; set; }

    /// <summary>
    /// Whether each shot plays its own sound. If not, the sound of a burst weapon plays continuously while the weapon fires.
    /// </summary>
    public bool IsPerShot { get; set; } = true;

    /// <summary>
    /// Whether the sound of rotating barrels plays continuously while they fire. If false, each shot restarts the sound, and it plays to
    /// the end.
    /// </summary>
    public bool LoopsWhileRotating { get; set; } = true;

    /// <summary>Whether the weapon has one sound that plays continuously while it fires.</summary>
    public bool IsContinuous =>
        weapon.Burst.IsContinuous && !IsPerShot && (!weapon.Effects.HasRotatingBarrels || LoopsWhileRotating);

    public void PlayShot()
    {
        // After a lag spike several shots arrive at once. Their sounds together would be one loud bang.
        if (ShotSpeaker is not { } speaker || _lastShotTime == Clock.Now) return;
        _lastShotTime = Clock.Now;
        if (IsPerShot || !weapon.Burst.IsContinuous) speaker.PlayOnce(speaker.Sound);
        else if (!speaker.IsPlaying || !IsContinuous) speaker.Play();
    }

    /// <summary>Stops the continuous sound of a burst weapon. The sounds of single shots end by themselves.</summary>
    public void Stop()
    {
        if (IsContinuous) ShotSpeaker?.Stop();
    }

    /// <summary>Lets the player hear when the weapon has reloaded.</summary>
    public void PlayReloadLater()
    {
        var isAudible = weapon.tankController is { isMine: true } || ReloadSpeaker != null;
        if (!isAudible || weapon.Reload.ReloadSeconds < MinAudibleReloadSeconds) return;
        _reloadRoutine?.Stop();
        _reloadRoutine = weapon.RunAfter(weapon.Reload.ReloadSeconds, PlayReload);
    }

    private void PlayReload()
    {
        if (ReloadSpeaker is { } speaker) speaker.Play();
        else if (weapon.CanShoot) GameAudioManager.Instance.PlayAudioGunLoaded();
    }
}
