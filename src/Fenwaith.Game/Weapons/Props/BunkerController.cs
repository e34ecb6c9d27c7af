namespace Fenwaith.Game;

/// <summary>
/// A gun in a bunker that fires straight ahead at regular intervals. Its shells can be seen and heard, but don't do any damage.
/// </summary>
public sealed class BunkerController : Component
{
    public required Node jointGunBarrel { get; init; }
    public float fireDelay { get; set; } = 30;
    public Animator? gunRecoilAnim { get; set; }
    public Sound? gunShotAudioClip { get; set; }

    /// <summary>Speed of the shells, in metres per second.</summary>
    public float shellSpeed { get; set; } = 320;

    public override void OnStarted() => Begin(FireRepeatedly());

    private IEnumerator<Wait> FireRepeatedly()
    {
        while (true)
        {
            Fire();
            yield return Wait.ForSeconds(fireDelay);
        }
    }

    private void Fire()
    {
        gunRecoilAnim?.Play();
        GameAudioManager.Instance.PlayAudioClipAtPoint(gunShotAudioClip, jointGunBarrel.Position);
        if (GameManager.Instance?.BunkerMuzzleFlash is { } flashTemplate)
        {
            var seconds = TemplateUtils.GetParticleDuration(flashTemplate.Sample);
            var (position, rotation) = (jointGunBarrel.Position, jointGunBarrel.Rotation);
            ObjectFactory.Instance.CreateTempSceneNodeUnderParent(jointGunBarrel, seconds, flashTemplate, position, rotation);
        }
        if (PoolManager.Instance.GetPooledShell(ShellType.RedProjectile) is { } shell) shell.FireWithoutShooter(jointGunBarrel, shellSpeed);
        else Log.Error("BunkerController.Fire failed - instShell is null");
    }
}
