namespace Fenwaith.Game;

/// <summary>The parts of the hangar that the pages of the menu control.</summary>
/// <param name="Display">The selected vehicle, or the item in the showroom.</param>
/// <param name="Upgrades">The carousel of cannons and upgrade stages.</param>
public sealed record HangarParts(GarageManager Display, CameraMovementPaths Garages, CameraPointController Upgrades);

/// <summary>
/// Shows a vehicle or a cannon in the hangar: the player's selected vehicle, or the item in the showroom. Notices by itself when the player
/// selects another vehicle or mounts another cannon, because it checks the profile for changes.
/// </summary>
public sealed partial class GarageManager : Component, IRegistered
{
    public static GarageManager? Instance => Registry<GarageManager>.NewestComponent;

    public required UserSettings Profile { get; init; }
    public required PathsManager Views { get; init; }
    public required CameraRouteRotator ShowroomCamera { get; init; }

    /// <summary>The platform in the spotlight. It has one place for vehicles and one for cannons.</summary>
    public required Node Platform { get; init; }
    public required Node VehicleParent { get; init; }
    public required Node WeaponParent { get; init; }

    /// <summary>The vehicles in the background. They are hidden in the showroom.</summary>
    public required Node BackgroundVehicles { get; init; }
    public required Node Fireworks { get; init; }

    /// <summary>The item in the showroom. Null shows the vehicle that the player has selected.</summary>
    private ShowroomItem? _showroomItem;

    /// <summary>Whether the camera already looks at the item in the showroom.</summary>
    private bool _isShowroomCameraReady;

    /// <summary>Version of the profile that is shown. Null if the platform has to be updated in any case.</summary>
    private long? _shownProfileVersion;

    private HangarExhibit Exhibit => field ??= new(VehicleParent, WeaponParent);

    public WeaponIcon? ShownWeapon => Exhibit.ShownWeapon;

    /// <summary>
    /// Switches to another view of the hangar, with the selected vehicle. In the garages and the upgrades, other objects replace the
    /// platform.
    /// </summary>
    public void Show(PathEnum view) => Show(view, showroomItem: null);

    public void ShowVehicleInShowroom(int tankId) => Show(PathEnum.ShowRoom, new(tankId, IsWeapon: false));
    public void ShowWeaponInShowroom(int weaponId) => Show(PathEnum.ShowRoom, new(weaponId, IsWeapon: true));

    private void Show(PathEnum view, ShowroomItem? showroomItem)
    {
        _showroomItem = showroomItem;
        _isShowroomCameraReady = false;
        _shownProfileVersion = null;
        Views.SwitchToView(view);
        var isPlatformReplaced = view is PathEnum.TankSelectorInfo or PathEnum.Upgrades; // by a garage's vehicles, or by the carousel
        Platform.IsOn = !isPlatformReplaced;
        BackgroundVehicles.IsOn = view != PathEnum.ShowRoom;
        Exhibit.SwitchPlace(showroomItem is { IsWeapon: true });
        if (view == PathEnum.ShowRoom) UpdateExhibit();
    }

    public override void OnStarted() => UpdateExhibit();

    public override void OnFrame()
    {
        if (Platform.IsOn && _shownProfileVersion != Profile.Store.ChangeCount) UpdateExhibit();
    }

    private void UpdateExhibit()
    {
        if (_showroomItem is { IsWeapon: true } weapon) Exhibit.PlaceWeapon(weapon.Id);
        else if (!Exhibit.TryPlaceVehicle(_showroomItem?.Id ?? Profile.SelectedTankId)) return; // tries again in the next frame
        AdjustCamera();
        _shownProfileVersion = Profile.Store.ChangeCount;
    }

    private void AdjustCamera()
    {
        if (Views.ActiveView == PathEnum.ShowRoom) PlaceShowroomCamera();
        else if (Exhibit.Vehicle is { } vehicle) Views.CameraLens.AdaptToVehicleSize(vehicle.Radius);
    }

    private void PlaceShowroomCamera()
    {
        if (_isShowroomCameraReady) return; // the player may have moved the camera
        _isShowroomCameraReady = true;
        if (_showroomItem is { IsWeapon: true }) ShowroomCamera.LookAtWeapon();
        else if (Exhibit.Vehicle is { } vehicle) ShowroomCamera.LookAtVehicle(vehicle.Radius, vehicle.Height);
    }

    private readonly record struct ShowroomItem(int Id, bool IsWeapon);
}
