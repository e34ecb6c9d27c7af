namespace Fenwaith.Game;

/// <summary>Handles buying the vehicle, its parts and its weapons.</summary>
public sealed partial class TankUpgrades
{
    /// <summary>ID of the cannon that the player has chosen, or -1 for none.</summary>
    public int WeaponPrimaryID
    {
        get => _primaryWeaponId;
        set => Store.WriteInt(daoWeaponPrimaryKey(tankId), _primaryWeaponId = value);
    }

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
        FWDebug.Log(string.Create(CultureInfo.InvariantCulture, $"{reason}{_secondaryWeaponId}"));
    }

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
            FirePowerLevel = ProtectionLevel = MobilityLevel = ViewRangeLevel = CrewLevel = UpgradePrices.MaxLevel;
            WeaponPrimaryID = tank.DefaultPrimaryWeapon;
            WeaponSecondaryID = tank.DefaultSecondaryWeapon;
            BackEndManager.Instance?.UploadTankUpgrades(tankId);
        }
        if (BackEndManager.IsReady && tankId != TankManager.AlwaysUnlockedTankId) BackEndManager.Instance?.PurchaseTank(tankId);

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
            BackEndManager.Instance?.UploadWeaponUpgrades(weaponId);
        }
        return true;
    }

    /// <summary>Only marks the vehicle as owned, without giving the player its weapons.</summary>
    public void PurchaseTestTank() => Store.WriteBool(DaoTankPurchasedKey(tankId), value: true);
    public void DeleteTankPurchase() => Store.DeleteKey(DaoTankPurchasedKey(tankId));

    public void DeleteAllUpgrades()
    {
        DeleteKeys();
        Store.DeleteKey(daoWeaponPrimaryKey(tankId));
        Store.DeleteKey(daoWeaponSecondaryKey(tankId));
    }

    /// <summary>Marks a part of an upgrade as bought, together with all parts before it.</summary>
    public void PurchaseUpgrade(int index, TankUpgradeEnum upgrade)
    {
        if (GetItemKeyNumber(upgrade) is { } keyNumber) SetItem(keyNumber, Math.Max(index, Item(keyNumber)));
    }

    public bool IsUpgradePurchased(int index, TankUpgradeEnum upgrade) =>
        GetItemKeyNumber(upgrade) is { } keyNumber && Item(keyNumber) >= index;

    private static int? GetItemKeyNumber(TankUpgradeEnum upgrade) => upgrade switch
    {
        TankUpgradeEnum.Shield => 25,
        TankUpgradeEnum.Engine => 26,
        TankUpgradeEnum.Range => 27,
        _ => null,
    };
}
