namespace Fenwaith.Game;

/// <summary>A barrel of a weapon, with its effects.</summary>
public sealed class Barrel
{
    /// <summary>The muzzle flash. For each shot, these nodes are switched off and on again, which restarts them.</summary>
    public IReadOnlyList<Node> EffectProperties { get; set; } = [];

    /// <summary>The muzzle flash in the sniper view. If empty, <see cref="EffectProperties"/> is used.</summary>
    public IReadOnlyList<Node> SniperEffectProperties { get; set; } = [];

    public Node? shellLauncher { get; set; }

    /// <summary>The animation of the recoil. Rotating barrels share one animation.</summary>
    public Animator? gunRecoilAnim { get; set; }

    /// <summary>Seconds between the first barrel's shot and this one's, for a weapon without upgrades.</summary>
    public float timeDelay { get; set; }

    /// <summary>Number of this barrel on the vehicle. Other clients use it to show a shot from the right barrel.</summary>
    public int barrelIndex { get; set; }
}
