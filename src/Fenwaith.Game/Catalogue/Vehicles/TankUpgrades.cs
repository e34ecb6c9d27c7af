namespace Fenwaith.Game;

/// <summary>
/// The player's upgrades of one vehicle, and the weapons that they have mounted on it. The three upgrades improve the armour ("Shield"),
/// the speed ("Engine") and the view ("Range"). Each has a main level, which counts in the game, and further levels, which are only stored.
/// </summary>
public sealed partial class TankUpgrades : UpgradeRecord
{
    /// <summary>Numbers of the entries in the profile (see <see cref="UpgradeEntries"/>). Never change one.</summary>
    public enum DaoKeyEnum
    {
        // Main levels. Those of the shield, the engine and the range are called protection, mobility and view range.
        FirePower = 0, Protection = 1, Mobility = 2, ViewRange = 3, Crew = 4,

        // The timer of each upgrade, and its further levels
        Shield = 14, ShieldHP = 15, ShieldRicochet = 16, ShieldHitAbsorption = 17,
        Engine = 18, EngineSpeed = 19, EngineFlammability = 20, EngineCannonTurretSpeed = 21,
        Range = 22, RangeRange = 23, RangeZoom = 24,

        // The last stage of each upgrade that the player has bought
        ShieldMaxPurchased = 25, EngineMaxPurchased = 26, RangeMaxPurchased = 27,

        weaponId = 28, // unused
    }

    private readonly UpgradeEntries _entries;

    internal TankUpgrades(int tankId, ProfileStore store)
    {
        TankId = tankId;
        _entries = UpgradeEntries.ReadAndRepair(
            store, UpgradeKeys.Vehicles, tankId, TankUpgradeNumbers.AllEntries, logSuffix: $"  tankId: {tankId}");
        MountedWeapons = new(store, tankId);
        Shield = new(_entries, TankUpgradeNumbers.Shield);
        Engine = new(_entries, TankUpgradeNumbers.Engine);
        Range = new(_entries, TankUpgradeNumbers.Range);
    }

    public int TankId { get; }
    public MountedWeapons MountedWeapons { get; }
    public TimedUpgrade Shield { get; }
    public TimedUpgrade Engine { get; }
    public TimedUpgrade Range { get; }

    public TimedUpgrade? Find(TankUpgradeEnum kind) => kind switch
    {
        TankUpgradeEnum.Shield => Shield,
        TankUpgradeEnum.Engine => Engine,
        TankUpgradeEnum.Range => Range,
        _ => null,
    };

    /// <returns>Whether any upgrade was finished.</returns>
    public bool CompleteUpgrades()
    {
        var hasCompleted = Engine.TryComplete(); // all three have to run, so they aren't joined with ||
        hasCompleted |= Range.TryComplete();
        hasCompleted |= Shield.TryComplete();
        return hasCompleted;
    }

    /// <summary>Raises all main levels to the maximum. Nothing uses the further levels of a fully upgraded vehicle.</summary>
    internal void UpgradeFully()
    {
        foreach (var number in TankUpgradeNumbers.MainLevels) _entries.SetLevel(number, UpgradePrices.MaxLevel);
    }

    internal static int SumLevels(int tankId, ProfileStore store) =>
        TankUpgradeNumbers.MainLevels.Sum(number => UpgradeEntries.ReadLevel(store, UpgradeKeys.Vehicles, tankId, number));

    /// <summary>Profile keys that a backup includes for a vehicle, besides the key that says whether the player owns it.</summary>
    public static List<string> GetBackupKeys(int tankId)
    {
        var keys = UpgradeKeys.Vehicles;
        var upgrades = TankUpgradeNumbers.AllUpgrades;
        return
        [
            .. upgrades.Select(upgrade => keys.Level[tankId, upgrade.MainLevel]),
            VehicleKeys.GetCannonKey(tankId), VehicleKeys.GetLauncherKey(tankId),
            .. upgrades.Select(upgrade => keys.EndTime[tankId, upgrade.Timer]),
            .. upgrades.Select(upgrade => keys.BoughtStage[tankId, upgrade.BoughtStage]),
        ];
    }

    public void DeleteAllUpgrades()
    {
        _entries.Delete();
        MountedWeapons.Delete();
    }
}
