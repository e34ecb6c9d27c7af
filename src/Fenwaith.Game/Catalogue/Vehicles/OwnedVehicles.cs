using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The vehicles that the player owns.</summary>
public sealed class OwnedVehicles(UserSettings profile)
{
    public int Count => Tanks.All.Count(tank => Contains(tank.GetTankID()));
    public List<int> GetIds() => [.. Tanks.All.Select(static tank => tank.GetTankID()).Where(Contains)];

    /// <summary>Whether the player will get this vehicle with all upgrades. False for vehicles that they already own.</summary>
    public bool ComesFullyUpgraded(int tankId) => Tanks.Get(tankId).IsAceTank && !Contains(tankId);

    public bool Contains(int tankId) => profile.daoManager.ReadBool(VehicleKeys.GetOwnedKey(tankId), defaultValue: false);

    private TankUpgrades LoadUpgrades(int tankId) => new(tankId, profile.daoManager);

    /// <summary>Gives a vehicle and its weapons to the player. The caller has to charge the price first.</summary>
    public void Add(int tankId) => Add(LoadUpgrades(tankId));

    /// <inheritdoc cref="Add(int)"/>
    internal void Add(TankUpgrades upgrades)
    {
        if (Contains(upgrades.tankId)) return;
        MarkAsOwned(upgrades.tankId);
        var vehicle = Tanks.Get(upgrades.tankId);
        if (vehicle.IsAceTank)
        {
            upgrades.UpgradeFully();
            upgrades.WeaponPrimaryID = vehicle.DefaultPrimaryWeapon;
            upgrades.WeaponSecondaryID = vehicle.DefaultSecondaryWeapon;
            BackEndManager.Instance?.Purchases.UploadVehicleUpgrades(upgrades.tankId);
        }
        var isGift = upgrades.tankId == TankManager.AlwaysUnlockedTankId;
        if (BackEndManager.IsReady && !isGift) BackEndManager.Instance?.Purchases.ReportVehicle(upgrades.tankId);

        var isCannonNew = profile.OwnedWeapons.TryAdd(vehicle.DefaultPrimaryWeapon, vehicle.IsAceTank);
        if (isCannonNew || upgrades.WeaponPrimaryID <= 0) upgrades.WeaponPrimaryID = vehicle.DefaultPrimaryWeapon;
        var isLauncherNew = profile.OwnedWeapons.TryAdd(vehicle.DefaultSecondaryWeapon, vehicle.IsAceTank);
        if (isLauncherNew) upgrades.WeaponSecondaryID = vehicle.DefaultSecondaryWeapon;
    }

    /// <summary>Marks a vehicle as owned, without giving the player its weapons.</summary>
    public void MarkAsOwned(int tankId) => profile.daoManager.WriteBool(VehicleKeys.GetOwnedKey(tankId), value: true);

    /// <summary>Removes a vehicle, but keeps its upgrades.</summary>
    public void Remove(int tankId) => profile.daoManager.DeleteKey(VehicleKeys.GetOwnedKey(tankId));

    /// <summary>Values of a vehicle with the player's upgrades, but without boosters.</summary>
    public TankSettings GetSettings(int tankId)
    {
        var (upgrades, vehicle) = (LoadUpgrades(tankId), Tanks.Get(tankId));
        var settings = vehicle.GetSettings(upgrades.ProtectionLevel, upgrades.MobilityLevel, upgrades.ViewRangeLevel);
        return BotHostSettings.Current.IsActive ? BotToughness.RandomizeHitPoints(settings, vehicle) : settings;
    }

    /// <summary>
    /// ID of a vehicle's cannon: the one that the player has chosen, or -1 for none. If the player doesn't own the vehicle, the cannon that
    /// comes with it.
    /// </summary>
    public int GetCannonId(int tankId) =>
        Contains(tankId) ? LoadUpgrades(tankId).WeaponPrimaryID : Tanks.Get(tankId).DefaultPrimaryWeapon;

    /// <summary>Finishes all upgrades whose time is up, and reports them to the server.</summary>
    public void CompleteUpgrades()
    {
        foreach (var tankId in GetIds())
        {
            if (!LoadUpgrades(tankId).CompleteUpgrades()) continue;
            BackEndManager.Instance?.Purchases.UploadVehicleUpgrades(tankId);
            AchievementController.DoAchievementStep();
        }
    }

    /// <summary>Removes all vehicles with their upgrades and boosters, before a backup is restored.</summary>
    public void Clear()
    {
        foreach (var tankId in GetIds())
        {
            Remove(tankId);
            LoadUpgrades(tankId).DeleteAllUpgrades();
            new BoosterManager(tankId).DeleteAllBoosters();
        }
    }

    /// <summary>Sum of the main levels of all vehicles.</summary>
    public int CountUpgrades() => GetIds().Sum(tankId => TankUpgrades.SumLevels(tankId, profile.daoManager));

    // Totals over all battles, including those with vehicles that the player no longer owns
    public int CountBattles() => SumStatistics("battles = ", static stats => stats.Battles);
    public int CountWins() => SumStatistics("win battles = ", static stats => stats.Wins);
    public int CountKills() => SumStatistics("kills tank = ", static stats => stats.Kills);
    public int SumDamage() => SumStatistics("all damages = ", static stats => stats.Damage);

    private static int SumStatistics(string label, Func<TankStats, int> getValue)
    {
        var total = (int)Math.Min(Tanks.All.Sum(tank => (long)getValue(new TankStats(tank.GetTankID()))), int.MaxValue);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{label}{total}"));
        return total;
    }
}
