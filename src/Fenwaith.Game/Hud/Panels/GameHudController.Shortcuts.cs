namespace Fenwaith.Game;

// Shortcuts to the parts of the panel, and what its buttons do. OnClick methods are called when a button is pressed, OnExit methods when
// it's released.
public sealed partial class GameHudController
{
    public FireButton fireBtnCtr => WeaponButtons.Fire;
    public Node fireButton => WeaponButtons.Fire.Node;
    public Node fireButtonLight => WeaponButtons.Fire.LightFireButton;
    public Node fireButtonRockets => WeaponButtons.Fire.RocketFireButton;
    public Node shieldButton => WeaponButtons.Shield;
    public ButtonIndicator ShiedButtonIndicator => WeaponButtons.ShieldGauge;
    public Node SniperButton => WeaponButtons.Scope;
    public DigitalJoyuUI? digitalJoy => Touch?.Joystick;
    public JoyController? cameraTouchPad => Touch?.CameraPad;
    public Node lockImage => AimMarkers.RocketLock;
    public AssistedAimingStaticIndicator assistedStaticAiming => AimMarkers.TargetRing;
    public AssistedAimingActiveIndicator assistedActiveAiming => AimMarkers.LeadMarker;
    public Node chatButtons => Chat.chatButtons;
    public Node commandsButton => Chat.chatButton;
    public Node onKillSPectate => Spectator.Node;
    public Label spectatedTankistInfo => Spectator.VehicleLabel;
    public Label RocketCapacity => Rockets.Label;
    public Node boosters => Boosters.Node;
    public Node centerGunSight => GunSights.NormalParent;
    public Node SniperGunSightParent => GunSights.SniperParent;
    public GunSightIndicator gunSightIndicator => GunSights.Reticle;
    public Template assistedOtherAimingTemplate => AimMarkers.OtherEnemies.Template;

    public void ActivateDigitalJoy() => Touch?.SetJoystickVisible(isVisible: true);
    public void DeActivateDigitalJoy() => Touch?.SetJoystickVisible(isVisible: false);
    public void ActivateFireButton() => SetWeaponButtonsVisible(areVisible: true);
    public void DeActivateFireButton() => SetWeaponButtonsVisible(areVisible: false);
    public void ActivateChat() => Chat.chatButton.IsOn = true;
    public void DeActivateChat() => Chat.HideButtons();
    public void SetupSpectatedTankInfo(VehicleController vehicle) => Spectator.Watch(vehicle);
    public void UpdateSpectatedTankInfo() => Spectator.Refresh();

    public void SetRocketCapacity(int capacity) => Rockets.Show(capacity);
    public int GetActualRocketCapacity() => Rockets.Count;
    public void SetShieldIndicator(float fill) => WeaponButtons.ShieldGauge.Setup(fill);
    public void UpdateFireButtonIndicator(int weaponType, float fill) => fireBtnCtr.UpdateFireButtonIndicator(weaponType, fill);
    public void CreateOtherAimings(IReadOnlyList<VehicleController> enemies) => AimMarkers.OtherEnemies.Prepare(enemies);
    public void ActivateOtherAiming(VehicleController enemy, float radius, float distance) => AimMarkers.OtherEnemies.Show(enemy, radius, distance);
    public void DeactivateOtherAiming(int enemyID) => AimMarkers.OtherEnemies.Hide(enemyID);
    public void DestroyAllOtherAiming() => AimMarkers.OtherEnemies.HideAll();

    public void OnClickFireButton() => Commands.FireGuns();
    public void OnClickFireButton(int weaponType) => Commands.Fire((WeaponType)weaponType);
    public void OnExitFireButton() => Commands.StopFire(weapon: null);
    public void OnExitFireButton(int weaponType) => Commands.StopFire((WeaponType)weaponType);
    public void OnClickLightFireButton() => Commands.Fire(WeaponType.light);
    public void OnExitLightFireButton() => Commands.StopFire(WeaponType.light);
    public void OnClickRocketFireButton() => Commands.Fire(WeaponType.rocket);
    public void OnExitRocketFireButton() => Commands.StopFire(WeaponType.rocket);
    public void OnClickShieldActivate() => Commands.RaiseShield();
    public void OnClickSniperButton() => Commands.ToggleSniperView();
    public void LockAiming() => Commands.ToggleAimLock();
    public void OnClickCameraButton() => Commands.ChangeCameraDistance();
    public void OnClickFollowTeammateButton() => Commands.WatchNextTeammate();
    public void OnClickMenuButton() => Commands.OpenMenu();
    public void OnClickQuitButton() => WindowManager.ShowWindowConfirmQuitGame();
    public static void OnClickDisconnectButton() => ConnectionTest.Disconnect();
    public static void OnClickReconnectButton() => ConnectionTest.Reconnect();
}
