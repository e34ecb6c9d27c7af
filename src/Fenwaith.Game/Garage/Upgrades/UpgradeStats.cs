namespace Fenwaith.Game;

/// <summary>A stat that an upgrade changes. It's calculated exactly as in a battle.</summary>
/// <param name="At">Returns the stat's value for the id of a vehicle or weapon, and a level.</param>
/// <param name="Unit">The text that shows the value with its unit. It has a placeholder for the value.</param>
/// <param name="IsRisk">Whether the value is the chance, in percent, that something bad happens.</param>
/// <param name="Choice">Returns the ids of all items that the player can choose from, for the id of one of them.</param>
public sealed record UpgradeStat(
    Phrase Name, Func<int, int, float> At, Phrase? Unit = null, bool IsRisk = false,
    Func<int, IEnumerable<int>>? Choice = null)
{
    public string GetText(int id, int level)
    {
        var value = NumberFormatter.FormatGrouped(At(id, level));
        return Unit?.With(value) ?? value;
    }

    /// <summary>
    /// Returns how full the stat's bar is, from 0 to 1. It's full at the best value that the player can reach with any item and upgrade, or
    /// at a risk of 0. For some stats, lower values are better.
    /// </summary>
    public float GetShare(int id, int level)
    {
        var now = At(id, level);
        if (IsRisk) return 1 - now / 100;
        var ends = (Choice?.Invoke(id) ?? [id]).Select(other => At(other, UpgradePrices.MaxLevel));
        var best = At(id, 0) <= At(id, UpgradePrices.MaxLevel) ? ends.Max() : ends.Min();
        return now == best ? 1 : Math.Min(now, best) / Math.Max(now, best);
    }
}

/// <summary>The stats that each kind of upgrade changes.</summary>
public static class UpgradeStats
{
    private static readonly Phrase _percent = Phrase.Untranslated("{0}%");

    private static readonly UpgradeStat[] _weapon =
    [
        new(Words.DamagePerShot,  static (id, level) => Weapon(id, level).ShellDamage, Choice: GetCannonsInLeague),
        new(Words.ShotsPerMinute, static (id, level) => Weapon(id, level).ShotsPerMinute, Choice: GetCannonsInLeague),
        new(Words.Spread,         static (id, level) => Weapon(id, level).weaponAccuracy, Choice: GetCannonsInLeague),
    ];

    private static readonly UpgradeStat[] _missiles =
    [
        new(Words.DamagePerShot,  static (id, level) => Weapon(id, level).ShellDamage),
        new(Words.ReloadTime,     static (id, level) => Weapon(id, level).ReloadTime, Words.SecondsValue),
        new(Words.Rockets,        static (id, level) => Weapon(id, level).Capacity),
    ];

    private static readonly UpgradeStat[] _shield =
    [
        new(Words.HitPoints,      static (id, level) => GetSettings(id, protection: level).shieldHP),
        new(Words.HitAbsorption,  static (id, level) => GetSettings(id, protection: level).shieldHitAbsorption, _percent),
        new(Words.Ricochet,       static (id, level) => GetSettings(id, protection: level).shieldRicochet, _percent),
    ];

    private static readonly UpgradeStat[] _engine =
    [
        new(Words.Speed,          static (id, level) => GetSettings(id, mobility: level).MaxSpeed, Words.SpeedValue),
        new(Words.TurretTurn,     static (id, level) => GetSettings(id, mobility: level).engineCannonTurretRotation, Words.SecondsValue),
        new(Words.Burning,        static (id, level) => GetSettings(id, mobility: level).engineFlammability, _percent, IsRisk: true),
    ];

    private static readonly UpgradeStat[] _range =
    [
        new(Words.ViewRange,      static (id, level) => GetSettings(id, view: level).rangeRange, Words.Metres),
        new(Words.Zoom,           static (id, level) => GetSettings(id, view: level).rangeZoom),
    ];

    public static IReadOnlyList<UpgradeStat> Of(TankUpgradeEnum kind) => kind switch
    {
        TankUpgradeEnum.Weapon => _weapon,
        TankUpgradeEnum.Missiles => _missiles,
        TankUpgradeEnum.Shield => _shield,
        TankUpgradeEnum.Engine => _engine,
        _ => _range,
    };

    private static List<int> GetCannonsInLeague(int id) =>
        WeaponManager.Instance.GetPrimaryWeaponLeagueIDList(WeaponManager.Instance.GetWeapon(id).League);

    private static WeaponSettings Weapon(int id, int level) => WeaponManager.Instance.GetWeaponSettings(id, level);
    private static TankSettings GetSettings(int id, int protection = 0, int mobility = 0, int view = 0) =>
        TankManager.Instance.GetTankSettings(id, protection, mobility, view);
}
