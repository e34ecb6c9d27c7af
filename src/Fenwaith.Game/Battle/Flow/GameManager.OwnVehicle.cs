namespace Fenwaith.Game;

// The player's own vehicle and its controls.
public sealed partial class GameManager
{
    private VehicleController? _myTankController;
    private bool _isHeldInPlace;

    /// <summary>Whether the player's input controls the vehicle.</summary>
    public bool IsEnabledMyTankControll { get; private set; }

    public bool IsMyTankInTeamA =>
        GameNetwork.IsOfflineGame && GetMyTankController() is { } ownVehicle ? ownVehicle.isTeamA : GameConfig.Player.IsTeamA;

    public VehicleController? GetMyTankController() => _myTankController.OrNull() ?? (_myTankController = FindMyTankController());

    /// <summary>
    /// Finds the player's vehicle. One that the player drives takes precedence over one that is marked as theirs but driven by a bot.
    /// </summary>
    public VehicleController? FindMyTankController()
    {
        VehicleController? bot = null;
        foreach (var vehicle in _allVehicles)
        {
            if (!vehicle.isMine) continue;
            if (!vehicle.IsAI) return vehicle;
            bot ??= vehicle;
        }
        return bot;
    }

    public Node? GetMyTank() => GetMyTankController()?.Node;
    public TankNetwork? GetMyTankNetwork() => GetMyTank() is { } root ? GetTankNetworkByTransform(root) : null;
    public int GetMyPlayerId() => GetMyTankController()?.PlayerId ?? 0;
    public void SetMyTank(VehicleController tankController) => _myTankController = tankController;

    /// <summary>Connects the camera, the HUD and the controls to the player's vehicle.</summary>
    public void SetupMyTank(VehicleController tankController)
    {
        SetMyTank(tankController);
        SetCameraTargetToTank(tankController);
        ActivateShootingForTank(tankController);
        _guiManager?.Setup(tankController);
        if (!IsGameStarted) DeactivateMyTankMovement();
    }

    public void ActivateShootingForTank(VehicleController tankController) => _guiManager?.Shooting?.Setup(tankController);
    public void ActivateMyShield() => GetMyTankController()?.ActivateMyShield();

    public void RefreshAllCullCollider()
    {
        foreach (var vehicle in _allVehicles) vehicle.RefreshCullCollider();
    }

    public void ActivateMyTankControll()
    {
        if (GetMyTankController() is { IsDestroyed: true }) return;
        FWDebug.Log("activate my tank controler");
        IsEnabledMyTankControll = true;
        JoyManager.Instance.ActivateJoy();
        _guiManager?.ActivateFireShooting();
    }

    public void DeactivateMyTankControll()
    {
        FWDebug.Log("deactivate my tank controler");
        if (IsEnabledMyTankControll) GetMyTankController()?.StopFire(); // otherwise the vehicle would keep firing
        IsEnabledMyTankControll = false;
        JoyManager.Instance.DeActivateJoy();
        _guiManager?.DeActivateFireShooting();
    }

    public void ActivateMyTankMovement()
    {
        ActivateMyTankControll();
        _isHeldInPlace = false;
    }

    /// <summary>
    /// Enables the player's controls again. While the connection was lost, fire or a mine may have destroyed the vehicle on this client
    /// only. It is still alive for everyone else, so the player can carry on.
    /// </summary>
    public void ActivateMyTankAfterReconnecting()
    {
        if (!IsGameStarted) return;
        GameStats.Instance.GetMyPlayerStats().TimeAlive = 0;
        _guiManager?.ActivateGunSight();
        _guiManager?.ActivateGunSightIndicator();
        ActivateMyTankMovement();
    }

    /// <summary>Disables the controls and holds the vehicle in place. It can still settle on the ground.</summary>
    public void DeactivateMyTankMovement()
    {
        DeactivateMyTankControll();
        _isHeldInPlace = true;
    }

    /// <summary>
    /// Holds the vehicle in place by cancelling all motion except falling. The body isn't frozen, because a collision would then fling it
    /// into the air.
    /// </summary>
    public override void OnPhysicsStep()
    {
        if (!_isHeldInPlace || GetMyTankController() is not { IsDestroyed: false, rigidbody: { } body }) return;
        body.Velocity = new(0, MathF.Min(body.Velocity.Y, 0), 0);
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
}
