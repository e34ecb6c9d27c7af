namespace Fenwaith.Game;

/// <summary>
/// Buttons and gauges of the HUD. OnClick methods are called when a button is pressed, OnExit methods when it's released.
/// </summary>
public sealed class GameHudController : Panel, IBattleListener
{
    private PlayerCamera? playerCamera;
    private VehicleController? myTankCtrl, spectatedTankCtrl;
    private int actualRocketCatacity;
    private Color? _rocketCountColor;
    private readonly Dictionary<VehicleController, AssistedAimingStaticIndicator> otherAimings = [];

    public Node? menuButton { get; init; }
    public Node? fireButton { get; init; }
    public Node? fireButtonLight { get; init; }
    public Node? fireButtonRockets { get; init; }
    public Node? shieldButton { get; init; }
    public Node? sniperButton { get; init; }
    public Node? aimAssistSwitch { get; init; }
    public ButtonIndicator? ShiedButtonIndicator { get; init; }

    /// <summary>The joystick for driving. Null without touch controls.</summary>
    public DigitalJoyuUI? digitalJoy { get; init; }

    /// <summary>The area in which the player turns the camera with a finger.</summary>
    public JoyController? cameraTouchPad { get; init; }

    /// <summary>The list of quick chat messages.</summary>
    public Node? chatButtons { get; init; }
    /// <summary>The button that opens the list of quick chat messages.</summary>
    public Node? commandsButton { get; init; }

    /// <summary>The panel for spectators. It's shown after the player's vehicle has been destroyed.</summary>
    public Node? onKillSPectate { get; init; }
    /// <summary>Name and hit points of the vehicle that the spectator is watching.</summary>
    public Label? spectatedTankistInfo { get; init; }
    public Label? RocketCapacity { get; init; }

    /// <summary>Colour of <see cref="RocketCapacity"/> when no rockets are left.</summary>
    public Color NoRocketsColor { get; init; } = Color.White;

    /// <summary>The icon beside the number of rockets. It's faded when no rockets are left.</summary>
    public Icon? RocketIcon { get; init; }

    public Node? boosters { get; init; }
    public IReadOnlyList<Icon> boosterIcons { get; init; } = [];

    /// <summary>Parent node of the normal gun sight.</summary>
    public Node? centerGunSight { get; init; }
    /// <summary>Parent node of the gun sight in the sniper view.</summary>
    public Node? SniperGunSightParent { get; init; }

    /// <summary>The marker over the vehicle that the player's rockets have locked on to.</summary>
    public Node? lockImage { get; init; }

    /// <summary>The hit marker at the centre of the gun sight.</summary>
    public Node? HitMarker { get; init; }

    /// <summary>The reticle that follows the barrel.</summary>
    public GunSightIndicator? gunSightIndicator { get; init; }

    /// <summary>The ring around the target of aim assist.</summary>
    public AssistedAimingStaticIndicator? assistedStaticAiming { get; init; }
    /// <summary>Shows where to aim to hit the moving target of aim assist.</summary>
    public AssistedAimingActiveIndicator? assistedActiveAiming { get; init; }
    /// <summary>Template for the markers of enemies that aim assist isn't targeting.</summary>
    public Template? assistedOtherAimingTemplate { get; init; }

    public FireButton? fireBtnCtr => field ??= fireButton?.Get<FireButton>();

    private static GameManager? Battle => GameManager.Instance;

    /// <summary>The player's vehicle. Null while the player can't control it.</summary>
    private VehicleController? ControlledVehicle =>
        myTankCtrl.OrNull() is { } vehicle && Battle is { IsEnabledMyTankControll: true } ? vehicle : null;

    public override void OnStarted()
    {
        SetupDigitalJoy();
        playerCamera = Battle?.playerCamera;
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Buttons;

    void IBattleListener.OnBattleStarted() => CreateOtherAimings(Battle!.GetEnemyLiveTank());

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Vehicle == spectatedTankCtrl) UpdateSpectatedTankInfo();
    }

    /// <summary>Hides the menu button, which is no longer needed, and closes windows that would cover the result.</summary>
    void IBattleListener.OnBattleEnded(GameResultEnum result)
    {
        menuButton?.IsOn = false;
        onKillSPectate?.IsOn = false;
        WindowManager.HidePlayerWindows();
    }

    public void Setup(VehicleController vehicle)
    {
        foreach (var node in new[] { onKillSPectate, commandsButton, chatButtons }) node?.IsOn = false;
        menuButton?.IsOn = true;
        boosters?.IsOn = true;
        SetupDigitalJoy();
        // After a reconnect, the booster slots are empty although the boosters still work, so the old icons are kept.
        if (myTankCtrl == null) SetupBoosters(vehicle.TankId);
        myTankCtrl = vehicle;
    }

    /// <summary>Arranges the touch controls according to the player's settings. Without touch controls, the buttons don't move.</summary>
    public void SetupDigitalJoy()
    {
        if (digitalJoy == null) return;
        ControlLayout.Show(digitalJoy.Node, fireButton!, fireButtonLight!, fireButtonRockets!, shieldButton!);
        cameraTouchPad?.Setup(isDriving: onKillSPectate is not { IsOn: true });
    }

    public void ActivateDigitalJoy() => digitalJoy?.Node.IsOn = true;

    public void DeActivateDigitalJoy()
    {
        digitalJoy?.Restart();
        digitalJoy?.Node.IsOn = false;
    }

    public void ActivateFireButton() => ShowFireButtons(areVisible: true);
    public void DeActivateFireButton() => ShowFireButtons(areVisible: false);

    private void ShowFireButtons(bool areVisible)
    {
        foreach (var button in new[] { fireButton, fireButtonRockets, shieldButton, sniperButton, aimAssistSwitch })
            button?.IsOn = areVisible;
    }

    public void ActivateChat() => commandsButton?.IsOn = true;

    public void DeActivateChat()
    {
        commandsButton?.IsOn = false;
        chatButtons?.IsOn = false;
    }

    /// <summary>Shows how many rockets are left.</summary>
    public void SetRocketCapacity(int capacity)
    {
        actualRocketCatacity = capacity;
        if (RocketCapacity == null) return;
        RocketCapacity.Node.IsOn = true;
        RocketCapacity.Text = StringCache.Instance.GetInt(Math.Max(capacity, 0));
        RocketCapacity.Color = capacity < 1 ? NoRocketsColor : _rocketCountColor ??= RocketCapacity.Color;
        if (RocketIcon != null) RocketIcon.Color = RocketIcon.Color with { A = capacity < 1 ? 0.35f : 1 };
    }

    public int GetActualRocketCapacity() => actualRocketCatacity;

    public void UpdateFireButtonIndicator(int weaponType, float fill) => fireBtnCtr?.UpdateFireButtonIndicator(weaponType, fill);

    /// <param name="fill">Charge of the shield. Exceeds 1 once the shield is ready.</param>
    public void SetShieldIndicator(float fill) => ShiedButtonIndicator?.Setup(fill);

    public void OnClickFireButton() => ControlledVehicle?.Fire();
    public void OnClickFireButton(int weaponType) => ControlledVehicle?.Fire((WeaponType)weaponType);
    public void OnExitFireButton() => ControlledVehicle?.StopFire();
    public void OnExitFireButton(int weaponType) => ControlledVehicle?.StopFire((WeaponType)weaponType);
    public void OnClickLightFireButton() => OnClickFireButton((int)WeaponType.light);
    public void OnExitLightFireButton() => OnExitFireButton((int)WeaponType.light);
    public void OnClickRocketFireButton() => OnClickFireButton((int)WeaponType.rocket);
    public void OnExitRocketFireButton() => OnExitFireButton((int)WeaponType.rocket);
    public void OnClickShieldActivate() => Battle?.ActivateMyShield();

    public void OnClickSniperButton()
    {
        if (Battle is { IsEnabledMyTankControll: true } battle) battle.ToggleSniper();
    }

    /// <summary>Locks aim assist on the enemy nearest to the crosshair, or releases the lock.</summary>
    public void LockAiming()
    {
        if (AssistedAimingController.Instance?.StaticVisual is not { } staticVisual) return;
        staticVisual.IsLocked = !staticVisual.IsLocked && playerCamera?.NearestTank != null;
    }

    /// <summary>
    /// Creates the enemies' markers before the battle. If an enemy joins later, the marker is created when it's first shown.
    /// </summary>
    public void CreateOtherAimings(IReadOnlyList<VehicleController> enemies)
    {
        foreach (var enemy in enemies) GetEnemyMarker(enemy);
    }

    /// <summary>Shows an enemy's marker. Must be called in every frame in which the marker should be visible.</summary>
    public void ActivateOtherAiming(VehicleController enemy, float radius, float distance) =>
        GetEnemyMarker(enemy)?.Activate(enemy, radius, distance);

    public void DeactivateOtherAiming(int enemyID)
    {
        foreach (var marker in otherAimings.Values)
            if (marker.EnemyID == enemyID) marker.Deactivate();
    }

    /// <summary>Hides the markers of all enemies. They aren't destroyed, so that they can be shown again.</summary>
    public void DestroyAllOtherAiming()
    {
        foreach (var marker in otherAimings.Values) marker.Deactivate();
    }

    private AssistedAimingStaticIndicator? GetEnemyMarker(VehicleController enemy)
    {
        if (assistedOtherAimingTemplate == null) return null;
        if (otherAimings.TryGetValue(enemy, out var marker)) return marker;
        var markerNode = assistedOtherAimingTemplate.Instantiate(assistedStaticAiming?.Node);
        return otherAimings[enemy] = markerNode.Get<AssistedAimingStaticIndicator>()!;
    }

    public void OnClickCameraButton() => playerCamera?.NextCameraPosition();
    public void OnClickFollowTeammateButton() => playerCamera?.MoveCameraToNextLiveTank();
    public void OnClickMenuButton() => Battle?.ActivateWindowGameMenu();
    public void OnClickQuitButton() => WindowManager.ShowWindowConfirmQuitGame();

    /// <summary>Disconnects from the server, to test how the game handles a lost connection.</summary>
    public static void OnClickDisconnectButton()
    {
        Log.Info("OnClickDisconnectButton");
        GameNetwork.DisconnectFromServer();
    }

    public static void OnClickReconnectButton()
    {
        Log.Info("OnClickReconnectButton");
        if (!GameNetwork.IsConnected) Battle?.NetIsLostTryToReconnect(); // while connected, the game would wait forever to reconnect
    }

    public void ShowOnKillSPectate(VehicleController vehicle)
    {
        SetupSpectatedTankInfo(vehicle);
        DestroyAllOtherAiming();
        onKillSPectate?.IsOn = true;
        SetupDigitalJoy();
        boosters?.IsOn = false;
        menuButton?.IsOn = false; // the panel for spectators replaces the menu button
    }

    public void SetupSpectatedTankInfo(VehicleController vehicle)
    {
        spectatedTankCtrl = vehicle;
        UpdateSpectatedTankInfo();
    }

    public void UpdateSpectatedTankInfo()
    {
        if (spectatedTankCtrl is not { } vehicle) return;
        var name = PlayerName.EscapeMarkup(vehicle.NickName);
        spectatedTankistInfo?.Text = string.Create(CultureInfo.InvariantCulture, $"{name} {vehicle.CurrentHP}/{vehicle.MaxHP}");
    }

    /// <summary>Shows icons for the boosters in use, from left to right and without gaps.</summary>
    private void SetupBoosters(int tankId)
    {
        var boosterSlots = new BoosterManagerUUI(tankId);
        BoosteruUI[] allBoosters =
            [boosterSlots.Slot1Booster, boosterSlots.Slot2Booster, boosterSlots.Slot3Booster, boosterSlots.Slot4Booster];
        var usedBoosters = Array.FindAll(allBoosters, static booster => !booster.IsEmpty);
        for (var i = 0; i < boosterIcons.Count; i++)
        {
            boosterIcons[i].Node.Parent?.IsOn = i < usedBoosters.Length;
            if (i < usedBoosters.Length) boosterIcons[i].Shape = usedBoosters[i].SpriteName;
        }
    }
}
