namespace Fenwaith.Game;

// Effects and sounds of a shot.
public partial class Weapon
{
    /// <summary>Shortest reload time at which a weapon has a reload sound, in seconds. Faster weapons would click all the time.</summary>
    private const float MinAudibleReloadSeconds = 1;

    private float rotateTime;
    private double last_efect_time, _lastSoundAt;
    private Routine? _reloadedSound;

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
        var sizes = stretchingReticleSettings;
        BurstReticle?.SetGunSightDimesions(barrel.barrelIndex,
            sizes.maxDimension, sizes.maxDimensionSniper, sizes.StretchingSpeed,
            sizes.minDimension, sizes.minDimensionSniper,
            sizes.minDimensionOnRobot, sizes.maxDimensionOnRobot, sizes.SniperModeMultiplier,
            BurstFireDuration, sizes.TimeToMaxStretchInPercents, IsBurstFire);
    }

    protected virtual void OpenReticle(GameGuiManager screen) => screen.SetFireAspect();

    /// <summary>Plays the effects and the sound of a shot from one barrel. Does nothing if the vehicle is hidden.</summary>
    protected void PlayShotEffects(Barrel from)
    {
        if (Reticle != null && GameGuiManager.Instance is { } screen) OpenReticle(screen);
        if (!Node.IsLive) return;
        StartFiringEffect(from);
        PlayRecoil(from);
        // After a lag spike several shots arrive at once. Their sounds together would be one loud bang.
        if (GunshotSound is not { } sound || _lastSoundAt == Clock.Now) return;
        _lastSoundAt = Clock.Now;
        if (AudioPerShot || !IsBurstFire) sound.PlayOnce(sound.Sound);
        else if (!sound.IsPlaying || !HasContinuousSound) sound.Play();
    }

    private void StartFiringEffect(Barrel from)
    {
        last_efect_time = Clock.Now;
        var isSniper = tankController is { isMine: true } && GameManager.IsReady && GameManager.Instance!.IsActiveSniper;
        var hasOwnForSniper = from.SniperEffectProperties.Count > 0;
        foreach (var effect in isSniper && hasOwnForSniper ? from.SniperEffectProperties : from.EffectProperties)
        {
            if (tankController?.CanUseEffect(effect) == false) continue;
            effect.IsOn = false;
            if (!isSniper) effect.LocalScale = new(PlayerCamera.ShotEffectScale(effect.Position));
            effect.IsOn = true;
        }
    }

    /// <summary>Stops the continuous sound of a burst weapon. The sounds of single shots end by themselves.</summary>
    protected virtual void StopFiringEffect()
    {
        if (HasContinuousSound) GunshotSound?.Stop();
    }

    private void PlayRecoil(Barrel from)
    {
        if (from.gunRecoilAnim is not { } motions) return;
        if (!isRotating) motions.Play();
        else
        {
            motions.Loops = true;
            motions.Speed = 1;
            rotateTime = rotationStopDelay;
            if (!motions.IsPlaying) motions.Play();
        }
    }

    /// <summary>Slows rotating barrels down after the last shot.</summary>
    private void SlowDownBarrels()
    {
        if (rotateTime <= 0 || barrel.gunRecoilAnim is not { } motions) return;
        if (Clock.Now < lastShotTime + timeBeetwenShot) return;
        rotateTime -= Clock.Delta;
        if (rotateTime > 0) motions.Speed = rotateTime / rotationStopDelay;
        else motions.Stop();
    }

    private void PlayAudioGunLoadedWhenReloaded()
    {
        var isHeard = tankController is { isMine: true } || GunReloading != null;
        if (!isHeard || shellReloadTime < MinAudibleReloadSeconds) return;
        _reloadedSound?.Stop();
        _reloadedSound = After(shellReloadTime, PlayAudioGunLoaded);
    }

    private void PlayAudioGunLoaded()
    {
        if (GunReloading is { } own) own.Play();
        else if (CanShoot) GameAudioManager.Instance.PlayAudioGunLoaded();
    }
}
