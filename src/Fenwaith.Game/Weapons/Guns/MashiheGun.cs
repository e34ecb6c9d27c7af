namespace Fenwaith.Game;

/// <summary>
/// The sound of a gun that hums as long as it fires. Those of today sound with each shot; the visual scene "Trials" has one that hums.
/// </summary>
public sealed class MashiheGun : Component
{
    private Speaker? gunSound;

    public override void Created() => gunSound = Node.Get<Speaker>();

    public void StartFire() => gunSound?.Play();
    public void StopFire() => gunSound?.Stop();
}
