namespace Fenwaith.Content;

/// <summary>All that decides how a vehicle looks.</summary>
public readonly record struct Design(VehicleKind Kind, Armament Arms, bool IsElite = false)
{
    public int Nation => Arms.Nation;
    public int Tier => Arms.Tier;

    /// <summary>Of its walking robots: each nation has its own.</summary>
    public FootPrintEnum Foot => Nation switch
    {
        1 => FootPrintEnum.ThreeFingers,
        2 => FootPrintEnum.FourFingers,
        _ => FootPrintEnum.ZeroFingers,
    };

    /// <summary>Three of the four toes stand behind, against the kick of the guns.</summary>
    public bool HasReverseFeet => Foot == FootPrintEnum.FourFingers;

    /// <summary>Sand puts two steered wheels before its tracks.</summary>
    public bool IsHalfTrack => Kind == VehicleKind.Tracked && Nation == 3;

    /// <summary>0 for tier 1, 1 for tier 10.</summary>
    public float Grade => (Tier - 1) / 9f;

    /// <summary>Size against the drawings: a machine of tier 1 is half as long as one of tier 10.</summary>
    public float Scale => 0.62f + 0.5f * Grade;
}
