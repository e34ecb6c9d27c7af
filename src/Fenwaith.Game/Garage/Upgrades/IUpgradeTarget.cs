namespace Fenwaith.Game;

/// <summary>
/// Something that the player can upgrade, as stored in their profile: a part of a vehicle, or a weapon. Its levels are grouped into stages,
/// which the player buys one after another.
/// </summary>
internal interface IUpgradeTarget
{
    /// <summary>Id of the weapon, or of the vehicle that the part belongs to.</summary>
    int Id { get; }
    int Level { get; }

    /// <summary>When the running upgrade ends. This is in the year 9999 if no upgrade is running.</summary>
    DateTime EndTime { get; set; }

    /// <summary>Returns the price in coins for upgrading from a level to the next one.</summary>
    int GetPrice(int level);

    /// <summary>Price of the next stage in coins.</summary>
    int StagePrice { get; }
    bool IsStageUnlocked(int stage);
    void UnlockStage(int stage);

    /// <summary>Raises the level if the time of the running upgrade is up.</summary>
    bool TryComplete();

    /// <summary>Sends the level, the stages and the running upgrade to the server.</summary>
    void Upload();
}

/// <summary>A part of a vehicle: its armour, engine or sensors.</summary>
internal sealed class VehiclePart(TankUpgrades vehicle, TankUpgradeEnum kind) : IUpgradeTarget
{
    public int Id => vehicle.tankId;
    public int Level => vehicle.GetLevel(kind);
    public DateTime EndTime { get => vehicle.GetEndTime(kind); set => vehicle.SetEndTime(kind, value); }

    public int GetPrice(int level) => new TankUpgradeManager(Id).GetPrice(kind, level);
    public int StagePrice => new TankUpgradeManager(Id).GetItemPrice(kind, Level);
    public bool IsStageUnlocked(int stage) => stage <= 1 || vehicle.IsUpgradePurchased(stage, kind);
    public void UnlockStage(int stage) => vehicle.PurchaseUpgrade(stage, kind);
    public bool TryComplete() => vehicle.CompleteUpgrade(kind);
    public void Upload() => BackEndManager.Instance?.Purchases.UploadVehicleUpgrades(Id);
}

/// <summary>A cannon, which includes all its stages, or the vehicle's rocket launcher.</summary>
internal sealed class UpgradableWeapon(int weaponId, TankUpgradeEnum kind) : IUpgradeTarget
{
    private readonly WeaponUpgrades _weapon = new(weaponId);

    public int Id => weaponId;
    public int Level => _weapon.WeaponLevel;
    public DateTime EndTime { get => _weapon.LastWeaponUpgradeTime; set => _weapon.LastWeaponUpgradeTime = value; }

    public int GetPrice(int level) => new WeaponUpgradeManager(Id).GetPrice(kind, level);
    public int StagePrice => new WeaponUpgradeManager(Id).GetItemPrice(kind, Level);
    public bool IsStageUnlocked(int stage) =>
        kind == TankUpgradeEnum.Weapon ? _weapon.IsWeaponPurchased() : stage <= 1 || _weapon.IsUpgradePurchased(stage, kind);
    public void UnlockStage(int stage) => _weapon.PurchaseUpgrade(stage, kind);
    public bool TryComplete() => _weapon.CompleteUpgrade();
    public void Upload() => BackEndManager.Instance?.Purchases.UploadWeaponUpgrades(Id);
}
