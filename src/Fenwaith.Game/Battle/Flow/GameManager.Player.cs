namespace Fenwaith.Game;

// The player's own vehicle, its controls, and what the player sees. OwnVehicleControls and SniperView do most of the work.
public sealed partial class GameManager
{
    /// <summary>
    /// Seconds until the controls are enabled again after the menu has been closed. Otherwise, the tap that closes the menu would also fire
    /// a shot.
    /// </summary>
    private const float ControlsDelay = 0.5f;

    /// <summary>Muzzle flash of the map's bunker guns in the normal view.</summary>
    public Template? gunShotEffectTemplate { get; set; }
    /// <summary>Muzzle flash of the map's bunker guns in the sniper view.</summary>
    public Template? gunShotEffectSniperTemplate { get; set; }

    /// <summary>The camera that follows the player's vehicle. Null in scenes without a camera, such as those of many tests.</summary>
    public PlayerCamera? playerCamera { get; private set; }
    public OtmManager? otmManager { get; private set; }

    /// <summary>Whether the player's input controls the vehicle.</summary>
    public bool IsEnabledMyTankControll => _controls.AreEnabled;
    public bool IsActiveSniper => _sniperView.IsActive;

    public bool IsMyTankInTeamA =>
        GameNetwork.IsOfflineGame && GetMyTankController() is { } ownVehicle ? ownVehicle.isTeamA : GameConfig.Player.IsTeamA;

    public VehicleController? GetMyTankController() => _vehicles.Own;
    public VehicleController? FindMyTankController() => _vehicles.FindOwn();
    public Node? GetMyTank() => _vehicles.Own?.Node;
    public TankNetwork? GetMyTankNetwork() => GetMyTank() is { } root ? GetTankNetworkByTransform(root) : null;
    public int GetMyPlayerId() => _vehicles.Own?.PlayerId ?? 0;
    public void SetMyTank(VehicleController tankController) => _vehicles.Own = tankController;

    /// <summary>Connects the camera, the HUD and the controls to the player's vehicle.</summary>
    public void SetupMyTank(VehicleController tankController)
    {
        SetMyTank(tankController);
        SetCameraTargetToTank(tankController);
        ActivateShootingForTank(tankController);
        Gui?.Setup(tankController);
        if (!IsGameStarted) DeactivateMyTankMovement();
    }

    public void ActivateShootingForTank(VehicleController tankController) => Gui?.Shooting?.Setup(tankController);
    public void ActivateMyShield() => GetMyTankController()?.EnergyShield.RaiseIfReloaded();
    public void ActivateMyTankControll() => _controls.Enable();
    public void DeactivateMyTankControll() => _controls.Disable();
    public void ActivateMyTankMovement() => _controls.ReleaseVehicle();
    public void DeactivateMyTankMovement() => _controls.HoldVehicle();

    /// <summary>
    /// Enables the player's controls again. While the connection was lost, fire or a mine may have destroyed the vehicle on this client
    /// only. It is still alive for everyone else, so the player can carry on.
    /// </summary>
    public void ActivateMyTankAfterReconnecting()
    {
        if (!IsGameStarted) return;
        GameStats.Instance.GetMyPlayerStats().TimeAlive = 0;
        Gui?.GunSights.Show();
        ActivateMyTankMovement();
    }

    /// <summary>Disables the player's controls. Called again if the vehicle is already a wreck when the player reconnects.</summary>
    internal void OnOwnVehicleDestroyed(VehicleController ownVehicle)
    {
        var wasAlive = GameStats.Instance.GetPlayerStats(ownVehicle.PlayerId).TimeAlive == 0;
        if (wasAlive) GameStats.Instance.PlayerIsKilled(ownVehicle.PlayerId, GetGameTimeElapsed());
        StopBurning(ownVehicle);
        if (IsActiveSniper) DeactivateSniper();
        DeactivateMyTankControll();
        DeactivateTankGui(ownVehicle);
    }

    public static void UpdateManagersByMyTankSettings(TankSettings tankSettings)
    {
        TankLodSpotManager.Instance?.SetupViewRange(tankSettings.ViewRange);
        if (Instance?.playerCamera is not { } camera) return;
        var hasOptics = tankSettings.ViewRange > tankSettings.rangeRange; // only the optics booster extends the view range
        // SniperFieldOfView is normally a zoom level, but the optics booster replaces it with an angle in degrees.
        camera.SetSniperFieldOfView(hasOptics ? tankSettings.rangeZoom : tankSettings.SniperFieldOfView);
        if (hasOptics) camera.NarrowSniperFieldOfView(tankSettings.SniperFieldOfView);
    }

    public void ActivateSniper() => _sniperView.Activate();
    public void DeactivateSniper() => _sniperView.Deactivate();

    internal void ToggleSniper()
    {
        if (IsActiveSniper) DeactivateSniper();
        else ActivateSniper();
    }

    public static Template? GetGunShotEffectTemplate()
    {
        if (Instance is not { } battle) return null;
        return battle.IsActiveSniper ? battle.gunShotEffectSniperTemplate : battle.gunShotEffectTemplate;
    }

    public void SetCameraTargetToTank(VehicleController tankController)
    {
        playerCamera?.SetTarget(tankController.CameraTarget);
        playerCamera?.SetRotationByTank(tankController.Node);
    }

    /// <summary>Makes the camera follow another vehicle without turning, for spectators.</summary>
    public void SetCameraTargetToTankKeepAngle(VehicleController tankController) => playerCamera?.SetTarget(tankController.CameraTarget);

    /// <summary>Shows a bot on the screen of a bot host, which has no vehicle of its own.</summary>
    private void WatchBots()
    {
        if (_vehicles.All.Find(static vehicle => vehicle is { IsAI: true, IsDestroyed: false }) is not { } bot) return;
        SetCameraTargetToTank(bot);
        DeactivateTankGui(bot);
        Gui?.StartSpectating(bot);
    }

    /// <summary>The point on the screen at which the gun is aimed, in pixels.</summary>
    public Vector3 ResolveGunSightScreenPointForRaycast() => Gui?.GunSights.AimPosition ?? ScreenCentre;

    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() =>
        Gui?.ResolveGunSightIndicatorScreenPointForRaycast() ?? ScreenCentre;

    private static Vector3 ScreenCentre => new(Screen.Width / 2f, Screen.Height / 2f, 0);

    /// <summary>Hides the crosshairs, and the outline and rocket lock of the current target.</summary>
    public void DeactivateTankGui(VehicleController? tankController)
    {
        tankController?.rocketLocking?.Unlock();
        TankOutliner.GetInstance().DeactivateTankOutline();
        Gui?.GunSights.Hide();
    }

    public void HideOTMInTeleport(VehicleController tankController)
    {
        if (_vehicles.All.Contains(tankController)) otmManager?.HideOTM(tankController);
    }

    public bool IsActiveWindowGameMenu() => WindowManager.IsActiveWindowGameMenuOrOptions;

    public void ActivateWindowGameMenu()
    {
        if (IsGameStarted) DeactivateMyTankControll();
        WindowManager.ShowWindowOptions();
    }

    public void DeActivateWindowGameMenu() => RunAfter(ControlsDelay, () =>
    {
        if (IsGameStarted && !IsGameOver && !IsActiveWindowGameMenu()) ActivateMyTankControll();
    });
}
