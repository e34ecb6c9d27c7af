using Key = Fenwaith.Game.TankUpgrades.DaoKeyEnum;

namespace Fenwaith.Game;

/// <summary>Which entries of the player's profile belong to each upgrade of a vehicle.</summary>
internal static class TankUpgradeNumbers
{
    // An upgrade raises all its levels together, beginning with the main level.
    public static readonly UpgradeNumbers Shield = Create(
        timer: Key.Shield, boughtStage: Key.ShieldMaxPurchased,
        levels: [Key.Protection, Key.ShieldHitAbsorption, Key.ShieldHP, Key.ShieldRicochet]);
    public static readonly UpgradeNumbers Engine = Create(
        timer: Key.Engine, boughtStage: Key.EngineMaxPurchased,
        levels: [Key.Mobility, Key.EngineSpeed, Key.EngineFlammability, Key.EngineCannonTurretSpeed]);
    public static readonly UpgradeNumbers Range = Create(
        timer: Key.Range, boughtStage: Key.RangeMaxPurchased,
        levels: [Key.ViewRange, Key.RangeRange, Key.RangeZoom]);
    public static readonly UpgradeNumbers[] AllUpgrades = [Shield, Engine, Range];

    /// <summary>All main levels. Only elite vehicles have raised levels of firepower and crew.</summary>
    public static readonly int[] MainLevels = GetRange(Key.FirePower, Key.Crew);
    public static readonly EntryNumbers AllEntries = new(
        // The timers have an unused level too.
        Levels: [.. GetRange(Key.Shield, Key.RangeZoom), .. MainLevels],
        BoughtStages: [.. AllUpgrades.Select(static upgrade => upgrade.BoughtStage)],
        Timers: [.. AllUpgrades.Select(static upgrade => upgrade.Timer)]);

    private static int[] GetRange(Key first, Key last) => [.. Enumerable.Range((int)first, last - first + 1)];

    private static UpgradeNumbers Create(Key timer, Key boughtStage, Key[] levels) =>
        new((int)timer, (int)boughtStage, Array.ConvertAll(levels, static level => (int)level));
}
