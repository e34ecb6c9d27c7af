namespace Fenwaith.Game;

/// <summary>
/// Looks up vehicles and their properties in the catalogue, by ID. See TankManager.Profile.cs for the vehicles that the player owns.
/// </summary>
public sealed partial class TankManager
{
    public const int aceTankPercentBonus = 25, AlwaysUnlockedTankId = 10101;

    public const string TierPriceKey = "TierPrice";
    private const string UnknownName = "NA";

    private static readonly int[] _tierPrices = [6000, 12000, 60000, 180000, 540000, 1200000, 1800000, 3240000, 6075000, 9750000];
    private const int PriceAboveMaxTier = 12150000;

    private static readonly Dictionary<int, Tank> _tanks = Tanks.All.ToDictionary(static tank => tank.GetTankID());
    private static readonly string[] _priceKeys = [.. Enumerable.Range(0, 13).Select(static tier => $"{TierPriceKey}{tier}")];

    private TankManager() { }

    public static TankManager Instance { get; } = new();

    public bool IsTankIdValid(int tankId) => _tanks.ContainsKey(tankId);

    /// <summary>Returns the vehicle with this ID. For an unknown ID, returns the vehicle that every player starts with.</summary>
    public Tank GetTank(int tankId)
    {
        if (_tanks.TryGetValue(tankId, out var tank)) return tank;
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"Invalid tank ID:{tankId}"));
        return Tanks.Mosquito;
    }

    public string ResolveNameById(int tankId) => _tanks.GetValueOrDefault(tankId)?.Name ?? UnknownName;
    public int ResolveTierById(int tankId) => _tanks.GetValueOrDefault(tankId)?.Tier ?? 0;
    public EnumEra GetTankEra(int tankId) => _tanks.GetValueOrDefault(tankId)?.GetEra() ?? EnumEra.none;

    /// <summary>
    /// League of a vehicle, from 0 to 3. In battle, players meet others from the same league. Players from league 0 who have mounted a
    /// better cannon are matched with league 1 instead.
    /// </summary>
    public int ResolveLeagueById(int tankId) => GetLeague(ResolveTierById(tankId));
    public static int GetLeague(int tier) => tier switch { <= 1 => 0, < 4 => 1, < 7 => 2, _ => 3 };

    public string ResolveTankResourcePathById(int tankId) => GetTank(tankId).TemplatePath;
    public string ResolveTankIconResourcePathById(int tankId) => _tanks.GetValueOrDefault(tankId)?.TemplateIconPath ?? "";
    public string ResolveTemplateNameById(int tankId) => ResolveTemplateNameByPath(ResolveTankResourcePathById(tankId));
    public string ResolveTemplateNameByPath(string path) => path[(path.LastIndexOf('/') + 1)..];

    public int ResolveIdByTemplateName(string templateName) =>
        Tanks.All.FirstOrDefault(tank => ResolveTemplateNameByPath(tank.TemplatePath) == templateName)?.GetTankID() ?? 0;

    public int ResolveIdByName(string tankName) =>
        Tanks.All.FirstOrDefault(tank => tank.Name == tankName)?.GetTankID() ?? AlwaysUnlockedTankId;

    public int GetDefaultPrimaryWeapon(int tankId) =>
        _tanks.GetValueOrDefault(tankId)?.DefaultPrimaryWeapon ?? WeaponManager.AlwaysUnlockedWeaponId;

    public int GetDefaultSecondaryWeapon(int tankId) =>
        _tanks.GetValueOrDefault(tankId)?.DefaultSecondaryWeapon ?? WeaponManager.AlwaysUnlockedSecondaryWeaponId;

    public int GetSecondaryWeaponId(int tankId) => GetTank(tankId).DefaultSecondaryWeapon;

    public TankSettings GetStartTankSettingsById(int tankId) => GetTank(tankId).StartSettings;
    public TankSettings GetMaxTankSettingsById(int tankId) => GetTank(tankId).MaxSettings;

    public List<int> GetAvailableTankIdList() => [.. Tanks.All.Select(static tank => tank.GetTankID())];
    public List<int> GetTankIDList() => GetAvailableTankIdList();
    public List<string> GetTankNameList() => [.. Tanks.All.Select(static tank => tank.Name)];

    /// <summary>Price of a vehicle of this tier in coins. The prices of upgrades and weapons are calculated from it.</summary>
    public int GetTankPriceByTier(int tier)
    {
        var hasKey = tier >= 0 && tier < _priceKeys.Length;
        var key = hasKey ? _priceKeys[tier] : string.Create(CultureInfo.InvariantCulture, $"{TierPriceKey}{tier}");
        var defaultPrice = tier >= 1 && tier <= _tierPrices.Length ? _tierPrices[tier - 1] : PriceAboveMaxTier;
        return Preferences.GetInteger(key, defaultPrice);
    }

    /// <summary>Stores a price that the server has sent. It also applies to later runs.</summary>
    internal static void StorePrice(int tier, int coins)
    {
        if (tier >= 0 && tier < _priceKeys.Length) Preferences.Set(_priceKeys[tier], coins);
    }

    /// <summary>Restores the built-in prices, until the server sends others.</summary>
    internal static void ResetPrices()
    {
        foreach (var key in _priceKeys) Preferences.Delete(key);
    }

    public int GetTankPrice(int tankId) => GetTankPriceByTier(ResolveTierById(tankId));

    /// <summary>Price of a vehicle of the tier after this one. The price above the last tier only serves to calculate others.</summary>
    public int GetNextTankPrice(int tier) => GetTankPriceByTier(Math.Clamp(tier + 1, 1, _tierPrices.Length + 1));
}
