namespace Fenwaith.Game;

/// <summary>A vehicle's booster slots by number. Nodes on the screen are named after them.</summary>
public enum SlotId { slot01 = 1, slot02, slot03, slot04 }

/// <summary>The same slots by what their boosters improve.</summary>
public static class BoosterSlot
{
    public const SlotId Ammunition = SlotId.slot01, Armor = SlotId.slot02, Engine = SlotId.slot03, Optics = SlotId.slot04;
}

/// <summary>All boosters. Each slot of a vehicle takes other ones, which are listed from the weakest to the strongest.</summary>
public static class BoosterKinds
{
    public const int CountPerSlot = 5;

    /// <summary>Stands for the booster of an empty slot.</summary>
    public static readonly BoosterKind Empty = new(BoosterId.Empty, "Empty", BasePrice: 0, UnlockFraction: 0, Phrase.FromText(""));

    // Columns: ID, icon, price, rating that unlocks the booster, name and effect. The rating is a fraction: 0.25
    // requires a quarter of what upgrades can add to the vehicle's rating.
    private static readonly ImmutableArray<BoosterKind> _ammunition =
    [
        new(BoosterId.AmmoHE, "Ammo01", 1000, 0.1f,  new("Hardened core", "Закалённый сердечник")) { DamageFactor = 1.05f },
        new(BoosterId.AmmoAP, "Ammo02", 1500, 0.25f, new("Dense core", "Плотный сердечник"))       { DamageFactor = 1.1f },
        new(BoosterId.AmmoCM, "Ammo03", 3000, 0.5f,  new("Double charge", "Двойной заряд"))        { DamageFactor = 1.15f },
        new(BoosterId.Ammo4,  "Ammo04", 5300, 0.7f,  new("Hot charge", "Горячий заряд"))           { DamageFactor = 1.2f },
        new(BoosterId.Ammo5,  "Ammo05", 7100, 0.95f, new("Star metal", "Звёздный металл"))         { DamageFactor = 1.25f },
    ];

    private static readonly ImmutableArray<BoosterKind> _armor =
    [
        new(BoosterId.Armor1, "Armor01", 1000, 0.15f, new("Steel mesh", "Стальные экраны"))       { ArmorFactor = 1.05f },
        new(BoosterId.Armor2, "Armor02", 1400, 0.3f,  new("Ribbed plates", "Ребристые плиты"))    { ArmorFactor = 1.1f },
        new(BoosterId.Armor3, "Armor03", 2700, 0.5f,  new("Layered plates", "Многослойные плиты")) { ArmorFactor = 1.15f },
        new(BoosterId.Armor4, "Armor04", 4700, 0.75f, new("Ceramic tiles", "Керамика"))           { ArmorFactor = 1.2f },
        new(BoosterId.Armor5, "Armor05", 6800, 0.9f,  new("Living armor", "Живая броня"))         { ArmorFactor = 1.25f },
    ];

    private static readonly ImmutableArray<BoosterKind> _engine =
    [
        new(BoosterId.Filter,  "Engine01", 700,  0.15f, new("Fresh filters", "Новые фильтры"))     { SpeedFactor = 1.05f },
        new(BoosterId.Oil,     "Engine02", 1400, 0.3f,  new("Thin oil", "Жидкое масло"))           { SpeedFactor = 1.1f },
        new(BoosterId.Fuel,    "Engine03", 2100, 0.45f, new("Cold fuel", "Холодное топливо"))      { SpeedFactor = 1.15f, PutsOutFires = true },
        new(BoosterId.Engine4, "Engine04", 3500, 0.6f,  new("Second pump", "Второй насос"))        { SpeedFactor = 1.2f },
        new(BoosterId.Engine5, "Engine05", 4900, 0.75f, new("Racing gears", "Гоночные шестерни"))  { SpeedFactor = 1.25f },
    ];

    private static readonly ImmutableArray<BoosterKind> _optics =
    [
        new(BoosterId.ViewRange1, "ViewRange01", 1000, 0.25f, new("Clean lenses", "Чистые линзы"))   { ScopeFieldOfView = 14, ExtraViewRangeMetres = 2 },
        new(BoosterId.ViewRange2, "ViewRange02", 1500, 0.45f, new("Long lens", "Длинный объектив"))  { ScopeFieldOfView = 12, ExtraViewRangeMetres = 4 },
        new(BoosterId.ViewRange3, "ViewRange03", 3000, 0.6f,  new("Night lens", "Ночная линза"))     { ScopeFieldOfView = 10, ExtraViewRangeMetres = 6 },
        new(BoosterId.ViewRange4, "ViewRange04", 5300, 0.75f, new("Steady hand", "Твёрдая рука"))    { ScopeFieldOfView = 8,  ExtraViewRangeMetres = 8 },
        new(BoosterId.ViewRange5, "ViewRange05", 7100, 0.95f, new("Hawk's eye", "Соколиный глаз"))   { ScopeFieldOfView = 6,  ExtraViewRangeMetres = 10 },
    ];

    private static readonly ImmutableDictionary<BoosterId, BoosterKind> _kindsById =
        ((BoosterKind[])[Empty, .. _ammunition, .. _armor, .. _engine, .. _optics]).ToImmutableDictionary(static kind => kind.Id);

    public static ImmutableArray<BoosterKind> GetKinds(SlotId slot) => slot switch
    {
        BoosterSlot.Ammunition => _ammunition,
        BoosterSlot.Armor => _armor,
        BoosterSlot.Engine => _engine,
        _ => _optics,
    };

    /// <summary>Returns the booster with this ID, or <see cref="Empty"/> if there is none, as in a damaged profile.</summary>
    public static BoosterKind Find(BoosterId id)
    {
        if (_kindsById.TryGetValue(id, out var kind)) return kind;
        Log.Error($"Missing creator for BoosterId: {(int)id}");
        return Empty;
    }
}
