namespace Fenwaith.Game;

/// <summary>A sound that plays as long as a gun fires. Only the visual scene "Trials" uses it: guns play a sound for each shot.</summary>
public sealed class MashiheGun : Component
{
    private Speaker? _gunSound;

    public override void OnCreated() => _gunSound = Node.Get<Speaker>();

    public void StartFire() => _gunSound?.Play();
    public void StopFire() => _gunSound?.Stop();
}
