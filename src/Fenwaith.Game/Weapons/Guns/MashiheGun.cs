namespace Fenwaith.Game;

/// <summary>
/// A continuous gun sound that plays while the gun fires. All current guns play a sound for each shot instead. Only the visual scene
/// "Trials" uses this component.
/// </summary>
public sealed class MashiheGun : Component
{
    private Speaker? _gunSound;

    public override void OnCreated() => _gunSound = Node.Get<Speaker>();

    public void StartFire() => _gunSound?.Play();
    public void StopFire() => _gunSound?.Stop();
}
