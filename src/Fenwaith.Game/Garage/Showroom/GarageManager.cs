namespace Fenwaith.Game;

/// <summary>
/// Shows a vehicle or a cannon in the hangar: the player's selected vehicle, or the item in the showroom. Notices by itself when the player
/// selects another vehicle or mounts another cannon, because it checks the profile for changes.
/// </summary>
public sealed partial class GarageManager : Component, IRegistered
{
    private const float MaxPointerDistance = 30;

    public static GarageManager? Instance => Registry<GarageManager>.NewestComponent;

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

    /// <summary>The version of the profile when the item was last updated. Null until the item is shown in the current view.</summary>
    private long? _shownProfileVersion;
    private DroneIcon? _vehicle;
    private WeaponIcon? _weapon;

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
        var isWeapon = item is { IsWeapon: true };
        _showroomItem = item;
        _shownProfileVersion = null;
        pathsManager.SwitchToView(view);
        Platform.IsOn = view is not (PathEnum.TankSelectorInfo or PathEnum.Upgrades);
        BackgroundVehicles.IsOn = view != PathEnum.ShowRoom;
        VehicleParent.IsOn = !isWeapon;
        WeaponParent.IsOn = isWeapon;
        if (view == PathEnum.ShowRoom) Refresh();
    }

    public override void OnStarted() => Refresh();

    public override void OnFrame()
    {
        if (_shownProfileVersion != UserSettings.Instance.daoManager.ChangeCount && Platform.IsOn) Refresh();
    }

    private void Refresh()
    {
        if (_showroomItem is { IsWeapon: true } weapon) PlaceWeapon(weapon.Id);
        else if (!TryPlaceVehicle(_showroomItem?.Id ?? UserSettings.Instance.SelectedTankId)) return;
        if (_shownProfileVersion == null && GetActivePath() == PathEnum.ShowRoom) SetUpCamera();
        _shownProfileVersion = UserSettings.Instance.daoManager.ChangeCount;
    }

    private void SetUpCamera()
    {
        if (_showroomItem is { IsWeapon: true }) showRoomRotator.LookAtWeapon();
        else if (_vehicle != null) showRoomRotator.LookAtVehicle(_vehicle.Radius, _vehicle.Height);
    }

    /// <returns>False while the model is still being prepared. The previous vehicle stays visible until then.</returns>
    private bool TryPlaceVehicle(int tankId)
    {
        if (_vehicle?.TankId != tankId)
        {
            if (!Library.IsPrepared(Tanks.GetIconPath(tankId))) return false;
            _vehicle?.Node.Destroy();
            _vehicle = DroneIcon.Create(tankId, VehicleParent);
        }
        _vehicle?.UpdateCannon();
        if (_vehicle != null && GetActivePath() != PathEnum.ShowRoom) pathsManager.CameraLens.AdaptToVehicleSize(_vehicle.Radius);
        return _vehicle != null;
    }

    private void PlaceWeapon(int weaponId)
    {
        if (_weapon?.WeaponID == weaponId) return;
        _weapon?.Node.Destroy();
        _weapon = WeaponIcon.Create(weaponId, WeaponParent);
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

    /// <summary>The displayed cannon, which is either shown alone or mounted on its vehicle.</summary>
    public WeaponIcon? ShownWeapon => _showroomItem is { IsWeapon: true } ? _weapon : _vehicle?.Weapon;

    private readonly record struct ShowroomItem(int Id, bool IsWeapon);
}
