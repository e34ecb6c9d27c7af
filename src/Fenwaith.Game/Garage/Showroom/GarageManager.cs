namespace Fenwaith.Game;

/// <summary>
/// Shows a vehicle or a cannon in the hangar: the player's selected vehicle, or the item in the showroom. Notices by itself when the player
/// selects another vehicle or mounts another cannon, because it checks the profile for changes.
/// </summary>
public sealed partial class GarageManager : Component, IRegistered
{
    private const float MaxPointerDistance = 30;

    public static GarageManager? Instance => Registry<GarageManager>.NewestComponent;

    public required UserSettings Profile { get; init; }
    public required PathsManager pathsManager { get; init; }
    public required CameraRouteRotator showRoomRotator { get; init; }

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
    private bool _isCameraSetUp;
    private long _shownProfileVersion = -1;

    private HangarExhibit Exhibit => field ??= new(VehicleParent, WeaponParent);

    public PathEnum GetActivePath() => pathsManager.GetActivePath();

    public void SelectTankInMainMenu() => Show(PathEnum.MainMenu);
    public void SelectTankInShowRoom(int tankId) => Show(PathEnum.ShowRoom, new(tankId, IsWeapon: false));
    public void SelectWeaponInShowRoom(int weaponId) => Show(PathEnum.ShowRoom, new(weaponId, IsWeapon: true));

    /// <summary>Shows the selected vehicle next to an open page.</summary>
    public void ShowBesidePanel() => Show(PathEnum.BesidePanel);

    /// <summary>Shows the selected vehicle next to a wide page, such as the messages or the leaderboards.</summary>
    public void ShowBesideWidePanel() => Show(PathEnum.BesideWidePanel);

    /// <summary>Switches to another view of the hangar. In the garages and the upgrades, other objects replace the platform.</summary>
    public void SwitchView(PathEnum view) => Show(view);

    private void Show(PathEnum view, ShowroomItem? item = null)
    {
        _showroomItem = item;
        _isCameraSetUp = false;
        _shownProfileVersion = -1;
        pathsManager.SwitchToView(view);
        Platform.IsOn = view is not (PathEnum.TankSelectorInfo or PathEnum.Upgrades);
        BackgroundVehicles.IsOn = view != PathEnum.ShowRoom;
        Exhibit.SwitchPlace(item is { IsWeapon: true });
        if (view == PathEnum.ShowRoom) Refresh();
    }

    public override void OnStarted() => Refresh();

    public override void OnFrame()
    {
        if (_shownProfileVersion != Profile.daoManager.ChangeCount && Platform.IsOn) Refresh();
    }

    private void Refresh()
    {
        if (_showroomItem is { IsWeapon: true } weapon) Exhibit.PlaceWeapon(weapon.Id);
        else if (!Exhibit.TryPlaceVehicle(_showroomItem?.Id ?? Profile.SelectedTankId)) return;
        SetUpCamera();
        _shownProfileVersion = Profile.daoManager.ChangeCount;
    }

    private void SetUpCamera()
    {
        if (GetActivePath() == PathEnum.ShowRoom)
        {
            if (!_isCameraSetUp) LookAtShowroomItem();
            _isCameraSetUp = true;
        }
        else if (Exhibit.Vehicle is { } vehicle) pathsManager.CameraLens.AdaptToVehicleSize(vehicle.Radius);
    }

    private void LookAtShowroomItem()
    {
        if (_showroomItem is { IsWeapon: true }) showRoomRotator.LookAtWeapon();
        else if (Exhibit.Vehicle is { } vehicle) showRoomRotator.LookAtVehicle(vehicle.Radius, vehicle.Height);
    }

    /// <summary>Whether the pointer is on the displayed vehicle or cannon, and not on the floor beside it.</summary>
    public static bool IsPointerOnItem
    {
        get
        {
            if (Scenes.MainCamera is not { } camera) return false;
            var (rayStart, rayDirection) = camera.GetRayThrough(Controls.Pointer);
            return Rays.Raycast(rayStart, rayDirection, MaxPointerDistance, 1 << Layers.GetNumber("VehicleInfo"), out _);
        }
    }

    /// <summary>Starts to fire the displayed cannon.</summary>
    public void StartTestFire() => ShownWeapon?.StartFire();

    /// <summary>Stops firing the displayed cannon.</summary>
    public void StopTestFire() => ShownWeapon?.StopFire();

    public WeaponIcon? ShownWeapon => Exhibit.ShownWeapon;

    private readonly record struct ShowroomItem(int Id, bool IsWeapon);
}
