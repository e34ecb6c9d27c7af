namespace Fenwaith.Content;

/// <summary>Everything that determines how a vehicle looks.</summary>
public readonly record struct VehicleDesign(VehicleKind Kind, Armament Armament, bool IsElite = false)
{
    public TankNation Nation => Armament.Nation;
    public int Tier => Armament.Tier;
    public float TierFraction => Armament.TierFraction;
    internal NationStyle Style => NationStyle.GetStyle(Nation);

    /// <summary>Whether the vehicle is a half-track, with two steered wheels in front of its tracks.</summary>
    public bool IsHalfTrack => Kind == VehicleKind.Tracked && Style.HasHalfTracks;

    /// <summary>Whether the vehicle is large enough to carry more luggage, and emblems on its rocket boxes.</summary>
    public bool IsLarge => Tier >= 6;

    /// <summary>Scale of the model. A vehicle of tier 1 is about half as long as one of tier 10.</summary>
    public float Scale => 0.62f + 0.5f * TierFraction;
}
