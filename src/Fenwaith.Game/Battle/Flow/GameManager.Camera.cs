namespace Fenwaith.Game;

// Controls the camera's target, the sniper view and the crosshairs.
public sealed partial class GameManager
{
    /// <summary>Muzzle flash of the map's bunker guns in the normal view.</summary>
    public Template? gunShotEffectTemplate { get; set; }
    /// <summary>Muzzle flash of the map's bunker guns in the sniper view.</summary>
    public Template? gunShotEffectSniperTemplate { get; set; }

    /// <summary>The camera that follows the player's vehicle. Null in scenes without a camera, such as those of many tests.</summary>
    public PlayerCamera? playerCamera { get; private set; }
    public OtmManager? otmManager { get; private set; }

    public bool IsActiveSniper => _guiManager?.IsActiveSniper() == true;

    public void ActivateSniper()
    {
        if (GetMyTankController() is not { IsDestroyed: false } ownVehicle) return;
        _guiManager?.ActivateSniper();
        TankLodSpotManager.Instance?.SkipMyTankCulling = true;
        ownVehicle.HideMesh();
        ownVehicle.SetCameraTargetToGunPositionY();
        if (ExternalServices.MotionController.IsConnected) playerCamera?.ActivateSniperCameraForBlaster(ownVehicle.GetGunSightTarget());
        else playerCamera?.ActivateSniperCamera(ownVehicle.GetGunSightTarget());
    }

    public void DeactivateSniper()
    {
        if (GetMyTankController() is not { } ownVehicle) return;
        TankLodSpotManager.Instance?.SkipMyTankCulling = false;
        ownVehicle.ShowMesh();
        ownVehicle.SetCameraTargetToOriginalPosition();
        _guiManager?.DeactivateSniper();
        // Also called without a motion controller, because one may have been unplugged since the sniper view was activated.
        playerCamera?.DeactivateSniperCameraForBlaster(ownVehicle.GetGunSightTarget());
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

    /// <summary>Shows a bot on the screen of a bot host, which has no vehicle of its own.</summary>
    private void WatchBots()
    {
        if (_allVehicles.Find(static vehicle => vehicle is { IsAI: true, IsDestroyed: false }) is not { } bot) return;
        SetCameraTargetToTank(bot);
        DeactivateTankGui(bot);
        _guiManager?.StartSpectating(bot);
    }

    /// <summary>Makes the camera follow another vehicle without turning, for spectators.</summary>
    public void SetCameraTargetToTankKeepAngle(VehicleController tankController) => playerCamera?.SetTarget(tankController.CameraTarget);

    /// <summary>The point on the screen at which the gun is aimed, in pixels.</summary>
    public Vector3 ResolveGunSightScreenPointForRaycast() => _guiManager?.ResolveGunSightScreenPointForRaycast() ?? ScreenCentre;

    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() =>
        _guiManager?.ResolveGunSightIndicatorScreenPointForRaycast() ?? ScreenCentre;

    /// <summary>Hides the crosshairs, and the outline and rocket lock of the current target.</summary>
    public void DeactivateTankGui(VehicleController? tankController)
    {
        tankController?.rocketLocking?.Unlock();
        TankOutliner.GetInstance().DeactivateTankOutline();
        _guiManager?.DeactivateGunSights();
        _guiManager?.DeactivateZoomingGui();
    }

    public void HideOTMInTeleport(VehicleController tankController)
    {
        if (_allVehicles.Contains(tankController)) otmManager?.HideOTM(tankController);
    }

    private static Vector3 ScreenCentre => new(Screen.Width / 2f, Screen.Height / 2f, 0);
}
