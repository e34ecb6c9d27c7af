namespace Fenwaith.Game;

/// <summary>Reports the player's new vehicles, weapons and upgrades to the server, if the current scene is connected to it.</summary>
internal sealed class ItemReports
{
    private static PurchaseReports? Purchases => BackEndManager.Instance?.Purchases;

    public void OnVehicleBought(int tankId)
    {
        if (BackEndManager.IsReady) Purchases?.ReportVehicle(tankId);
    }

    public void OnWeaponBought(int weaponId)
    {
        if (BackEndManager.IsReady) Purchases?.ReportWeapon(weaponId);
    }

    /// <summary>Called when the upgrades or the mounted weapons of a vehicle have changed.</summary>
    public void OnVehicleChanged(int tankId) => Purchases?.UploadVehicleUpgrades(tankId);
    public void OnWeaponChanged(int weaponId) => Purchases?.UploadWeaponUpgrades(weaponId);
    public void OnUpgradeSkipped(int gold) =>
        BackEndManager.Instance?.WalletReports.ReportSpending(gold, 0, ChangeAccountPrice.SkipUpgrade);
}
