namespace Fenwaith.Game;

/// <summary>
/// A vehicle's upgrades in the old upgrade system, which had five upgrades with up to 40 levels at fixed prices. Both systems share the
/// same profile keys. The game itself uses <see cref="TankUpgrades"/>.
/// </summary>
public sealed class OldTankUpgrades(int tankId, ProfileStore store)
{
    public enum DaoKeyEnum { FirePower, Protection, Mobility, ViewRange, Crew, ShopBullet }

    public const int MaxLevel = 40, MaxPurchasableTier = 7, DefaultLevelValue = 1, DefaultShopValue = 0;
    public const float NextUpgradePricePercent = 0.01f;

    // Each of these tables has one value per tier, starting with tier 1. The last value also applies to all higher tiers.
    private static readonly int[] _vehiclePrices = [30000, 80000, 120000, 180000, 330000, 390000, 700000];
    private static readonly int[] _upgradePrices = [1000, 2000, 3000, 4000, 5000, 4500, 6000];
    private static readonly int[] _experiencePrices = [500, 1400, 2100, 3200, 4800, 6200, 10000];

    private static readonly DaoKeyEnum[] _levelKeys =
        [DaoKeyEnum.FirePower, DaoKeyEnum.Protection, DaoKeyEnum.Mobility, DaoKeyEnum.ViewRange, DaoKeyEnum.Crew];

    private readonly int _tier = Tanks.GetTier(tankId);

    public int TankId { get; } = tankId;
    public string DaoPurchasedKey => VehicleKeys.GetOwnedKey(TankId);
    public IReadOnlyList<string> DaoUpgradesKeyList => [.. Enum.GetValues<DaoKeyEnum>().Select(daoLevelKey)];

    public int TankPriceCoins => GetTierValue(_vehiclePrices);
    public int BaseUpgradePrice => GetTierValue(_upgradePrices);
    public int TankPriceXp => GetTierValue(_experiencePrices);

    public float TotalUpgradesNormalized()
    {
        float sum = 0;
        foreach (var upgradeKey in _levelKeys) sum += GetNormalizedLevel(Level(upgradeKey));
        return sum / _levelKeys.Length;
    }

    public bool IsAtLeastMidUpgraded() => TotalUpgradesNormalized() >= 0.5f;
    public bool IsTankPurchasable() => _tier <= MaxPurchasableTier;
    public bool IsTankPurchased() => IsTankPurchasable() && store.ReadBool(DaoPurchasedKey, defaultValue: false);

    /// <summary>Price of the next level in coins, or 0 if there is none.</summary>
    public int GetUpgradePrice(int level)
    {
        if (level >= MaxLevel) return 0;
        var increasePerLevel = (int)MathF.Round(BaseUpgradePrice * NextUpgradePricePercent);
        return BaseUpgradePrice + (level - 1) * increasePerLevel;
    }

    public bool HasAnyDaoRecord() => store.IsSet(DaoPurchasedKey) || _levelKeys.Any(upgradeKey => store.IsSet(daoLevelKey(upgradeKey)));

    private string daoLevelKey(DaoKeyEnum upgradeKey) => VehicleKeys.GetLevelKey(TankId, (int)upgradeKey);

    // A damaged level is stored as 0 by TankUpgrades. The old system had no level 0, so it becomes the lowest level here.
    private int Level(DaoKeyEnum upgradeKey) => ClampLevel(store.ReadInt(daoLevelKey(upgradeKey), 0));
    private void SetLevel(DaoKeyEnum upgradeKey, int level) => store.WriteInt(daoLevelKey(upgradeKey), ClampLevel(level));
    private int GetTierValue(int[] values) => values[_tier is >= 1 and <= 6 ? _tier - 1 : ^1];

    private static int ClampLevel(int level) => Math.Clamp(level, DefaultLevelValue, MaxLevel);
    private static float GetNormalizedLevel(int level) => level < 2 ? 0 : Math.Clamp((float)level / MaxLevel, 0, 1);

    public OldTankUpgrades(int tankId) : this(tankId, UserSettings.Instance.daoManager) { }

    public int FirePowerLevel { get => Level(DaoKeyEnum.FirePower); set => SetLevel(DaoKeyEnum.FirePower, value); }
    public int ProtectionLevel { get => Level(DaoKeyEnum.Protection); set => SetLevel(DaoKeyEnum.Protection, value); }
    public int MobilityLevel { get => Level(DaoKeyEnum.Mobility); set => SetLevel(DaoKeyEnum.Mobility, value); }
    public int ViewRangeLevel { get => Level(DaoKeyEnum.ViewRange); set => SetLevel(DaoKeyEnum.ViewRange, value); }
    public int CrewLevel { get => Level(DaoKeyEnum.Crew); set => SetLevel(DaoKeyEnum.Crew, value); }

    public int ShopBullet
    {
        get => store.ReadInt(daoLevelKey(DaoKeyEnum.ShopBullet), DefaultShopValue);
        set => store.WriteInt(daoLevelKey(DaoKeyEnum.ShopBullet), value);
    }

    public bool IsMaxFirePowerLevel => FirePowerLevel >= MaxLevel;
    public bool IsMaxProtectionLevel => ProtectionLevel >= MaxLevel;
    public bool IsMaxMobilityLevel => MobilityLevel >= MaxLevel;
    public bool IsMaxViewRangeLevel => ViewRangeLevel >= MaxLevel;
    public bool IsMaxCrewLevel => CrewLevel >= MaxLevel;

    public float NormalizedFirePowerLevel => GetNormalizedLevel(FirePowerLevel);
    public float NormalizedProtectionLevel => GetNormalizedLevel(ProtectionLevel);
    public float NormalizedMobilityLevel => GetNormalizedLevel(MobilityLevel);
    public float NormalizedViewRangeLevel => GetNormalizedLevel(ViewRangeLevel);
    public float NormalizedCrewLevel => GetNormalizedLevel(CrewLevel);

    public int FirePowerCost => GetUpgradePrice(FirePowerLevel);
    public int ProtectionCost => GetUpgradePrice(ProtectionLevel);
    public int MobilityCost => GetUpgradePrice(MobilityLevel);
    public int ViewRangeCost => GetUpgradePrice(ViewRangeLevel);
    public int CrewCost => GetUpgradePrice(CrewLevel);

    public void PurchaseTank() => store.WriteBool(DaoPurchasedKey, value: true);
    public void SellTank() => store.WriteBool(DaoPurchasedKey, value: false);
}
