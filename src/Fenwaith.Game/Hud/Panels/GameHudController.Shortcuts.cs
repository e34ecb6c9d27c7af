namespace Fenwaith.Game;

// Shortcuts to the parts of the panel, and what its buttons do. OnClick methods are called when a button is pressed, OnExit methods when
// it's released.
public sealed partial class GameHudController
{
    public Node chatButtons => Chat.chatButtons;
    public Node commandsButton => Chat.chatButton;
    public Node onKillSPectate => Spectator.Node;
    public Label spectatedTankistInfo => Spectator.VehicleLabel;
    public Label RocketCapacity => Rockets.Label;
    public Node boosters => Boosters.Node;
    public Node centerGunSight => GunSights.NormalParent;
    public Node SniperGunSightParent => GunSights.SniperParent;
    public GunSightIndicator gunSightIndicator => GunSights.Reticle;
    public Template assistedOtherAimingTemplate => OtherEnemies.Template;

    public void ActivateDigitalJoy() => SetJoystickVisible(isVisible: true);
    public void DeActivateDigitalJoy() => SetJoystickVisible(isVisible: false);
    public void ActivateFireButton() => SetWeaponButtonsVisible(areVisible: true);
    public void DeActivateFireButton() => SetWeaponButtonsVisible(areVisible: false);
    public void ActivateChat() => Chat.chatButton.IsOn = true;
    public void DeActivateChat() => Chat.HideButtons();
    public void SetupSpectatedTankInfo(VehicleController vehicle) => Spectator.Watch(vehicle);
    public void UpdateSpectatedTankInfo() => Spectator.Refresh();

    public void SetRocketCapacity(int capacity) => Rockets.Show(capacity);
    public int GetActualRocketCapacity() => Rockets.Count;
    public void SetShieldIndicator(float fill) => ShiedButtonIndicator.Setup(fill);
    public void UpdateFireButtonIndicator(int weaponType, float fill) => fireBtnCtr.UpdateFireButtonIndicator(weaponType, fill);
    public void CreateOtherAimings(IReadOnlyList<VehicleController> enemies) => OtherEnemies.Prepare(enemies);
    public void ActivateOtherAiming(VehicleController enemy, float radius, float distance) => OtherEnemies.Show(enemy, radius, distance);
    public void DeactivateOtherAiming(int enemyID) => OtherEnemies.Hide(enemyID);
    public void DestroyAllOtherAiming() => OtherEnemies.HideAll();

    public void OnClickFireButton() => ControlledVehicle?.Fire();
    public void OnClickFireButton(int weaponType) => ControlledVehicle?.Fire((WeaponType)weaponType);
    public void OnExitFireButton() => ControlledVehicle?.StopFire();
    public void OnExitFireButton(int weaponType) => ControlledVehicle?.StopFire((WeaponType)weaponType);
    public void OnClickLightFireButton() => ControlledVehicle?.Fire(WeaponType.light);
    public void OnExitLightFireButton() => ControlledVehicle?.StopFire(WeaponType.light);
    public void OnClickRocketFireButton() => ControlledVehicle?.Fire(WeaponType.rocket);
    public void OnExitRocketFireButton() => ControlledVehicle?.StopFire(WeaponType.rocket);
    public void OnClickShieldActivate() => Battle?.Vehicles.Own?.ActivateMyShield();
    public void OnClickCameraButton() => Battle?.playerCamera?.NextCameraPosition();
    public void OnClickFollowTeammateButton() => Battle?.playerCamera?.MoveCameraToNextLiveTank();
    public void OnClickMenuButton() => Battle?.PlayerControls.OpenMenu();
    public void OnClickQuitButton() => WindowManager.ShowWindowConfirmQuitGame();
    public static void OnClickDisconnectButton() => ConnectionTest.Disconnect();
    public static void OnClickReconnectButton() => ConnectionTest.Reconnect();
}
