namespace Fenwaith.Game;

/// <summary>The vehicles that the player owns, as stored in their profile.</summary>
public sealed class OwnedVehicles
{
    private readonly UserSettings _profile;
    private readonly ItemReports _reports;

    internal OwnedVehicles(UserSettings profile, ItemReports reports)
    {
        _profile = profile;
        _reports = reports;
    }

    private ProfileStore Store => _profile.Store;

    public int Count => Tanks.All.Count(tank => Contains(tank.Id));
    public List<int> GetIds() => [.. Tanks.All.Select(static tank => tank.Id).Where(Contains)];
    public bool Contains(int tankId) => Store.ReadBool(VehicleKeys.GetOwnedKey(tankId), defaultValue: false);

    /// <summary>Whether the player will get this vehicle with all upgrades. False for vehicles that they already own.</summary>
    public bool ComesFullyUpgraded(int tankId) => Tanks.Get(tankId).IsElite && !Contains(tankId);

    /// <summary>Gives a vehicle and its weapons to the player. The caller has to charge the price first.</summary>
    public void Add(int tankId) => Add(new TankUpgrades(tankId, Store));

    /// <inheritdoc cref="Add(int)"/>
    internal void Add(TankUpgrades upgrades)
    {
        var tankId = upgrades.TankId;
        if (Contains(tankId)) return;
        MarkAsOwned(tankId);

        var vehicle = Tanks.Get(tankId);
        if (vehicle.IsElite)
        {
            // The weapons are mounted before they are added below, because the report contains them.
            upgrades.UpgradeFully();
            upgrades.MountedWeapons.CannonId = vehicle.DefaultCannonId;
            upgrades.MountedWeapons.LauncherId = vehicle.DefaultLauncherId;
            _reports.OnVehicleChanged(tankId);
        }

        var isGift = tankId == Tanks.StarterId; // every player gets this one
        if (!isGift) _reports.OnVehicleBought(tankId);
        AddWeapons(vehicle, upgrades.MountedWeapons);
    }

    /// <summary>Gives the weapons of a new vehicle to the player, and mounts those that they didn't have yet.</summary>
    private void AddWeapons(Tank vehicle, MountedWeapons mountedWeapons)
    {
        var isCannonNew = _profile.OwnedWeapons.TryAdd(vehicle.DefaultCannonId, isFullyUpgraded: vehicle.IsElite);
        var hasNoCannon = mountedWeapons.CannonId <= 0; // the launcher is never missing
        if (isCannonNew || hasNoCannon) mountedWeapons.CannonId = vehicle.DefaultCannonId;

        var isLauncherNew = _profile.OwnedWeapons.TryAdd(vehicle.DefaultLauncherId, isFullyUpgraded: vehicle.IsElite);
        if (isLauncherNew) mountedWeapons.LauncherId = vehicle.DefaultLauncherId;
    }

    /// <summary>Marks a vehicle as owned, without giving the player its weapons or reporting it to the server.</summary>
    public void MarkAsOwned(int tankId) => Store.WriteBool(VehicleKeys.GetOwnedKey(tankId), value: true);

    /// <summary>Removes a vehicle, but keeps its upgrades.</summary>
    public void Remove(int tankId) => Store.DeleteKey(VehicleKeys.GetOwnedKey(tankId));

    /// <summary>Removes all vehicles with their upgrades and boosters, before a backup is restored.</summary>
    public void Clear()
    {
        foreach (var tankId in GetIds())
        {
            Remove(tankId);
            new TankUpgrades(tankId, Store).DeleteAllUpgrades();
            Store.DeleteKey(VehicleKeys.GetBoostersKey(tankId));
        }
    }

    /// <summary>Stats of a vehicle with the player's upgrades, but without boosters. Bot hosts get random hit points.</summary>
    public TankSettings GetSettings(int tankId)
    {
        var vehicle = Tanks.Get(tankId);
        var upgrades = new TankUpgrades(tankId, Store);
        var settings = vehicle.GetSettings(upgrades.Shield.Level, upgrades.Engine.Level, upgrades.Range.Level);
        return BotHostSettings.Current.IsActive ? BotToughness.RandomizeHitPoints(settings, vehicle) : settings;
    }

    /// <summary>ID of a vehicle's cannon, or -1 for none. If the player doesn't own the vehicle, the cannon that comes with it.</summary>
    public int GetCannonId(int tankId) =>
        Contains(tankId) ? new TankUpgrades(tankId, Store).MountedWeapons.CannonId : Tanks.Get(tankId).DefaultCannonId;

    public void CompleteUpgrades()
    {
        foreach (var tankId in GetIds())
        {
            if (!new TankUpgrades(tankId, Store).CompleteUpgrades()) continue;
            _reports.OnVehicleChanged(tankId);
            AchievementController.UpdateProgress(); // upgrades count towards achievements
        }
    }

    public int SumUpgradeLevels() => GetIds().Sum(tankId => TankUpgrades.SumLevels(tankId, Store));
}
