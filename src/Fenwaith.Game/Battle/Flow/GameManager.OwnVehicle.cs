namespace Fenwaith.Game;

// The player's own vehicle, and whether the player drives it.
public sealed partial class GameManager
{
    private VehicleController? _myTankController;
    private bool _isHeld;

    /// <summary>The player's input drives the own vehicle.</summary>
    public bool IsEnabledMyTankControll { get; private set; }

    public bool IsMyTankInTeamA => GameNetwork.IsOfflineGame && GetMyTankController() is { } own ? own.isTeamA : GameConfig.Player.IsTeamA;

    public VehicleController? GetMyTankController() => _myTankController.OrNone() ?? (_myTankController = FindMyTankController());

    /// <summary>Rather the human's vehicle than a bot that is marked as own.</summary>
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

    /// <summary>Hands the battle's camera, screen and controls to the own vehicle.</summary>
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
        if (IsEnabledMyTankControll) GetMyTankController()?.StopFire(); // the release of the key finds no controls any more
        IsEnabledMyTankControll = false;
        JoyManager.Instance.DeActivateJoy();
        _gui?.DeActivateFireShooting();
    }

    public void ActivateMyTankMovement()
    {
        ActivateMyTankControll();
        _isHeld = false;
    }

    /// <summary>
    /// The player may have lost it already, by fire or a mine after the line had gone: nobody else knows of that, so he drives it on.
    /// </summary>
    public void ActivateMyTankAfterReconnecting()
    {
        if (!IsGameStarted) return;
        GameStats.Instance.GetMyPlayerStats().TimeAlive = 0;
        _gui?.ActivateGunSight();
        _gui?.ActivateGunSightIndicator();
        ActivateMyTankMovement();
    }

    /// <summary>A waiting vehicle settles on the ground and stays there.</summary>
    public void DeactivateMyTankMovement()
    {
        DeactivateMyTankControll();
        _isHeld = true;
    }

    /// <summary>A held vehicle only sinks. What it leans against may still push it aside: frozen, it would shoot into the sky.</summary>
    public override void PhysicsStep()
    {
        if (!_isHeld || GetMyTankController() is not { IsDestroyed: false, rigidbody: { } body }) return;
        body.Velocity = new(0, MathF.Min(body.Velocity.Y, 0), 0);
    }

    public static void UpdateManagersByMyTankSettings(TankSettings tankSettings)
    {
        TankLodSpotManager.Instance?.SetupViewRange(tankSettings.ViewRange);
        if (Instance?.playerCamera is not { } camera) return;
        var hasOptics = tankSettings.ViewRange > tankSettings.rangeRange; // only that booster lengthens it
        camera.SetSniperFieldOfView(hasOptics ? tankSettings.rangeZoom : tankSettings.SniperFieldOfView);
        if (hasOptics) camera.NarrowSniperFieldOfView(tankSettings.SniperFieldOfView);
    }
}
