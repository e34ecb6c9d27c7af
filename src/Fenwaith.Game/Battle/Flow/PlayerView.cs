namespace Fenwaith.Game;

/// <summary>
/// What the player sees: the vehicle that the camera follows, the crosshairs, and the sniper view through the gun sight.
/// </summary>
public sealed class PlayerView(BattleVehicles vehicles, GameGuiManager? gui, PlayerCamera? camera)
{
    public bool IsSniperActive => gui is { GunSights.IsSniperView: true };

    /// <summary>The point on the screen at which the gun is aimed, in pixels.</summary>
    public Vector3 CrosshairPoint => gui?.GunSights.AimPosition ?? ScreenCentre;

    /// <summary>The point on the screen at which the gun is currently pointing, which follows the crosshair. In pixels.</summary>
    public Vector3 GunPoint => gui?.ResolveGunSightIndicatorScreenPointForRaycast() ?? ScreenCentre;

    private static Vector3 ScreenCentre => new(Screen.Width / 2f, Screen.Height / 2f, 0);

    public void ToggleSniper()
    {
        if (IsSniperActive) DeactivateSniper();
        else ActivateSniper();
    }

    public void ActivateSniper()
    {
        if (vehicles.Own is not { IsDestroyed: false } ownVehicle) return;
        gui?.GunSights.SwitchView(isSniper: true);
        TankLodSpotManager.Instance?.SkipMyTankCulling = true;
        ownVehicle.Models.HideInSniperView();
        ownVehicle.CameraMount.MoveToGuns();
        var gunSight = ownVehicle.PlayerAim.AimPoint;
        if (ExternalServices.MotionController.IsConnected) camera?.ActivateSniperCameraForBlaster(gunSight);
        else camera?.OpenSniperView(gunSight);
    }

    public void DeactivateSniper()
    {
        if (vehicles.Own is not { } ownVehicle) return;
        TankLodSpotManager.Instance?.SkipMyTankCulling = false;
        ownVehicle.Models.ShowAfterSniperView();
        ownVehicle.CameraMount.MoveAboveVehicle();
        gui?.GunSights.SwitchView(isSniper: false);
        // Also called without a motion controller, because one may have been unplugged since the sniper view was activated.
        camera?.DeactivateSniperCameraForBlaster(ownVehicle.PlayerAim.AimPoint);
    }

    /// <summary>Makes the camera follow a vehicle, and look in the direction in which it points.</summary>
    public void Follow(VehicleController vehicle)
    {
        camera?.Follow(vehicle.CameraTarget);
        camera?.LookAlong(vehicle.Node);
    }

    /// <summary>Shows a bot on the screen of a bot host, which has no vehicle of its own.</summary>
    public void WatchBot()
    {
        if (vehicles.All.Find(static vehicle => vehicle is { IsAI: true, IsDestroyed: false }) is not { } bot) return;
        Follow(bot);
        HideCrosshairs(bot);
        gui?.StartSpectating(bot);
    }

    /// <summary>Hides the crosshairs, and the outline and rocket lock of the vehicle's current target.</summary>
    public void HideCrosshairs(VehicleController? vehicle)
    {
        vehicle?.rocketLocking?.Unlock();
        TankOutliner.GetInstance().DeactivateTankOutline();
        gui?.GunSights.Hide();
    }

    /// <summary>Adapts the sniper view's zoom to the vehicle's scope.</summary>
    public void SetUpScope(TankSettings vehicle)
    {
        if (camera == null) return;
        var hasOptics = vehicle.ViewRange > vehicle.rangeRange; // only the optics booster extends the view range
        // SniperFieldOfView is normally a zoom level, but the optics booster replaces it with an angle in degrees.
        camera.Lens.SetZoomLevel(hasOptics ? vehicle.rangeZoom : vehicle.SniperFieldOfView);
        if (hasOptics) camera.Lens.NarrowSniperFieldOfView(vehicle.SniperFieldOfView);
    }
}
