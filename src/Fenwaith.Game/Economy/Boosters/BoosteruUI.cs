namespace Fenwaith.Game;

/// <summary>IDs of the boosters. They are stored in players' profiles, so never change or reuse one.</summary>
public enum BoosterId
{
    Empty, AmmoAP, AmmoHE, AmmoCM, Ammo4, Ammo5, Armor1, Armor2, Armor3, Armor4, Armor5,
    Filter, Oil, Fuel, Engine4, Engine5, ViewRange1, ViewRange2, ViewRange3, ViewRange4, ViewRange5,
}

/// <summary>A booster for a specific vehicle. It lasts for one battle.</summary>
public sealed class BoosteruUI
{
    public const int TierExtraPrice = 200, ModernEraExtraPrice = 800;

    private static readonly Kind[] _boosterKinds =
    [
        // Prices and effects of the boosters, where 0 means no effect. Columns:
        //  id                    icon           coins unlocks at damage armour speed  scope view range
        new(BoosterId.Empty,      "Empty",       0,    0,         0,     0,     0,     0,   0),
        new(BoosterId.AmmoAP,     "Ammo02",      1500, 0.25f,     1.1f,  0,     0,     0,   0),
        new(BoosterId.AmmoHE,     "Ammo01",      1000, 0.1f,      1.05f, 0,     0,     0,   0),
        new(BoosterId.AmmoCM,     "Ammo03",      3000, 0.5f,      1.15f, 0,     0,     0,   0),
        new(BoosterId.Ammo4,      "Ammo04",      5300, 0.7f,      1.2f,  0,     0,     0,   0),
        new(BoosterId.Ammo5,      "Ammo05",      7100, 0.95f,     1.25f, 0,     0,     0,   0),
        new(BoosterId.Armor1,     "Armor01",     1000, 0.15f,     0,     1.05f, 0,     0,   0),
        new(BoosterId.Armor2,     "Armor02",     1400, 0.3f,      0,     1.1f,  0,     0,   0),
        new(BoosterId.Armor3,     "Armor03",     2700, 0.5f,      0,     1.15f, 0,     0,   0),
        new(BoosterId.Armor4,     "Armor04",     4700, 0.75f,     0,     1.2f,  0,     0,   0),
        new(BoosterId.Armor5,     "Armor05",     6800, 0.9f,      0,     1.25f, 0,     0,   0),
        new(BoosterId.Filter,     "Engine01",    700,  0.15f,     0,     0,     1.05f, 0,   0),
        new(BoosterId.Oil,        "Engine02",    1400, 0.3f,      0,     0,     1.1f,  0,   0),
        new(BoosterId.Fuel,       "Engine03",    2100, 0.45f,     0,     0,     1.15f, 0,   0),
        new(BoosterId.Engine4,    "Engine04",    3500, 0.6f,      0,     0,     1.2f,  0,   0),
        new(BoosterId.Engine5,    "Engine05",    4900, 0.75f,     0,     0,     1.25f, 0,   0),
        new(BoosterId.ViewRange1, "ViewRange01", 1000, 0.25f,     0,     0,     0,     14,  2),
        new(BoosterId.ViewRange2, "ViewRange02", 1500, 0.45f,     0,     0,     0,     12,  4),
        new(BoosterId.ViewRange3, "ViewRange03", 3000, 0.6f,      0,     0,     0,     10,  6),
        new(BoosterId.ViewRange4, "ViewRange04", 5300, 0.75f,     0,     0,     0,     8,   8),
        new(BoosterId.ViewRange5, "ViewRange05", 7100, 0.95f,     0,     0,     0,     6,   10),
    ];

    private readonly Kind _boosterKind;

    private BoosteruUI(Kind kind, int tankId)
    {
        _boosterKind = kind;
        TankId = tankId;
        if (kind.Price == 0) return;
        var tierSurcharge = (Tanks.GetTier(tankId) - 1) * TierExtraPrice;
        var eraSurcharge = Tanks.Get(tankId).IsModernEra ? ModernEraExtraPrice : 0;
        Price = kind.Price + tierSurcharge + eraSurcharge;
    }

    public BoosterId Id => _boosterKind.Id;
    public int TankId { get; }

    /// <summary>Price in coins. It is higher for vehicles of higher tiers and of the modern era.</summary>
    public int Price { get; }

    /// <summary>The booster's icon. Null if the scene has no <see cref="BoosterSpritesList"/>.</summary>
    public VectorIcon? SpriteName => BoosterSpritesList.Instance?.Find(_boosterKind.Picture);

    /// <summary>Fraction of the vehicle's possible rating range that has to be reached to unlock the booster.</summary>
    public float VRcoefToUnlock => _boosterKind.Unlock;

    // Factors by which the booster changes the vehicle's values. 0 means no change.
    public float ShellDamageFactor => _boosterKind.Damage;
    public float ArmorFactor => _boosterKind.Armor;
    public float SpeedFactor => _boosterKind.Speed;

    /// <summary>Field of view of the scope in degrees; 0 means no change. It replaces the vehicle's zoom level.</summary>
    public float SniperFieldOfView => _boosterKind.Zoom;

    /// <summary>Additional view range in metres, despite its name.</summary>
    public int ViewRangeFactor => _boosterKind.ViewRange;
    public bool IsEmpty => Id == BoosterId.Empty;

    public static BoosteruUI CreateBooster(BoosterId id, int tankId)
    {
        if (id is >= BoosterId.Empty and <= BoosterId.ViewRange5) return new(_boosterKinds[(int)id], tankId);
        Log.Error($"Missing creator for BoosterId: {(int)id}");
        return new(_boosterKinds[0], tankId);
    }

    private sealed record Kind(
        BoosterId Id, string Picture, int Price, float Unlock,
        float Damage, float Armor, float Speed, float Zoom, int ViewRange);
}
