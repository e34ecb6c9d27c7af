namespace Fenwaith.Game;

/// <summary>A gun in a bunker that fires at regular intervals. Its shells can be seen and heard, but don't do any damage.</summary>
public sealed partial class BunkerController : Component
{
    public required Node Muzzle { get; init; }
    public float SecondsBetweenShots { get; set; } = 30;
    public Animator? Recoil { get; set; }
    public Sound? ShotSound { get; set; }
    public float ShellSpeed { get; set; } = 320; // in metres per second

    public override void OnStarted() => Begin(FireRepeatedly());

    private IEnumerator<Wait> FireRepeatedly()
    {
        while (true)
        {
            Fire();
            yield return Wait.ForSeconds(SecondsBetweenShots);
        }
    }

    private void Fire()
    {
        Recoil?.Play();
        GameAudioManager.Instance.PlayAudioClipAtPoint(ShotSound, Muzzle.Position);
        if (GameManager.Instance?.BunkerMuzzleFlash is { } flashTemplate)
        {
            var seconds = TemplateUtils.GetParticleDuration(flashTemplate.Sample);
            var (position, rotation) = (Muzzle.Position, Muzzle.Rotation);
            ObjectFactory.Instance.CreateTempSceneNodeUnderParent(Muzzle, seconds, flashTemplate, position, rotation);
        }
        if (PoolManager.Instance.GetPooledShell(ShellType.RedProjectile) is { } shell) shell.FireWithoutShooter(Muzzle, ShellSpeed);
        else Log.Error("BunkerController.Fire failed - instShell is null");
    }
}
