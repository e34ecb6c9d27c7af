namespace Fenwaith.Game;

// What is seen and heard of a shot.
public partial class Weapon
{
    /// <summary>Seconds. Quicker weapons load without a sound, or it would click all the time.</summary>
    private const float LeastHeardLoading = 1;

    private float rotateTime;
    private double last_efect_time, _heardAt;
    private Routine? _loaded;

    public Speaker? GunshotSound { get; set; }

    /// <summary>Says on a bench that it is loaded. In battle the player hears that at his ear.</summary>
    public Speaker? GunReloading { get; set; }

    /// <summary>Of the player's own weapon.</summary>
    protected GunSightIndicator? Reticle =>
        tankController is { isMine: true } ? GameGuiManager.Instance?.gameHudController.gunSightIndicator : null;

    /// <summary>The same for what a burst does to it. Rockets that leave meanwhile change nothing of that.</summary>
    private GunSightIndicator? GunReticle => weaponType == WeaponType.rocket ? null : Reticle;

    /// <summary>The barrels turn while it fires, and run out for so many seconds afterwards.</summary>
    public bool isRotating { get; set; }
    public float rotationStopDelay { get; set; } = 1;

    /// <summary>Off: the sound runs as long as a burst weapon fires.</summary>
    public bool AudioPerShot { get; set; } = true;

    /// <summary>The same for rotating barrels; off, it begins anew with each shot and rings out.</summary>
    public bool RotateWithLoopAudio { get; set; } = true;

    /// <summary>Seconds after which the flash begins anew while the trigger is held; 0 leaves it to the shots.</summary>
    public float EffectDelay { get; set; }

    private bool HasRunningSound => IsBurstFire && !AudioPerShot && (!isRotating || RotateWithLoopAudio);

    /// <summary>The reticle opens and closes as this weapon's settings say.</summary>
    private void LeadReticle()
    {
        var sizes = stretchingReticleSettings;
        GunReticle?.SetGunSightDimesions(barrel.barrelIndex,
            sizes.maxDimension, sizes.maxDimensionSniper, sizes.StretchingSpeed,
            sizes.minDimension, sizes.minDimensionSniper,
            sizes.minDimensionOnRobot, sizes.maxDimensionOnRobot, sizes.SniperModeMultiplier,
            BurstFireDuration, sizes.TimeToMaxStretchInPercents, IsBurstFire);
    }

    protected virtual void OpenReticle(GameGuiManager screen) => screen.SetFireAspect();

    /// <summary>Flash, kick and sound of one barrel; nothing for a vehicle that nobody sees.</summary>
    protected void ShowShot(Barrel from)
    {
        if (Reticle != null && GameGuiManager.Instance is { } screen) OpenReticle(screen);
        if (!Node.IsLive) return;
        StartFiringEffect(from);
        Kick(from);
        // A line that has stuttered brings several shots at once: together they would be one loud bang.
        if (GunshotSound is not { } sound || _heardAt == Clock.Now) return;
        _heardAt = Clock.Now;
        if (AudioPerShot || !IsBurstFire) sound.PlayOnce(sound.Sound);
        else if (!sound.IsPlaying || !HasRunningSound) sound.Play();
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
            if (!isSniper) effect.LocalScale = new(PlayerCamera.SizeOfShot(effect.Position));
            effect.IsOn = true;
        }
    }

    /// <summary>Ends what goes on while a burst weapon fires; single shots fade by themselves.</summary>
    protected virtual void StopFiringEffect()
    {
        if (HasRunningSound) GunshotSound?.Stop();
    }

    private void Kick(Barrel from)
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

    /// <summary>Rotating barrels slow down after the last shot.</summary>
    private void RunOut()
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
        if (!isHeard || shellReloadTime < LeastHeardLoading) return;
        _loaded?.Stop();
        _loaded = After(shellReloadTime, PlayAudioGunLoaded);
    }

    private void PlayAudioGunLoaded()
    {
        if (GunReloading is { } own) own.Play();
        else if (CanShoot) GameAudioManager.Instance.PlayAudioGunLoaded();
    }
}
