namespace Fenwaith.Game;

/// <summary>A gun in a bunker that fires straight ahead again and again. Its shells are seen and heard, but harm nobody.</summary>
public sealed class BunkerController : Component
{
    /// <summary>Its muzzle.</summary>
    public required Node jointGunBarrel { get; init; }

    /// <summary>Seconds between shots.</summary>
    public float fireDelay { get; set; } = 30;
    public Motions? gunRecoilAnim { get; set; }
    public Sound? gunShotAudioClip { get; set; }

    /// <summary>Metres a second.</summary>
    public float shellSpeed { get; set; } = 320;

    public override void Started() => Begin(FireOnAndOn());

    private IEnumerator<Wait> FireOnAndOn()
    {
        while (true)
        {
            Fire();
            yield return Wait.Seconds(fireDelay);
        }
    }

    private void Fire()
    {
        gunRecoilAnim?.Play();
        GameAudioManager.Instance.PlayAudioClipAtPoint(gunShotAudioClip, jointGunBarrel.Position);
        if (GameManager.GetGunShotEffectTemplate() is { } flash)
        {
            var seconds = TemplateUtils.GetParticleDuration(flash.Sample);
            var (place, turn) = (jointGunBarrel.Position, jointGunBarrel.Rotation);
            ObjectFactory.Instance.CreateTempSceneNodeUnderParent(jointGunBarrel, seconds, flash, place, turn);
        }
        if (PoolManager.Instance.GetPooledShell(ShellType.RedProjectile) is { } shell) shell.Setup(jointGunBarrel, shellSpeed);
        else FWDebug.LogError("BunkerController.Fire failed - instShell is null");
    }
}
