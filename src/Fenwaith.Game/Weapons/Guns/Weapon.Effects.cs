namespace Fenwaith.Game;

// Settings for the effects and sounds of a shot, and the reticle on the screen.
public partial class Weapon
{
    public Speaker? GunshotSound { get; set; }

    /// <summary>Sound that plays in the garage when the weapon has reloaded. In battles, a sound at the camera replaces it.</summary>
    public Speaker? GunReloading { get; set; }

    /// <summary>The reticle on the screen, if this is the player's own weapon.</summary>
    internal GunSightIndicator? Reticle =>
        tankController is { isMine: true } ? GameGuiManager.Instance?.GunSights.Reticle : null;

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

    /// <summary>Passes this weapon's settings to the reticle.</summary>
    private void ApplyReticleSettings() =>
        BurstReticle?.AdaptTo(barrel.barrelIndex, stretchingReticleSettings, BurstFireDuration, IsBurstFire);

    protected virtual void OpenReticle(GunSightIndicator reticle) => reticle.OpenAfterShot();

    /// <summary>Plays the effects and the sound of a shot from one barrel. Does nothing if the vehicle is hidden.</summary>
    protected void PlayShotEffects(Barrel firingBarrel)
    {
        if (Reticle is { } reticle) OpenReticle(reticle);
        if (Node.IsLive) _effects.PlayShot(firingBarrel);
    }

    /// <summary>Called when the trigger is released.</summary>
    protected virtual void StopFiringEffect() => _effects.StopSound();
}
