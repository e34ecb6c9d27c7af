namespace Fenwaith.Game;

/// <summary>A rocket launcher: one pull of the trigger fires a salvo from its tubes in turn.</summary>
public sealed class RocketWeapon : Weapon
{
    /// <summary>The tubes, in the order in which they fire.</summary>
    public IReadOnlyList<Barrel> shellLaunchers { get; set; } = [];

    /// <summary>Rockets in a salvo, and seconds between them.</summary>
    public int numberRocketShell { get; set; } = 1;
    public float timeBetweenRocketShell { get; set; } = 0.5f;

    public override void FireShell(bool with_new_action) => StillToCome.Tell(nameof(RocketWeapon));
}
