/*
 * Answers questions about vehicles by ID, mostly by passing them on: catalogue data comes from
 * Tanks, ownership and upgrades from the OwnedVehicles of the current UserSettings, and battle
 * totals from its LifetimeTotals. The single Instance holds no data of its own, so changes made
 * through those classes show up in the next call. The methods at the end search the whole
 * catalogue for the limits of a stat, or only one league by way of GetLeagueMax.
 */
namespace Fenwaith.Game;

/// <summary>Shortcuts to data about vehicles, by ID. The game itself uses <see cref="Tanks"/> and <see cref="OwnedVehicles"/>.</summary>
public sealed class TankManager
{
    /// <summary>
    /// The unlocked vehicle is also the answer of ResolveIdByName for unknown names. Its ID stands
    /// for nation 1 and tier 1.
    /// </summary>
    public const int aceTankPercentBonus = 25, AlwaysUnlockedTankId = 10101;

    private TankManager() { }

    public static TankManager Instance { get; } = new();

    /// <summary>
    /// Looked up on each use and not kept in a field, so that the vehicles always belong to the
    /// current UserSettings.
    /// </summary>
    private static OwnedVehicles Owned => UserSettings.Instance.OwnedVehicles;

    // The catalogue
    public bool IsTankIdValid(int tankId) => Tanks.Find(tankId) != null;
    /// <summary>
    /// Methods here use the result of Tanks.Get without a null check. For an ID that may not be in
    /// the catalogue, call IsTankIdValid first.
    /// </summary>
    public Tank GetTank(int tankId) => Tanks.Get(tankId);
    public string ResolveNameById(int tankId) => Tanks.GetName(tankId);
    public int ResolveTierById(int tankId) => Tanks.GetTier(tankId);
    public int ResolveLeagueById(int tankId) => Tanks.GetLeague(tankId);
    /// <summary>
    /// An unknown ID gives none. Otherwise the number decides: IDs above 20000 are modernEra, and
    /// the rest, such as 10206, are ww2.
    /// </summary>
    public EnumEra GetTankEra(int tankId) => Tanks.Find(tankId)?.GetEra() ?? EnumEra.none;
    public string ResolveTankResourcePathById(int tankId) => Tanks.Get(tankId).TemplatePath;
    public string ResolveTankIconResourcePathById(int tankId) => Tanks.GetIconPath(tankId);
    public string ResolveTemplateNameById(int tankId) => Tanks.Get(tankId).TemplateName;
    /// <summary>
    /// Keeps what follows the last slash, so UNITS/a/b becomes b. Without a slash, LastIndexOf
    /// returns -1 and the slice starts at 0, which returns the whole text.
    /// </summary>
    public string ResolveTemplateNameByPath(string path) => path[(path.LastIndexOf('/') + 1)..];
    public int ResolveIdByTemplateName(string templateName) => Tanks.FindIdByTemplateName(templateName);
    /// <summary>
    /// The name has to match exactly, including case, and the first match wins. An unknown name
    /// gives 10101, so callers can't tell it from a real match for that vehicle.
    /// </summary>
    public int ResolveIdByName(string tankName) =>
        Tanks.All.FirstOrDefault(tank => tank.Name == tankName)?.Id ?? AlwaysUnlockedTankId;
    public int GetDefaultPrimaryWeapon(int tankId) => Tanks.Get(tankId).DefaultCannonId;
    public int GetDefaultSecondaryWeapon(int tankId) => Tanks.Get(tankId).DefaultLauncherId;
    /// <summary>
    /// This is the launcher that comes with the vehicle, not the one that the player has mounted.
    /// </summary>
    public int GetSecondaryWeaponId(int tankId) => Tanks.Get(tankId).DefaultLauncherId;
    public TankSettings GetStartTankSettingsById(int tankId) => Tanks.Get(tankId).StartSettings;
    public TankSettings GetMaxTankSettingsById(int tankId) => Tanks.Get(tankId).MaxSettings;
    /// <summary>
    /// Creates a new list on each call, so callers may change it without affecting the catalogue.
    /// </summary>
    public List<int> GetAvailableTankIdList() => [.. Tanks.All.Select(static tank => tank.Id)];
    public List<int> GetTankIDList() => GetAvailableTankIdList();
    /// <summary>
    /// Has the same order as GetAvailableTankIdList, so equal positions in both lists mean the same
    /// vehicle.
    /// </summary>
    public List<string> GetTankNameList() => [.. Tanks.All.Select(static tank => tank.Name)];
    public int GetTankPriceByTier(int tier) => VehiclePrices.GetPrice(tier);
    /// <summary>
    /// Only the tier matters, so vehicles of the same tier cost the same in every nation.
    /// </summary>
    public int GetTankPrice(int tankId) => VehiclePrices.GetPrice(Tanks.GetTier(tankId));
    public void SaveSQLTanks() => CatalogueExport.SaveVehicles();

    // The player's vehicles
    public int PurchasedTanks => Owned.Count;
    public bool IsTankPurchased(int tankId) => Owned.Contains(tankId);
    /// <summary>
    /// Contains only vehicles from the catalogue, in its order. It's a snapshot that later
    /// purchases don't change.
    /// </summary>
    public List<int> GetPurchasedTankIDList() => Owned.GetIds();
    public List<int> GetAllPurchasedTankIDs() => Owned.GetIds();
    public int GetCountTankTier(int tier) => Owned.GetIds().Count(tankId => Tanks.GetTier(tankId) == tier);
    /// <summary>
    /// Returns 0 for a player without vehicles, because DefaultIfEmpty adds a 0 for Max to find.
    /// </summary>
    public int GetMaxTierInPurchasedTanks() => Owned.GetIds().Select(Tanks.GetTier).DefaultIfEmpty().Max();
    /// <summary>
    /// Covers the whole catalogue and not just owned vehicles, because upgrades stay stored when a
    /// vehicle is removed.
    /// </summary>
    public bool HasAnyTankDaoRecord() => Tanks.All.Any(static tank => new TankUpgrades(tank.Id).HasAnyDaoRecord());
    /// <summary>
    /// On a bot host, the hit points are random and can differ from one call to the next.
    /// </summary>
    public TankSettings GetCurrentTankSettingsById(int tankId) => Owned.GetSettings(tankId);
    public void TankUpgradeControl() => Owned.CompleteUpgrades();
    /// <summary>
    /// Deletes ownership, upgrades and boosters together for each vehicle. The three methods below
    /// each delete only one of these.
    /// </summary>
    public void ResetAllTanks() => Owned.Clear();
    /// <summary>
    /// When combined with the two resets below, this has to run last: they find their vehicles by
    /// ownership and would skip those that are no longer owned.
    /// </summary>
    public void ResetAllTankPurchases() => Owned.GetIds().ForEach(static tankId => new TankUpgrades(tankId).DeleteTankPurchase());
    public void ResetAllUpgrades() => Owned.GetIds().ForEach(static tankId => new TankUpgrades(tankId).DeleteAllUpgrades());
    public void ResetAllBoosters() => Owned.GetIds().ForEach(static tankId => new BoosterManager(tankId).DeleteAllBoosters());
    public int GetAllBattles() => UserSettings.Instance.LifetimeTotals.CountBattles();
    public int GetAllWinBattles() => UserSettings.Instance.LifetimeTotals.CountWins();
    public int GetAllDamage() => UserSettings.Instance.LifetimeTotals.SumDamage();
    public int GetAllKillsTank() => UserSettings.Instance.LifetimeTotals.CountKills();
    /// <summary>
    /// Levels of vehicles that aren't owned are left out, even if they're still stored.
    /// </summary>
    public int GetAllUpgrades() => Owned.SumUpgradeLevels();

    // Highest and lowest values of all vehicles: without upgrades, and with all upgrades
    public int GetMaxHPInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.HP);
    public int GetMaxSpeedInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.MaxSpeed);
    public int GetMaxReverseSpeedInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.MaxReverseSpeed);
    /// <summary>
    /// Measured in seconds, so this is the slowest turret, and the lowest value below is the
    /// fastest.
    /// </summary>
    public int GetMaxTurretRotationInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.TurretTurnSeconds);
    public int GetMaxViewRangeInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.ViewRange);
    /// <summary>
    /// Considers only the cannon that comes with each vehicle, without upgrades. Better cannons can
    /// exceed this limit.
    /// </summary>
    public float GetMaxShellDamageInAllTanks() => Tanks.All.Max(static tank => GetDefaultCannon(tank).ShellDamage);
    public float GetMaxShotPerMinuteInAllTanks() => Tanks.All.Max(static tank => GetDefaultCannon(tank).ShotsPerMinute);
    public int GetMinHPInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.HP);
    public int GetMinSpeedInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.MaxSpeed);
    public int GetMinReverseSpeedInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.MaxReverseSpeed);
    public int GetMinTurretRotationInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.TurretTurnSeconds);
    public int GetMinViewRangeInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.ViewRange);
    public int GetMaxHPInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.HP);
    public int GetMaxSpeedInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.MaxSpeed);
    public int GetMaxReverseSpeedInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.MaxReverseSpeed);
    public int GetMaxTurretRotationInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.TurretTurnSeconds);
    public int GetMaxViewRangeInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.ViewRange);
    /// <summary>
    /// The cannon's ID is the vehicle's with 01 appended, such as 1010401 for 10104, so that weapon
    /// has to exist for each vehicle in the catalogue.
    /// </summary>
    private static WeaponSettings GetDefaultCannon(Tank tank) => Weapons.Get(tank.DefaultCannonId).StartSettings;

    /// <summary>
    /// Logs only the limits with all upgrades, and searches the catalogue once for each line.
    /// </summary>
    public void LogMaxValue()
    {
        FWDebug.Log("Max ViewRange:", GetMaxViewRangeInAllTanksMaxSettings());
        FWDebug.Log("Max TurretRotation:", GetMaxTurretRotationInAllTanksMaxSettings());
        FWDebug.Log("Max ReverseSpeed:", GetMaxReverseSpeedInAllTanksMaxSettings());
        FWDebug.Log("Max Speed:", GetMaxSpeedInAllTanksMaxSettings());
        FWDebug.Log("Max HP:", GetMaxHPInAllTanksMaxSettings());
    }

    // Highest values of fully upgraded vehicles in the same league
    public int GetMaxCannonTurretRotationInLeague(int tankId) => GetLeagueMax(tankId, static values => values.TurretTurnSeconds);
    public int GetMaxFlammabilityInLeague(int tankId) => GetLeagueMax(tankId, static values => values.FireChance);
    public int GetMaxSpeedInLeague(int tankId) => GetLeagueMax(tankId, static values => values.engineSpeed);
    public int GetMaxHitAbsorptionInLeague(int tankId) => GetLeagueMax(tankId, static values => values.Armour);
    public int GetMaxDurabilityInLeague(int tankId) => GetLeagueMax(tankId, static values => values.HitPoints);
    public int GetMaxRicochetInLeague(int tankId) => GetLeagueMax(tankId, static values => values.RicochetChance);
    /// <summary>
    /// Reads the view range before boosters, which the catalogue sets to the same number as
    /// ViewRange.
    /// </summary>
    public int GetMaxRangeInLeague(int tankId) => GetLeagueMax(tankId, static values => values.UnboostedViewRange);
    public int GetMaxZoomInLeague(int tankId) => GetLeagueMax(tankId, static values => values.Zoom);
    /// <summary>
    /// An ID that ends in 0 means tier 10, which is in league 3 with tiers 7 to 9, so such a
    /// vehicle is compared with those of all nations. Max throws if the league has no vehicles,
    /// which can't happen for an ID from the catalogue.
    /// </summary>
    private static int GetLeagueMax(int tankId, Func<TankSettings, int> getValue) =>
        Tanks.All.Where(tank => tank.League == Tanks.GetLeague(tankId)).Max(tank => getValue(tank.MaxSettings));
}
