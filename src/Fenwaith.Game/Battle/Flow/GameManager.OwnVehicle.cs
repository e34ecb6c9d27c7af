namespace Fenwaith.Game;

// The player's own vehicle, and whether the player drives it.
public sealed partial class GameManager
{
    private VehicleController? _myTankController;
    private bool _isHeldInPlace;

    /// <summary>Whether the player's input controls the vehicle.</summary>
    public bool IsEnabledMyTankControll { get; private set; }

    public bool IsMyTankInTeamA => GameNetwork.IsOfflineGame && GetMyTankController() is { } own ? own.isTeamA : GameConfig.Player.IsTeamA;

    public VehicleController? GetMyTankController() => _myTankController.OrNull() ?? (_myTankController = FindMyTankController());

    /// <summary>The player's vehicle; without one, a bot that is marked as this client's own.</summary>
    public VehicleController? FindMyTankController()
    {
        VehicleController? bot = null;
        foreach (var tank in _tankControllerList)
        {
            if (!tank.isMine) continue;
            if (!tank.IsAI) return tank;
            bot ??= tank;
        }
        return bot;
    }

    public Node? GetMyTank() => GetMyTankController()?.Node;
    public TankNetwork? GetMyTankNetwork() => GetMyTank() is { } root ? GetTankNetworkByTransform(root) : null;
    public int GetMyPlayerId() => GetMyTankController()?.PlayerId ?? 0;
    public void SetMyTank(VehicleController tankController) => _myTankController = tankController;

    /// <summary>Connects camera, HUD and controls with the player's vehicle.</summary>
    public void SetupMyTank(VehicleController tankController)
    {
        SetMyTank(tankController);
        SetCameraTargetToTank(tankController);
        ActivateShootingForTank(tankController);
        _gui?.Setup(tankController);
        if (!IsGameStarted) DeactivateMyTankMovement();
    }

    public void ActivateShootingForTank(VehicleController tankController) => _gui?.Shooting?.Setup(tankController);
    public void ActivateMyShield() => GetMyTankController()?.ActivateMyShield();

    public void RefreshAllCullCollider()
    {
        foreach (var tank in _tankControllerList) tank.RefreshCullCollider();
    }

    public void ActivateMyTankControll()
    {
        if (GetMyTankController() is { IsDestroyed: true }) return;
        FWDebug.Log("activate my tank controler");
        IsEnabledMyTankControll = true;
        JoyManager.Instance.ActivateJoy();
        _gui?.ActivateFireShooting();
    }

    public void DeactivateMyTankControll()
    {
        FWDebug.Log("deactivate my tank controler");
        if (IsEnabledMyTankControll) GetMyTankController()?.StopFire(); // without controls, the release of the fire key isn't noticed
        IsEnabledMyTankControll = false;
        JoyManager.Instance.DeActivateJoy();
        _gui?.DeActivateFireShooting();
    }

    public void ActivateMyTankMovement()
    {
        ActivateMyTankControll();
        _isHeldInPlace = false;
    }

    /// <summary>
    /// Gives the player the controls back. On this client the vehicle may have been destroyed by fire or a mine after the connection was
    /// lost. Nobody else knows of that, so the player can drive on.
    /// </summary>
    public void ActivateMyTankAfterReconnecting()
    {
        if (!IsGameStarted) return;
        GameStats.Instance.GetMyPlayerStats().TimeAlive = 0;
        _gui?.ActivateGunSight();
        _gui?.ActivateGunSightIndicator();
        ActivateMyTankMovement();
    }

    /// <summary>Takes the controls away and holds the vehicle in place. It can still settle on the ground.</summary>
    public void DeactivateMyTankMovement()
    {
        DeactivateMyTankControll();
        _isHeldInPlace = true;
    }

    /// <summary>
    /// Holds the vehicle by stopping all motion but sinking. Whatever it touches can still push it aside: if it were frozen, it would be
    /// flung into the sky.
    /// </summary>
    public override void PhysicsStep()
    {
        if (!_isHeldInPlace || GetMyTankController() is not { IsDestroyed: false, rigidbody: { } body }) return;
        body.Velocity = new(0, MathF.Min(body.Velocity.Y, 0), 0);
    }

    public static void UpdateManagersByMyTankSettings(TankSettings tankSettings)
    {
        TankLodSpotManager.Instance?.SetupViewRange(tankSettings.ViewRange);
        if (Instance?.playerCamera is not { } camera) return;
        var hasOptics = tankSettings.ViewRange > tankSettings.rangeRange; // only the optics booster extends the view range
        // SniperFieldOfView is a zoom level, which optics replace with an angle in degrees.
        camera.SetSniperFieldOfView(hasOptics ? tankSettings.rangeZoom : tankSettings.SniperFieldOfView);
        if (hasOptics) camera.NarrowSniperFieldOfView(tankSettings.SniperFieldOfView);
    }
}
