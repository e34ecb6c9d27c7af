namespace Fenwaith.Game;

/// <summary>What the player sees of the battle: the HUD, the followed vehicle, the crosshairs, and the sniper view.</summary>
public sealed class PlayerView(BattleVehicles vehicles)
{
    private TankLodSpotManager? _vehicleCulling;

    /// <summary>The HUD. Null in scenes without one, such as those of many tests.</summary>
    public GameGuiManager? Gui { get; private set; }

    /// <summary>The camera that follows the player's vehicle. Null in scenes without one, such as those of many tests.</summary>
    public PlayerCamera? Camera { get; private set; }

    public bool IsSniperActive => Gui is { GunSights.IsSniperView: true };

    /// <summary>The point on the screen at which the player aims, in pixels.</summary>
    public Vector3 CrosshairPoint => Gui?.GunSights.AimPixel ?? ScreenCentre;

    /// <summary>The point on the screen at which the gun is currently pointing, which follows the crosshair. In pixels.</summary>
    public Vector3 GunPoint => Gui?.GunSights.GunPixel ?? ScreenCentre;

    private static Vector3 ScreenCentre => new(Screen.Width / 2f, Screen.Height / 2f, 0);

    /// <summary>Called when the battle's scene has been created, with those parts that it contains.</summary>
    internal void Connect(GameGuiManager? gui, PlayerCamera? camera, TankLodSpotManager? vehicleCulling)
    {
        Gui = gui;
        Camera = camera;
        _vehicleCulling = vehicleCulling;
    }

    public void ToggleSniper()
    {
        if (IsSniperActive) DeactivateSniper();
        else ActivateSniper();
    }

    public void ActivateSniper()
    {
        if (vehicles.Own is not { IsDestroyed: false } ownVehicle) return;
        Gui?.GunSights.SwitchView(isSniper: true);
        _vehicleCulling?.LeavesOwnVehicleAlone = true;
        ownVehicle.Models.HideInSniperView();
        ownVehicle.CameraMount.MoveToGuns();
        Camera?.OpenSniperView(ownVehicle.Aiming.Player.AimPoint);
    }

    public void DeactivateSniper()
    {
        if (vehicles.Own is not { } ownVehicle) return;
        _vehicleCulling?.LeavesOwnVehicleAlone = false;
        ownVehicle.Models.ShowAfterSniperView();
        ownVehicle.CameraMount.MoveAboveVehicle();
        Gui?.GunSights.SwitchView(isSniper: false);
        Camera?.CloseSniperView(ownVehicle.Aiming.Player.AimPoint);
    }

    public void Follow(VehicleController vehicle)
    {
        Camera?.Follow(vehicle.CameraTarget);
        Camera?.LookAlong(vehicle.Node);
    }

    /// <summary>Shows a bot on the screen of a bot host, which has no vehicle of its own.</summary>
    public void WatchBot()
    {
        if (vehicles.All.Find(static vehicle => vehicle is { IsLocalBot: true, IsDestroyed: false }) is not { } bot) return;
        Follow(bot);
        StopAiming(bot);
        Gui?.StartSpectating(bot);
    }

    /// <summary>Hides the crosshairs, and releases the vehicle's target: its outline disappears, and rockets no longer follow it.</summary>
    public void StopAiming(VehicleController? vehicle)
    {
        vehicle?.RocketLocking?.Unlock();
        TankOutliner.GetInstance().DeactivateTankOutline();
        Gui?.GunSights.Hide();
    }

    /// <summary>Sets how much the sniper view enlarges, which depends on the vehicle's upgrades and boosters.</summary>
    public void SetUpScope(TankSettings vehicle)
    {
        if (Camera == null) return;
        if (vehicle.BoostedFieldOfView is not { } degrees)
        {
            Camera.Lens.SetZoomLevel(vehicle.SniperFieldOfView); // without an optics booster, this is a zoom level
            return;
        }
        Camera.Lens.SetZoomLevel(vehicle.Zoom);
        Camera.Lens.NarrowSniperFieldOfView(degrees);
    }
}
