namespace Fenwaith.Game;

/// <summary>
/// A gun sound that plays for as long as the gun fires. All current guns have a sound for each shot instead; only the visual scene "Trials"
/// uses this one.
/// </summary>
public sealed class MashiheGun : Component
{
    private Speaker? gunSound;

    public override void Created() => gunSound = Node.Get<Speaker>();

    public void StartFire() => gunSound?.Play();
    public void StopFire() => gunSound?.Stop();
}
