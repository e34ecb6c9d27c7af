namespace Fenwaith.Game;

/// <summary>How the bubble of a shield comes, goes and takes a hit.</summary>
public sealed class ShieldController : Component
{
    /// <summary>Seconds that it takes to fade.</summary>
    public float AnimationDelayInSec { get; set; } = 1;

    public void ActivateShield() => StillToCome.Tell(nameof(ShieldController));
    public void DeactivateShield() { }
    public void PlayHit() => StillToCome.Tell(nameof(ShieldController));
}
