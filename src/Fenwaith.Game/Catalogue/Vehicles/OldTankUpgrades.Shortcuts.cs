namespace Fenwaith.Game;

// Short names for the levels and prices of each kind of upgrade
public sealed partial class OldTankUpgrades
{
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
