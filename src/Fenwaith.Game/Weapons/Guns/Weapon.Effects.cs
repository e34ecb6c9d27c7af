namespace Fenwaith.Game;

// Effects and sounds of a shot.
public partial class Weapon
{
    /// <summary>Shortest reload time at which a weapon has a reload sound, in seconds. Faster weapons would click all the time.</summary>
    private const float MinAudibleReloadSeconds = 1;

    private float rotateTime;
    private double last_efect_time, _lastSoundTime;
    private Routine? _reloadSoundRoutine;

    public Speaker? GunshotSound { get; set; }

    /// <summary>Sound that plays in the garage when the weapon has reloaded. In battles, a sound at the camera replaces it.</summary>
    public Speaker? GunReloading { get; set; }

    /// <summary>The reticle on the screen, if this is the player's own weapon.</summary>
    protected GunSightIndicator? Reticle =>
        tankController is { isMine: true } ? GameGuiManager.Instance?.gameHudController.gunSightIndicator : null;

    /// <summary>
    /// The reticle to animate during a burst. Null for rocket launchers, because they must not interrupt the animation of other weapons.
    /// </summary>
    private GunSightIndicator? BurstReticle => weaponType == WeaponType.rocket ? null : Reticle;

    /// <summary>Whether the barrels rotate while the weapon fires.</summary>
    public bool isRotating { get; set; }

    /// <summary>Seconds that rotating barrels take to stop after the last shot.</summary>
    public float rotationStopDelay { get; set; } = 1;

    /// <summary>
    /// Whether each shot plays its own sound. If not, the sound of a burst weapon plays continuously while the weapon fires.
    /// </summary>
    public bool AudioPerShot { get; set; } = true;

    /// <summary>
    /// Whether the sound of rotating barrels plays continuously while they fire. If false, each shot restarts the sound, and it plays to
    /// the end.
    /// </summary>
    public bool RotateWithLoopAudio { get; set; } = true;

    /// <summary>Seconds after which the muzzle flash restarts while the trigger is held. If 0, only shots start it.</summary>
    public float EffectDelay { get; set; }

    private bool HasContinuousSound => IsBurstFire && !AudioPerShot && (!isRotating || RotateWithLoopAudio);

    /// <summary>Passes this weapon's settings to the reticle.</summary>
    private void ApplyReticleSettings()
    {
        var settings = stretchingReticleSettings;
        BurstReticle?.SetGunSightDimesions(barrel.barrelIndex,
            settings.maxDimension, settings.maxDimensionSniper, settings.StretchingSpeed,
            settings.minDimension, settings.minDimensionSniper,
            settings.minDimensionOnRobot, settings.maxDimensionOnRobot, settings.SniperModeMultiplier,
            BurstFireDuration, settings.TimeToMaxStretchInPercents, IsBurstFire);
    }

    protected virtual void OpenReticle(GameGuiManager gui) => gui.SetFireAspect();

    /// <summary>Plays the effects and the sound of a shot from one barrel. Does nothing if the vehicle is hidden.</summary>
    protected void PlayShotEffects(Barrel firingBarrel)
    {
        if (Reticle != null && GameGuiManager.Instance is { } gui) OpenReticle(gui);
        if (!Node.IsLive) return;
        StartFiringEffect(firingBarrel);
        PlayRecoil(firingBarrel);
        // After a lag spike several shots arrive at once. Their sounds together would be one loud bang.
        if (GunshotSound is not { } sound || _lastSoundTime == Clock.Now) return;
        _lastSoundTime = Clock.Now;
        if (AudioPerShot || !IsBurstFire) sound.PlayOnce(sound.Sound);
        else if (!sound.IsPlaying || !HasContinuousSound) sound.Play();
    }

    private void StartFiringEffect(Barrel firingBarrel)
    {
        last_efect_time = Clock.Now;
        var isSniper = tankController is { isMine: true } && GameManager.IsReady && GameManager.Instance!.IsActiveSniper;
        var hasSniperEffect = firingBarrel.SniperEffectProperties.Count > 0;
        foreach (var effect in isSniper && hasSniperEffect ? firingBarrel.SniperEffectProperties : firingBarrel.EffectProperties)
        {
            if (tankController?.CanUseEffect(effect) == false) continue;
            effect.IsOn = false;
            if (!isSniper) effect.LocalScale = new(PlayerCamera.GetShotEffectScale(effect.Position));
            effect.IsOn = true;
        }
    }

    /// <summary>Stops the continuous sound of a burst weapon. The sounds of single shots end by themselves.</summary>
    protected virtual void StopFiringEffect()
    {
        if (HasContinuousSound) GunshotSound?.Stop();
    }

    private void PlayRecoil(Barrel firingBarrel)
    {
        if (firingBarrel.gunRecoilAnim is not { } recoil) return;
        if (!isRotating) recoil.Play();
        else
        {
            recoil.Loops = true;
            recoil.Speed = 1;
            rotateTime = rotationStopDelay;
            if (!recoil.IsPlaying) recoil.Play();
        }
    }

    /// <summary>Slows rotating barrels down after the last shot.</summary>
    private void SlowDownBarrels()
    {
        if (rotateTime <= 0 || barrel.gunRecoilAnim is not { } recoil) return;
        if (Clock.Now < lastShotTime + timeBeetwenShot) return;
        rotateTime -= Clock.Delta;
        if (rotateTime > 0) recoil.Speed = rotateTime / rotationStopDelay;
        else recoil.Stop();
    }

    private void PlayAudioGunLoadedWhenReloaded()
    {
        var isAudible = tankController is { isMine: true } || GunReloading != null;
        if (!isAudible || shellReloadTime < MinAudibleReloadSeconds) return;
        _reloadSoundRoutine?.Stop();
        _reloadSoundRoutine = RunAfter(shellReloadTime, PlayAudioGunLoaded);
    }

    private void PlayAudioGunLoaded()
    {
        if (GunReloading is { } reloadSound) reloadSound.Play();
        else if (CanShoot) GameAudioManager.Instance.PlayAudioGunLoaded();
    }
}
