namespace Fenwaith.Game;

/// <summary>The weapons as the player has them.</summary>
public sealed partial class WeaponManager
{
    /// <summary>The numbers with which the player's weapon enters a battle, before boosters. The caller may change them.</summary>
    public WeaponSettings GetCurrentWeaponSettingsById(int weaponId, bool is_rocket)
    {
        var (model, upgrades) = (GetWeapon(weaponId), new WeaponUpgrades(weaponId));
        var (start, full) = (model.StartSettings, model.MaxSettings);
        var (weapon, missiles) = (upgrades.NormalizedWeaponLevel, upgrades.NormalizedMissilesLevel);
        var damage = is_rocket ? missiles : weapon;
        return new()
        {
            Level = upgrades.WeaponLevel,
            ShellDamageMin = MathUtils.Lerp(start.ShellDamageMin, full.ShellDamageMin, damage),
            ShellDamageMax = MathUtils.Lerp(start.ShellDamageMax, full.ShellDamageMax, damage),
            weaponDamagePerHit = MathUtils.Lerp(start.weaponDamagePerHit, full.weaponDamagePerHit, damage),
            ShotsPerMinute = start.ShotsPerMinute + (full.ShotsPerMinute - start.ShotsPerMinute) * weapon,
            weaponFireRate = MathUtils.Lerp(start.weaponFireRate, full.weaponFireRate, weapon),
            weaponAccuracy = MathUtils.Lerp(start.weaponAccuracy, full.weaponAccuracy, weapon),
            Capacity = MathUtils.Lerp(start.Capacity, full.Capacity, missiles),
            ReloadTime = MathUtils.Lerp(start.ReloadTime, full.ReloadTime, missiles),
        };
    }

    public bool IsWeaponPurchased(int weaponId) => WeaponUpgrades.IsWeaponPurchased(weaponId);
    public List<int> GetPurchasedWeaponIDList() => Ids(static weapon => WeaponUpgrades.IsWeaponPurchased(weapon.GetWeaponID()));
    public int PurchasedWeapons => GetPurchasedWeaponIDList().Count;
    public int PurchasedPrimaryWeapons => GetPurchasedWeaponIDList().Count(weaponId => !GetWeapon(weaponId).IsRocket);
    public int GetAllUpgrades() => GetPurchasedWeaponIDList().Sum(WeaponUpgrades.GetAllUpgrades);

    /// <summary>Ends the upgrades whose time has come.</summary>
    public void WeaponUpgradeControl()
    {
        foreach (var weaponId in GetPurchasedWeaponIDList())
        {
            if (new WeaponUpgrades(weaponId).CompleteUpgrade()) BackEndManager.Instance?.UploadWeaponUpgrades(weaponId);
        }
    }

    public int GetAllBattles() => Total("battles = ", static stats => stats.Battles);
    public int GetAllWinBattles() => Total("win battles = ", static stats => stats.Wins);
    public int GetAllDamage() => Total("all damages = ", static stats => stats.Damage);
    public int GetAllKillsTank() => Total("kills tank = ", static stats => stats.Kills);

    private int Total(string label, Func<WeaponStats, int> count)
    {
        var total = GetAvailableWeaponIdList().Sum(weaponId => count(new WeaponStats(weaponId)));
        FWDebug.Log(string.Create(CultureInfo.InvariantCulture, $"{label}{total}"));
        return total;
    }
}
