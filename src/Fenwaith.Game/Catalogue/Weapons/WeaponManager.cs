namespace Fenwaith.Game;

/// <summary>
/// Looks up weapons and their properties in the catalogue, by ID. See WeaponManager.Profile.cs for the weapons that the player owns.
/// </summary>
public sealed partial class WeaponManager
{
    public const int AlwaysUnlockedWeaponId = 1010101, AlwaysUnlockedSecondaryWeaponId = 1010102;
    private const string UnknownName = "NA";

    private static readonly Dictionary<int, WeaponParameters> _weapons = Weapons.All.ToDictionary(static weapon => weapon.GetWeaponID());

    private WeaponManager() { }

    public static WeaponManager Instance { get; } = new();

    public bool IsWeaponIdValid(int weaponId) => _weapons.ContainsKey(weaponId);

    /// <summary>Returns the weapon with this ID. For an unknown ID, returns the cannon that every player starts with.</summary>
    public WeaponParameters GetWeapon(int weaponId) => _weapons.GetValueOrDefault(weaponId, Weapons.MosquitoCannon);

    public string ResolveNameById(int weaponId) => _weapons.GetValueOrDefault(weaponId)?.Name ?? UnknownName;
    public int ResolveTierById(int weaponId) => _weapons.GetValueOrDefault(weaponId)?.Tier ?? 0;

    /// <summary>Path of the weapon's template. A rocket launcher has none, so only the folder is returned.</summary>
    public string ResolveTankResourcePathById(int weaponId) => GetWeapon(weaponId).TemplatePath;
    public string ResolveWeaponIconResourcePathById(int weaponId) => _weapons.GetValueOrDefault(weaponId)?.TemplateIconPath ?? "";
    public string ResolveTemplateNameByPath(string path) => path[(path.LastIndexOf('/') + 1)..];
    public string ResolveTemplateNameById(int weaponId) => ResolveTemplateNameByPath(ResolveTankResourcePathById(weaponId));

    public int ResolveIdByTemplateName(string templateName) =>
        Weapons.All.FirstOrDefault(weapon => ResolveTemplateNameByPath(weapon.TemplatePath) == templateName)?.GetWeaponID() ?? 0;

    public int ResolveIdByName(string weaponName) =>
        Weapons.All.FirstOrDefault(weapon => weapon.Name == weaponName)?.GetWeaponID() ?? AlwaysUnlockedWeaponId;

    public WeaponSettings GetStartTankSettingsById(int weaponId) => GetWeapon(weaponId).StartSettings;
    public WeaponSettings GetMaxTankSettingsById(int weaponId) => GetWeapon(weaponId).MaxSettings;

    public List<int> GetAvailableWeaponIdList() => GetWeaponIds(static _ => true);
    public List<int> GetWeaponIDList() => GetAvailableWeaponIdList();
    public List<string> GetWeaponNameList() => [.. Weapons.All.Select(static weapon => weapon.Name)];
    public List<int> GetPrimaryWeaponLeagueIDList(int league) => GetWeaponIds(weapon => !weapon.IsRocket && weapon.League == league);
    public List<int> GetPrimaryWeaponTierIDList(int tier) => GetWeaponIds(weapon => !weapon.IsRocket && weapon.Tier == tier);

    /// <summary>Price of a weapon in coins: half the price of a vehicle of the same tier.</summary>
    public int GetWeaponPrice(int weaponId)
    {
        var vehiclePrice = TankManager.Instance.GetTankPriceByTier(ResolveTierById(weaponId));
        return (int)(vehiclePrice * StaticIdentifiers.WeaponPriceCoef);
    }

    private static List<int> GetWeaponIds(Func<WeaponParameters, bool> predicate) =>
        [.. Weapons.All.Where(predicate).Select(static weapon => weapon.GetWeaponID())];

    // Highest and lowest values among all weapons, which the scales in the menus use as limits
    public float GetMaxShellDamageInAllTanksMaxSettings() => Weapons.All.Max(static weapon => weapon.MaxSettings.ShellDamage);
    public float GetMaxShotPerMinuteInAllTanksMaxSettings() => Weapons.All.Max(static weapon => weapon.MaxSettings.ShotsPerMinute);
    public float GetMaxShellDamageInAllTanks() => Weapons.All.Max(static weapon => weapon.StartSettings.ShellDamage);
    public float GetMaxShotPerMinuteInAllTanks() => Weapons.All.Max(static weapon => weapon.StartSettings.ShotsPerMinute);
    public float GetMinShellDamageInAllTanks() => Weapons.All.Min(static weapon => weapon.StartSettings.ShellDamage);
    public float GetMinShotPerMinuteInAllTanks() => Weapons.All.Min(static weapon => weapon.StartSettings.ShotsPerMinute);

    public void LogMaxValue()
    {
        FWDebug.Log("Max ShotPerMinute:", GetMaxShotPerMinuteInAllTanksMaxSettings());
        FWDebug.Log("Max ShellDamage:", GetMaxShellDamageInAllTanksMaxSettings());
    }

    // Highest and lowest values in the league that a weapon belongs to
    public int GetMaxDamagePerHitInLeague(int weaponId) => League(weaponId).Max(static weapon => weapon.MaxSettings.weaponDamagePerHit);
    public int GetMaxCapacityInLeague(int weaponId) => League(weaponId).Max(static weapon => weapon.MaxSettings.Capacity);
    public int GetMinAccuracyInLeague(int weaponId) => League(weaponId).Min(static weapon => weapon.MaxSettings.weaponAccuracy);
    public int GetMaxAccuracyInLeague(int weaponId) => League(weaponId).Max(static weapon => weapon.StartSettings.weaponAccuracy);
    public int GetMinReloadTimeInLeague(int weaponId) => League(weaponId).Min(static weapon => weapon.MaxSettings.ReloadTime);
    public int GetMaxFireRateInLeague(int weaponId) => League(weaponId).Max(static weapon => weapon.MaxSettings.weaponFireRate);

    private IEnumerable<WeaponParameters> League(int weaponId) => Weapons.All.Where(weapon => weapon.League == GetWeapon(weaponId).League);
}
