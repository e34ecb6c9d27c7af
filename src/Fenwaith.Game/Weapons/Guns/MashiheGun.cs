namespace Fenwaith.Game;

/// <summary>The sound of a gun that runs as long as it fires.</summary>
public sealed class MashiheGun : Component
{
    private Speaker? gunSound;

    public override void Created() => gunSound = Node.Get<Speaker>();

    public void StartFire() => gunSound?.Play();
    public void StopFire() => gunSound?.Stop();
}
