namespace Fenwaith.Game;

/// <summary>Which values of a stat are good. A risk is the chance, in percent, that something bad happens.</summary>
public enum StatGoal { High, Low, LowRisk }

/// <summary>Calculates a stat for an item at an upgrade level.</summary>
/// <param name="itemId">Id of a vehicle or weapon.</param>
public delegate float StatGetter(int itemId, int level);

/// <summary>A stat that an upgrade changes. It's calculated exactly as in a battle.</summary>
/// <param name="UnitFormat">The text that shows the value with its unit. It has a placeholder for the value.</param>
/// <param name="GetAlternatives">Takes the id of an item, and returns the ids of all items that the player can choose from.</param>
public sealed record UpgradeStat(
    Phrase Name, StatGetter GetValue, Phrase? UnitFormat = null, StatGoal Goal = StatGoal.High,
    Func<int, IEnumerable<int>>? GetAlternatives = null)
{
    public string GetText(int id, int level)
    {
        var value = NumberFormatter.FormatGrouped(GetValue(id, level));
        return UnitFormat?.Format(value) ?? value;
    }

    /// <summary>Returns how full the stat's bar is, from 0 to 1. It's full at the best value that the player can reach.</summary>
    public float GetFraction(int id, int level)
    {
        var value = GetValue(id, level);
        if (Goal == StatGoal.LowRisk) return 1 - value / 100;
        var itemIds = GetAlternatives?.Invoke(id) ?? [id];
        var maxLevelValues = itemIds.Select(itemId => GetValue(itemId, UpgradePrices.MaxLevel));
        var bestValue = Goal == StatGoal.High ? maxLevelValues.Max() : maxLevelValues.Min();
        if (value == bestValue) return 1; // both may be 0

        // Dividing the smaller value by the larger one suits both goals.
        return Math.Min(value, bestValue) / Math.Max(value, bestValue);
    }
}

/// <summary>The stats that each kind of upgrade improves, as the upgrade page shows them.</summary>
public static class UpgradeStats
{
    private static readonly Phrase _percentFormat = Phrase.FromText("{0}%");

    private static readonly UpgradeStat[] _weaponStats =
    [
        new(UiText.DamagePerShot,  static (id, level) => GetWeapon(id, level).ShellDamage, GetAlternatives: GetCannonsInLeague),
        new(UiText.ShotsPerMinute, static (id, level) => GetWeapon(id, level).ShotsPerMinute, GetAlternatives: GetCannonsInLeague),
        new(UiText.Spread,         static (id, level) => GetWeapon(id, level).Spread, Goal: StatGoal.Low, GetAlternatives: GetCannonsInLeague),
    ];

    private static readonly UpgradeStat[] _missileStats =
    [
        new(UiText.DamagePerShot,  static (id, level) => GetWeapon(id, level).ShellDamage),
        new(UiText.ReloadTime,     static (id, level) => GetWeapon(id, level).ReloadTime, UiText.SecondsWithUnit, StatGoal.Low),
        new(UiText.Rockets,        static (id, level) => GetWeapon(id, level).Capacity),
    ];

    private static readonly UpgradeStat[] _shieldStats =
    [
        new(UiText.HitPoints,      static (id, level) => GetVehicle(id, protectionLevel: level).HitPoints),
        new(UiText.HitAbsorption,  static (id, level) => GetVehicle(id, protectionLevel: level).Armour, _percentFormat),
        new(UiText.Ricochet,       static (id, level) => GetVehicle(id, protectionLevel: level).RicochetChance, _percentFormat),
    ];

    private static readonly UpgradeStat[] _engineStats =
    [
        new(UiText.Speed,          static (id, level) => GetVehicle(id, mobilityLevel: level).MaxSpeed, UiText.SpeedWithUnit),
        new(UiText.TurretRotation, static (id, level) => GetVehicle(id, mobilityLevel: level).TurretTurnSeconds, UiText.SecondsWithUnit, StatGoal.Low),
        new(UiText.Burning,        static (id, level) => GetVehicle(id, mobilityLevel: level).FireChance, _percentFormat, StatGoal.LowRisk),
    ];

    private static readonly UpgradeStat[] _rangeStats =
    [
        new(UiText.ViewRange,      static (id, level) => GetVehicle(id, viewLevel: level).UnboostedViewRange, UiText.Metres),
        new(UiText.Zoom,           static (id, level) => GetVehicle(id, viewLevel: level).Zoom),
    ];

    public static IReadOnlyList<UpgradeStat> GetStats(TankUpgradeEnum kind) => kind switch
    {
        TankUpgradeEnum.Weapon => _weaponStats,
        TankUpgradeEnum.Missiles => _missileStats,
        TankUpgradeEnum.Shield => _shieldStats,
        TankUpgradeEnum.Engine => _engineStats,
        _ => _rangeStats,
    };

    private static List<int> GetCannonsInLeague(int id) =>
        Weapons.GetCannonIdsOfLeague(Weapons.Get(id).League);

    private static WeaponSettings GetWeapon(int id, int level) => Weapons.Get(id).GetSettings(level);
    private static TankSettings GetVehicle(int id, int protectionLevel = 0, int mobilityLevel = 0, int viewLevel = 0) =>
        Tanks.Get(id).GetSettings(protectionLevel, mobilityLevel, viewLevel);
}
