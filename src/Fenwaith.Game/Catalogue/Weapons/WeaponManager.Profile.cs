namespace Fenwaith.Game;

/// <summary>The player's weapons: which ones they own, and their upgrades and statistics.</summary>
public sealed partial class WeaponManager
{
    /// <summary>Values of the player's weapon with its upgrades, but without boosters.</summary>
    public WeaponSettings GetCurrentWeaponSettingsById(int weaponId) =>
        GetWeaponSettings(weaponId, new WeaponUpgrades(weaponId).WeaponLevel);

    /// <summary>Values of a weapon as shown in the garage. A weapon that comes with all upgrades is shown fully upgraded.</summary>
    public WeaponSettings GetShownWeaponSettingsById(int weaponId) =>
        ComesFullyUpgraded(weaponId) ? GetWeaponSettings(weaponId, UpgradePrices.MaxLevel) : GetCurrentWeaponSettingsById(weaponId);

    /// <summary>
    /// Whether the player will get this weapon with all upgrades, because it belongs to an elite vehicle. False for weapons that they
    /// already own.
    /// </summary>
    public bool ComesFullyUpgraded(int weaponId) => GetWeapon(weaponId).IsAceTank && !WeaponUpgrades.IsWeaponPurchased(weaponId);

    /// <summary>Values of a weapon with the given upgrade level.</summary>
    public WeaponSettings GetWeaponSettings(int weaponId, int level)
    {
        var weapon = GetWeapon(weaponId);
        var (minSettings, maxSettings, progress) = (weapon.StartSettings, weapon.MaxSettings, UpgradePrices.GetProgress(level));
        return new()
        {
            Level = level,
            ShellDamageMin = MathUtils.Lerp(minSettings.ShellDamageMin, maxSettings.ShellDamageMin, progress),
            ShellDamageMax = MathUtils.Lerp(minSettings.ShellDamageMax, maxSettings.ShellDamageMax, progress),
            weaponDamagePerHit = MathUtils.Lerp(minSettings.weaponDamagePerHit, maxSettings.weaponDamagePerHit, progress),
            ShotsPerMinute = minSettings.ShotsPerMinute + (maxSettings.ShotsPerMinute - minSettings.ShotsPerMinute) * progress,
            weaponFireRate = MathUtils.Lerp(minSettings.weaponFireRate, maxSettings.weaponFireRate, progress),
            weaponAccuracy = MathUtils.Lerp(minSettings.weaponAccuracy, maxSettings.weaponAccuracy, progress),
            Capacity = MathUtils.Lerp(minSettings.Capacity, maxSettings.Capacity, progress),
            ReloadTime = MathUtils.Lerp(minSettings.ReloadTime, maxSettings.ReloadTime, progress),
        };
    }

    public bool IsWeaponPurchased(int weaponId) => WeaponUpgrades.IsWeaponPurchased(weaponId);
    public List<int> GetPurchasedWeaponIDList() => GetWeaponIds(static weapon => WeaponUpgrades.IsWeaponPurchased(weapon.GetWeaponID()));
    public int PurchasedWeapons => GetPurchasedWeaponIDList().Count;
    public int PurchasedPrimaryWeapons => GetPurchasedWeaponIDList().Count(weaponId => !GetWeapon(weaponId).IsRocket);
    public int GetCountTankTier(int tier) => GetPurchasedWeaponIDList().Count(weaponId => ResolveTierById(weaponId) == tier);
    public int GetMaxTierInPurchasedTanks() => GetPurchasedWeaponIDList().Select(ResolveTierById).DefaultIfEmpty().Max();
    public bool HasAnyTankDaoRecord() => GetAvailableWeaponIdList().Any(static weaponId => new WeaponUpgrades(weaponId).HasAnyDaoRecord());

    /// <summary>
    /// Removes all weapons with their upgrades and boosters. The methods have the same names as those for vehicles in <see
    /// cref="TankManager"/>.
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

    public void ResetAllBoosters()
    {
        var store = UserSettings.Instance.daoManager;
        foreach (var weaponId in GetAvailableWeaponIdList()) store.DeleteKey(BoosterManagerUUI.WeaponDaoKey(weaponId));
    }

    public int GetAllUpgrades() => GetPurchasedWeaponIDList().Sum(WeaponUpgrades.GetAllUpgrades);

    /// <summary>Finishes all upgrades whose time is up, and reports them to the server.</summary>
    public void WeaponUpgradeControl()
    {
        foreach (var weaponId in GetPurchasedWeaponIDList())
        {
            if (!new WeaponUpgrades(weaponId).CompleteUpgrade()) continue;
            BackEndManager.Instance?.Purchases.UploadWeaponUpgrades(weaponId);
            AchievementController.DoAchievementStep();
        }
    }

    public int GetAllBattles() => SumAndLog("battles = ", static stats => stats.Battles);
    public int GetAllWinBattles() => SumAndLog("win battles = ", static stats => stats.Wins);
    public int GetAllDamage() => SumAndLog("all damages = ", static stats => stats.Damage);
    public int GetAllKillsTank() => SumAndLog("kills tank = ", static stats => stats.Kills);

    private int SumAndLog(string label, Func<WeaponStats, int> getCount)
    {
        var totalCount = (int)Math.Min(GetAvailableWeaponIdList().Sum(weaponId => (long)getCount(new WeaponStats(weaponId))), int.MaxValue);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{label}{totalCount}"));
        return totalCount;
    }
}
