using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// What the player owns of one vehicle: the vehicle itself, its weapons and its upgrades. See TankUpgrades.Levels.cs for the single levels.
/// </summary>
public sealed partial class TankUpgrades : UpgradeRecord<TankUpgrades.DaoKeyEnum>
{
    /// <summary>Numbers that identify values in the profile's keys. Never change one.</summary>
    public enum DaoKeyEnum
    {
        FirePower, Protection, Mobility, ViewRange, Crew,
        Shield = 14, ShieldHP, ShieldRicochet, ShieldHitAbsorption,
        Engine, EngineSpeed, EngineFlammability, EngineCannonTurretSpeed,
        Range, RangeRange, RangeZoom,
        ShieldMaxPurchased, EngineMaxPurchased, RangeMaxPurchased, weaponId,
    }

    private const int NoWeaponId = -1;

    private static readonly UpgradeKeys<DaoKeyEnum>.KeyBuilder _keyBuilder =
        new(VehicleKeys.GetLevelKey, VehicleKeys.GetPartsKey, VehicleKeys.GetLastLevelKey, VehicleKeys.GetEndTimeKey);

    private static readonly DaoKeyEnum[] _mainLevels =
        [DaoKeyEnum.FirePower, DaoKeyEnum.Protection, DaoKeyEnum.Mobility, DaoKeyEnum.ViewRange, DaoKeyEnum.Crew];

    private static readonly DaoKeyEnum[] _levels =
    [
        DaoKeyEnum.Shield, DaoKeyEnum.ShieldHP, DaoKeyEnum.ShieldRicochet, DaoKeyEnum.ShieldHitAbsorption,
        DaoKeyEnum.Engine, DaoKeyEnum.EngineSpeed, DaoKeyEnum.EngineFlammability, DaoKeyEnum.EngineCannonTurretSpeed,
        DaoKeyEnum.Range, DaoKeyEnum.RangeRange, DaoKeyEnum.RangeZoom, .. _mainLevels,
    ];

    private static readonly DaoKeyEnum[] _partCounts =
        [DaoKeyEnum.ShieldMaxPurchased, DaoKeyEnum.EngineMaxPurchased, DaoKeyEnum.RangeMaxPurchased];

    private static readonly DaoKeyEnum[] _timers = [DaoKeyEnum.Shield, DaoKeyEnum.Engine, DaoKeyEnum.Range];

    private static readonly UpgradeGroup _shieldGroup = new(DaoKeyEnum.Shield, DaoKeyEnum.ShieldMaxPurchased,
        DaoKeyEnum.Protection, DaoKeyEnum.ShieldHitAbsorption, DaoKeyEnum.ShieldHP, DaoKeyEnum.ShieldRicochet);
    private static readonly UpgradeGroup _engineGroup = new(DaoKeyEnum.Engine, DaoKeyEnum.EngineMaxPurchased,
        DaoKeyEnum.Mobility, DaoKeyEnum.EngineSpeed, DaoKeyEnum.EngineFlammability, DaoKeyEnum.EngineCannonTurretSpeed);
    private static readonly UpgradeGroup _rangeGroup = new(DaoKeyEnum.Range, DaoKeyEnum.RangeMaxPurchased,
        DaoKeyEnum.ViewRange, DaoKeyEnum.RangeRange, DaoKeyEnum.RangeZoom);

    private int _primaryWeaponId, _secondaryWeaponId;

    public TankUpgrades(int tankId) : base(Keys(tankId), _levels, _partCounts, _timers, $"  tankId: {tankId}")
    {
        this.tankId = tankId;
        WeaponPrimaryID = Store.ReadInt(daoWeaponPrimaryKey(tankId), NoWeaponId);
        WeaponSecondaryID = Store.ReadInt(daoWeaponSecondaryKey(tankId), NoWeaponId);
    }

    public int tankId { get; }

    // ---- weapons ----

    /// <summary>ID of the cannon that the player has chosen, or -1 for none.</summary>
    public int WeaponPrimaryID
    {
        get => _primaryWeaponId;
        set => Store.WriteInt(daoWeaponPrimaryKey(tankId), _primaryWeaponId = value);
    }

    /// <summary>Stores the player's choice of a cannon. The ID is -1 to remove the current cannon.</summary>
    public void MountCannon(int weaponId) => WeaponPrimaryID = weaponId;

    /// <summary>
    /// ID of the rocket launcher. A vehicle always has one, so a missing or unknown launcher is replaced with the one that comes with the
    /// vehicle.
    /// </summary>
    public int WeaponSecondaryID
    {
        get
        {
            if (_secondaryWeaponId == NoWeaponId) MountDefaultLauncher("(secondary_weaponID == -1)");
            else if (!WeaponManager.Instance.IsWeaponIdValid(_secondaryWeaponId)) MountDefaultLauncher("Weapon not valid");
            return _secondaryWeaponId;
        }
        set => Store.WriteInt(daoWeaponSecondaryKey(tankId), _secondaryWeaponId = value);
    }

    private void MountDefaultLauncher(string reason)
    {
        WeaponSecondaryID = TankManager.Instance.GetSecondaryWeaponId(tankId);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{reason}{_secondaryWeaponId}"));
    }

    // ---- buying the vehicle ----

    public int TankPriceCoins => TankManager.Instance.GetTankPrice(tankId);
    public bool IsTankPurchased() => IsTankPurchased(tankId);
    public static bool IsTankPurchased(int tankId) => Store.ReadBool(DaoTankPurchasedKey(tankId), defaultValue: false);
    public bool IsTankPurchasable() => true;

    /// <summary>Gives the vehicle and its weapons to the player. The caller has to charge the price first.</summary>
    public void PurchaseTank()
    {
        if (IsTankPurchased()) return;
        PurchaseTestTank();
        var tank = TankManager.Instance.GetTank(tankId);
        if (tank.IsAceTank)
        {
            foreach (var level in _mainLevels) SetLevel(level, UpgradePrices.MaxLevel);
            WeaponPrimaryID = tank.DefaultPrimaryWeapon;
            WeaponSecondaryID = tank.DefaultSecondaryWeapon;
            BackEndManager.Instance?.Purchases.UploadVehicleUpgrades(tankId);
        }
        if (BackEndManager.IsReady && tankId != TankManager.AlwaysUnlockedTankId) BackEndManager.Instance?.Purchases.ReportVehicle(tankId);

        var isCannonNew = TryGiveWeapon(tank.DefaultPrimaryWeapon, tank.IsAceTank);
        if (isCannonNew || WeaponPrimaryID <= 0) WeaponPrimaryID = tank.DefaultPrimaryWeapon;
        if (TryGiveWeapon(tank.DefaultSecondaryWeapon, tank.IsAceTank)) WeaponSecondaryID = tank.DefaultSecondaryWeapon;
    }

    /// <returns>Whether the weapon is new to the player.</returns>
    private static bool TryGiveWeapon(int weaponId, bool isFullyUpgraded)
    {
        var weapon = new WeaponUpgrades(weaponId);
        if (weapon.IsWeaponPurchased()) return false;
        weapon.PurchaseWeapon();
        if (isFullyUpgraded)
        {
            weapon.WeaponLevel = UpgradePrices.MaxLevel;
            BackEndManager.Instance?.Purchases.UploadWeaponUpgrades(weaponId);
        }
        return true;
    }

    /// <summary>Only marks the vehicle as owned, without giving the player its weapons.</summary>
    public void PurchaseTestTank() => Store.WriteBool(DaoTankPurchasedKey(tankId), value: true);
    public void DeleteTankPurchase() => Store.DeleteKey(DaoTankPurchasedKey(tankId));

    // ---- upgrading the vehicle ----

    private static UpgradeGroup? FindGroup(TankUpgradeEnum upgrade) => upgrade switch
    {
        TankUpgradeEnum.Shield => _shieldGroup,
        TankUpgradeEnum.Engine => _engineGroup,
        TankUpgradeEnum.Range => _rangeGroup,
        _ => null,
    };

    /// <summary>Level of an upgrade that consists of parts. 0 for other kinds.</summary>
    public int GetLevel(TankUpgradeEnum upgrade) => FindGroup(upgrade) is { } group ? GetLevel(group.MainLevel) : 0;

    /// <summary>End time of the running upgrade. In the year 9999 if no upgrade of this kind is running.</summary>
    public DateTime GetEndTime(TankUpgradeEnum upgrade) => FindGroup(upgrade) is { } group ? GetEndTime(group.Timer) : DateTime.MaxValue;

    public void SetEndTime(TankUpgradeEnum upgrade, DateTime endTime)
    {
        if (FindGroup(upgrade) is { } group) SetEndTime(group.Timer, endTime);
    }

    private int GetCost(TankUpgradeEnum upgrade, int level) => new TankUpgradeManager(tankId).GetPrice(upgrade, level);

    /// <summary>Price in coins for a single part of an upgrade.</summary>
    public int GetItemPrice(TankUpgradeEnum upgrade, int max_count, int index, int tankId) => FindGroup(upgrade) is { } group
        ? new TankUpgradeManager(tankId).GetItemPrice(upgrade, GetLevel(group.MainLevel))
        : StaticIdentifiers.RoundPrice(0);

    /// <summary>Marks a part of an upgrade as bought, together with all parts before it.</summary>
    public void PurchaseUpgrade(int index, TankUpgradeEnum upgrade)
    {
        if (FindGroup(upgrade) is { } group) SetPartCount(group.PartCount, Math.Max(index, GetPartCount(group.PartCount)));
    }

    public bool IsUpgradePurchased(int index, TankUpgradeEnum upgrade) =>
        FindGroup(upgrade) is { } group && GetPartCount(group.PartCount) >= index;

    /// <summary>Finishes all upgrades whose time is up.</summary>
    /// <returns>Whether any upgrade was finished.</returns>
    public bool CompleteUpgrades()
    {
        var isEngineCompleted = CompleteUpgrade(TankUpgradeEnum.Engine);
        var isRangeCompleted = CompleteUpgrade(TankUpgradeEnum.Range);
        var isShieldCompleted = CompleteUpgrade(TankUpgradeEnum.Shield);
        return isEngineCompleted || isRangeCompleted || isShieldCompleted;
    }

    /// <summary>Finishes an upgrade if its time is up.</summary>
    public bool CompleteUpgrade(TankUpgradeEnum upgrade) =>
        FindGroup(upgrade) is { } group && TryCompleteUpgrade(group.Timer, group.Levels);

    public int TotalPurchasedUpgrades => ProtectionLevel + MobilityLevel + ViewRangeLevel;
    public int TotalPossibleUpgrades => TankUpgradeManager.TotalPossibleUpgrades;
    public int GetAllUpgrades() => _mainLevels.Sum(GetLevel);

    /// <summary>Sum of a vehicle's main levels, read from the profile.</summary>
    public static int GetAllUpgrades(int tankId) => _mainLevels.Sum(level => ReadLevel(Keys(tankId), level));

    public bool IsFullUpgrade() => _mainLevels.All(IsMaxLevel);
    public float TotalUpgradesNormalized() => (NormalizedShieldLevel + NormalizedEngineLevel + NormalizedRangeLevel) / 3;
    public bool IsAtLeastMidUpgraded() => TotalUpgradesNormalized() >= 0.5f;

    // ---- the profile's keys ----

    public static string DaoTankPurchasedKey(int tankId) => VehicleKeys.GetOwnedKey(tankId);
    public static string daoUpgradePurchasedKey(int tankId, DaoKeyEnum daoKey) => Keys(tankId).PartCount(daoKey);
    public static string daoLastUpgradeTimeKey(int tankId, DaoKeyEnum daoKey) => Keys(tankId).EndTime(daoKey);
    public static string daoWeaponPrimaryKey(int tankId) => VehicleKeys.GetCannonKey(tankId);
    public static string daoWeaponSecondaryKey(int tankId) => VehicleKeys.GetLauncherKey(tankId);

    /// <summary>Profile keys that a backup includes for a vehicle, besides the key that says whether the player owns it.</summary>
    public static List<string> DaoUpgradesKeyList(int tankId)
    {
        var keys = Keys(tankId);
        return
        [
            keys.Level(DaoKeyEnum.Protection), keys.Level(DaoKeyEnum.Mobility), keys.Level(DaoKeyEnum.ViewRange),
            daoWeaponPrimaryKey(tankId), daoWeaponSecondaryKey(tankId),
            .. _timers.Select(keys.EndTime), .. _partCounts.Select(keys.PartCount),
        ];
    }

    public bool HasAnyDaoRecord() => Store.IsSet(DaoTankPurchasedKey(tankId)) || HasAnyKey();

    public void DeleteAllUpgrades()
    {
        DeleteKeys();
        Store.DeleteKey(daoWeaponPrimaryKey(tankId));
        Store.DeleteKey(daoWeaponSecondaryKey(tankId));
    }

    private static UpgradeKeys<DaoKeyEnum> Keys(int tankId) => _keyBuilder.GetKeys(tankId);

    /// <summary>The values that belong to an upgrade of the vehicle.</summary>
    /// <param name="Timer">The value that has the end time of the running upgrade.</param>
    /// <param name="PartCount">The value that counts the bought parts.</param>
    /// <param name="Levels">The levels that an upgrade raises. The first one determines the vehicle's values and the price.</param>
    private sealed record UpgradeGroup(DaoKeyEnum Timer, DaoKeyEnum PartCount, params DaoKeyEnum[] Levels)
    {
        public DaoKeyEnum MainLevel => Levels[0];
    }
}
