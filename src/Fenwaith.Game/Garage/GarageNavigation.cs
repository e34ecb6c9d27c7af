namespace Fenwaith.Game;

/// <summary>Leads the player from one page of the garage to another. Does nothing in scenes without these pages.</summary>
public sealed class GarageNavigation
{
    public bool IsGarageOpen => PanelSelectorInfouUI.Instance is { IsOpen: true };

    public void ReturnToGarages() => TankSelectorController.Instance?.Reopen();
    public void OpenGarage() => PanelSelectorInfouUI.Instance?.Open();
    public void OpenGarageOf(int tankId) => PanelSelectorInfouUI.Instance?.ShowInGarage(tankId);
    public void ShowVehicle(int tankId) => TankViewerControlleruUI.Instance?.ShowTank(tankId);
    public void CelebrateVehicle(int tankId) => TankViewerControlleruUI.Instance?.CelebratePurchase(tankId);
    public void ShowCannon(int weaponId) => ShowRoomWeapon.Instance?.ShowWeapon(weaponId);
    public void CelebrateCannon(int weaponId) => ShowRoomWeapon.Instance?.CelebratePurchase(weaponId);
    public void OpenCannonUpgrades(int weaponId) => UpgradeuUI.Instance?.ShowCannon(weaponId);
}
