namespace Fenwaith.Game;

/// <summary>A mouth that shells leave, and what is seen there.</summary>
public sealed class Barrel
{
    /// <summary>Each is switched off and on again with a shot, and plays as it comes on.</summary>
    public IReadOnlyList<Node> EffectProperties { get; set; } = [];

    /// <summary>What the sniper sees instead, where there is anything.</summary>
    public IReadOnlyList<Node> SniperEffectProperties { get; set; } = [];

    public Node? shellLauncher { get; set; }

    /// <summary>Its kick, or the turn of rotating barrels, which all share one.</summary>
    public Motions? gunRecoilAnim { get; set; }

    /// <summary>Seconds after the first barrel, for a weapon that is not upgraded.</summary>
    public float timeDelay { get; set; }

    /// <summary>Its number on the vehicle, by which others know which barrel has fired.</summary>
    public int barrelIndex { get; set; }
}
