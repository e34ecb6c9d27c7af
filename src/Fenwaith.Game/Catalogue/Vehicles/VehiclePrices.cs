namespace Fenwaith.Game;

/// <summary>Prices in coins, which only depend on the tier. The server can change them without a new version of the game.</summary>
public static class VehiclePrices
{
    public const string PreferencePrefix = "TierPrice";
    public const float WeaponPriceFraction = 0.5f;

    private const int PriceAboveMaxTier = 12150000;

    private static readonly int[] _defaultPrices = [6000, 12000, 60000, 180000, 540000, 1200000, 1800000, 3240000, 6075000, 9750000];
    private static readonly string[] _preferenceKeys = [.. Enumerable.Range(0, 13).Select(static tier => $"{PreferencePrefix}{tier}")];

    /// <summary>Price of a vehicle. The prices of upgrades and weapons are calculated from it.</summary>
    public static int GetPrice(int tier)
    {
        var defaultPrice = tier >= 1 && tier <= _defaultPrices.Length ? _defaultPrices[tier - 1] : PriceAboveMaxTier;
        var canBeChanged = tier >= 0 && tier < _preferenceKeys.Length;
        return canBeChanged ? Preferences.GetInteger(_preferenceKeys[tier], defaultPrice) : defaultPrice;
    }

    /// <summary>Price of a vehicle of the tier after this one. The price above the last tier only serves to calculate others.</summary>
    public static int GetNextPrice(int tier) => GetPrice(Math.Clamp(tier + 1, 1, _defaultPrices.Length + 1));

    public static int GetWeaponPrice(int tier) => (int)(GetPrice(tier) * WeaponPriceFraction);

    /// <summary>Stores a price that the server has sent. It also applies to later runs.</summary>
    internal static void Store(int tier, int coins)
    {
        if (tier >= 0 && tier < _preferenceKeys.Length) Preferences.Set(_preferenceKeys[tier], coins);
    }

    internal static void Reset()
    {
        foreach (var key in _preferenceKeys) Preferences.Delete(key);
    }
}
