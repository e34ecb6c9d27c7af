/*
 * Answers questions about weapons by passing them on: fixed values come from the catalogue,
 * ownership and upgrades from the current profile's owned weapons, and battle counts from the
 * statistics of each weapon. The class keeps no data itself, so results follow the profile and
 * catalogue at the time of the call. The resets bypass the owned weapons and delete entries for
 * the whole catalogue. The extreme values at the end are found by scanning the catalogue on each
 * call.
 */
namespace Fenwaith.Game;

/// <summary>Shortcuts to data about weapons, by ID. The game itself uses <see cref="Weapons"/> and <see cref="OwnedWeapons"/>.</summary>
public sealed class WeaponManager
{
    public const int AlwaysUnlockedWeaponId = 1010101, AlwaysUnlockedSecondaryWeaponId = 1010102;

    private WeaponManager() { }

    public static WeaponManager Instance { get; } = new();

    /// <summary>
    /// Looked up on each use instead of being stored, so that a replaced settings instance or
    /// profile is picked up.
    /// </summary>
    private static OwnedWeapons Owned => UserSettings.Instance.OwnedWeapons;

    // The catalogue
    public bool IsWeaponIdValid(int weaponId) => Weapons.Find(weaponId) != null;
    public WeaponParameters GetWeapon(int weaponId) => Weapons.Get(weaponId);
    public string ResolveNameById(int weaponId) => Weapons.GetName(weaponId);
    public int ResolveTierById(int weaponId) => Weapons.GetTier(weaponId);
    public string ResolveTankResourcePathById(int weaponId) => Weapons.Get(weaponId).TemplatePath;
    public string ResolveWeaponIconResourcePathById(int weaponId) => Weapons.GetIconPath(weaponId);
    /// <summary>
    /// Returns the part after the last slash: "a/b/Gun" gives "Gun". Without a slash, LastIndexOf
    /// returns -1, so the range starts at 0 and the whole path is returned.
    /// </summary>
    public string ResolveTemplateNameByPath(string path) => path[(path.LastIndexOf('/') + 1)..];
    public string ResolveTemplateNameById(int weaponId) => ResolveTemplateNameByPath(Weapons.Get(weaponId).TemplatePath);
    /// <summary>
    /// Compares with case, and the first match wins. An unknown name gives 0, unlike the search by
    /// display name below.
    /// </summary>
    public int ResolveIdByTemplateName(string templateName) =>
        Weapons.All.FirstOrDefault(weapon => ResolveTemplateNameByPath(weapon.TemplatePath) == templateName)?.Id ?? 0;
    /// <summary>
    /// An unknown name gives the ID of the always unlocked weapon, so callers can't tell a failed
    /// search from a real match.
    /// </summary>
    public int ResolveIdByName(string weaponName) =>
        Weapons.All.FirstOrDefault(weapon => weapon.Name == weaponName)?.Id ?? AlwaysUnlockedWeaponId;
    public WeaponSettings GetStartTankSettingsById(int weaponId) => Weapons.Get(weaponId).StartSettings;
    public WeaponSettings GetMaxTankSettingsById(int weaponId) => Weapons.Get(weaponId).MaxSettings;
    public List<int> GetAvailableWeaponIdList() => [.. Weapons.All.Select(static weapon => weapon.Id)];
    public List<int> GetWeaponIDList() => GetAvailableWeaponIdList();
    public List<string> GetWeaponNameList() => [.. Weapons.All.Select(static weapon => weapon.Name)];
    public List<int> GetPrimaryWeaponLeagueIDList(int league) => Weapons.GetCannonIdsOfLeague(league);
    public List<int> GetPrimaryWeaponTierIDList(int tier) => Weapons.GetCannonIdsOfTier(tier);
    /// <summary>
    /// Depends on the tier alone: at the default prices, a tier 3 weapon costs half of 60000, which
    /// is 30000.
    /// </summary>
    public int GetWeaponPrice(int weaponId) => VehiclePrices.GetWeaponPrice(Weapons.GetTier(weaponId));
    public void SaveSQLWeapons() => CatalogueExport.SaveWeapons();

    // The player's weapons. Some methods are named like those for vehicles in TankManager.
    public int PurchasedWeapons => Owned.Count;
    public int PurchasedPrimaryWeapons => Owned.GetIds().Count(static weaponId => !Weapons.Get(weaponId).IsRocket);
    public bool IsWeaponPurchased(int weaponId) => Owned.Contains(weaponId);
    public List<int> GetPurchasedWeaponIDList() => Owned.GetIds();
    public int GetCountTankTier(int tier) => Owned.GetIds().Count(weaponId => Weapons.GetTier(weaponId) == tier);
    /// <summary>
    /// DefaultIfEmpty supplies a 0 when the player owns no weapons. Without it, Max would throw.
    /// </summary>
    public int GetMaxTierInPurchasedTanks() => Owned.GetIds().Select(Weapons.GetTier).DefaultIfEmpty().Max();
    public bool HasAnyTankDaoRecord() => Weapons.All.Any(static weapon => new WeaponUpgrades(weapon.Id).HasAnyDaoRecord());
    public WeaponSettings GetCurrentWeaponSettingsById(int weaponId) => Owned.GetSettings(weaponId);
    /// <summary>
    /// Looks at owned weapons only. Each one whose upgrade finishes is reported and updates the
    /// achievements.
    /// </summary>
    public void WeaponUpgradeControl() => Owned.CompleteUpgrades();
    public int GetAllUpgrades() => Owned.SumUpgradeLevels();
    public int GetAllBattles() => SumStatistics(static stats => stats.Battles);
    public int GetAllWinBattles() => SumStatistics(static stats => stats.Wins);
    public int GetAllDamage() => SumStatistics(static stats => stats.Damage);
    public int GetAllKillsTank() => SumStatistics(static stats => stats.Kills);
    /// <summary>
    /// Covers the whole catalogue, including weapons that the player doesn't own. The sum is a
    /// long, capped before the cast: two weapons with 1500000000 damage each give 2147483647
    /// instead of a negative number.
    /// </summary>
    private static int SumStatistics(Func<WeaponStats, int> getValue) =>
        (int)Math.Min(Weapons.All.Sum(weapon => (long)getValue(new WeaponStats(weapon.Id))), int.MaxValue);

    /// <summary>
    /// The three steps go through the catalogue and not through the owned weapons, so upgrades and
    /// boosters are still found after the ownership has been removed.
    /// </summary>
    public void ResetAllTanks()
    {
        ResetAllTankPurchases();
        ResetAllUpgrades();
        ResetAllBoosters();
    }

    public void ResetAllTankPurchases() =>
        GetAvailableWeaponIdList().ForEach(static weaponId => new WeaponUpgrades(weaponId).DeleteWeaponPurchase());
    public void ResetAllUpgrades() =>
        GetAvailableWeaponIdList().ForEach(static weaponId => new WeaponUpgrades(weaponId).DeleteAllUpgrades());
    public void ResetAllBoosters() => GetAvailableWeaponIdList().ForEach(
        static weaponId => UserSettings.Instance.Store.DeleteKey(WeaponKeys.GetBoostersKey(weaponId)));

    // Highest and lowest values of all weapons: without upgrades, and with all upgrades
    public float GetMaxShellDamageInAllTanks() => Weapons.All.Max(static weapon => weapon.StartSettings.ShellDamage);
    public float GetMaxShotPerMinuteInAllTanks() => Weapons.All.Max(static weapon => weapon.StartSettings.ShotsPerMinute);
    public float GetMinShellDamageInAllTanks() => Weapons.All.Min(static weapon => weapon.StartSettings.ShellDamage);
    public float GetMinShotPerMinuteInAllTanks() => Weapons.All.Min(static weapon => weapon.StartSettings.ShotsPerMinute);
    public float GetMaxShellDamageInAllTanksMaxSettings() => Weapons.All.Max(static weapon => weapon.MaxSettings.ShellDamage);
    public float GetMaxShotPerMinuteInAllTanksMaxSettings() => Weapons.All.Max(static weapon => weapon.MaxSettings.ShotsPerMinute);

    public void LogMaxValue()
    {
        FWDebug.Log("Max ShotPerMinute:", GetMaxShotPerMinuteInAllTanksMaxSettings());
        FWDebug.Log("Max ShellDamage:", GetMaxShellDamageInAllTanksMaxSettings());
    }

    // Highest and lowest values in the league that a weapon belongs to
    public int GetMaxDamagePerHitInLeague(int weaponId) => League(weaponId).Max(static weapon => weapon.MaxSettings.weaponDamagePerHit);
    public int GetMaxCapacityInLeague(int weaponId) => League(weaponId).Max(static weapon => weapon.MaxSettings.Capacity);
    /// <summary>
    /// Despite the name, this is a spread. The lowest value is taken from fully upgraded weapons
    /// and the highest, below, from weapons without upgrades, so the two span the range that
    /// upgrades cover.
    /// </summary>
    public int GetMinAccuracyInLeague(int weaponId) => League(weaponId).Min(static weapon => weapon.MaxSettings.Spread);
    public int GetMaxAccuracyInLeague(int weaponId) => League(weaponId).Max(static weapon => weapon.StartSettings.Spread);
    public int GetMinReloadTimeInLeague(int weaponId) => League(weaponId).Min(static weapon => weapon.MaxSettings.ReloadTime);
    public int GetMaxFireRateInLeague(int weaponId) => League(weaponId).Max(static weapon => weapon.MaxSettings.weaponFireRate);
    /// <summary>
    /// Filters by league alone, so cannons and rocket launchers are compared with each other. A
    /// weapon from the catalogue is part of its own league, which keeps the sequence from being
    /// empty; Max and Min would throw on an empty one.
    /// </summary>
    private static IEnumerable<WeaponParameters> League(int weaponId) =>
        Weapons.All.Where(weapon => weapon.League == Weapons.Get(weaponId).League);
}
