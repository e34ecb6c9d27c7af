namespace Fenwaith.Game;

/// <summary>
/// Shows a vehicle or a cannon in the hangar: the player's selected vehicle, or the item in the showroom. Notices by itself when the player
/// selects another vehicle or mounts another cannon, because it checks the profile for changes.
/// </summary>
public sealed partial class GarageManager : Component, IRegistered
{
    // Initial position of the showroom's camera. Heights and distances are in metres, angles in degrees.
    private const float VehicleHeight = 0.7f, MinDistance = 5.5f, DistancePerRadius = 1.5f, VehicleAngle = 12;
    private const float WeaponHeight = 0.85f, WeaponDistance = 7, WeaponAngle = 20;
    private const float MaxPointerDistance = 30;

    /// <summary>
    /// Maximum height of a vehicle per metre of its distance from the camera. If a vehicle is taller, the camera is placed higher.
    /// </summary>
    private const float MaxHeightPerMetre = 0.3f;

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

    private int _showroomTankId, _showroomWeaponId;
    private long _profileVersion = -1;
    private DroneIcon? _vehicle;
    private WeaponIcon? _weapon;

    public PathEnum GetActivePath() => pathsManager.GetActivePath();

    public void SelectTankInMainMenu() => Show(PathEnum.MainMenu);
    public void SelectTankInShowRoom(int tankId) => Show(PathEnum.ShowRoom, tankId);
    public void SelectWeaponInShowRoom(int weaponId) => Show(PathEnum.ShowRoom, weaponId: weaponId);

    /// <summary>Shows the selected vehicle next to an open page.</summary>
    public void ShowBesidePanel() => Show(PathEnum.BesidePanel);

    /// <summary>Shows the selected vehicle next to a wide page, such as the messages or the leaderboards.</summary>
    public void ShowBesideWidePanel() => Show(PathEnum.BesideWidePanel);

    /// <summary>Switches to another view of the hangar. In the garages and the upgrades, other objects replace the platform.</summary>
    public void SwitchView(PathEnum view) => Show(view);

    private void Show(PathEnum view, int tankId = 0, int weaponId = 0)
    {
        _showroomTankId = tankId;
        _showroomWeaponId = weaponId;
        _profileVersion = -1;
        pathsManager.SwitchToView(view);
        Platform.IsOn = view is not (PathEnum.TankSelectorInfo or PathEnum.Upgrades);
        BackgroundVehicles.IsOn = view != PathEnum.ShowRoom;
        VehicleParent.IsOn = weaponId == 0;
        WeaponParent.IsOn = weaponId > 0;
        if (view == PathEnum.ShowRoom) Refresh();
    }

    public override void OnStarted() => Refresh();

    public override void OnFrame()
    {
        if (_profileVersion != UserSettings.Instance.daoManager.ChangeCount && Platform.IsOn) Refresh();
    }

    private void Refresh()
    {
        if (_showroomWeaponId > 0) PlaceWeapon(_showroomWeaponId);
        else if (!TryPlaceVehicle(_showroomTankId > 0 ? _showroomTankId : UserSettings.Instance.SelectedTankId)) return;
        if (_profileVersion < 0 && GetActivePath() == PathEnum.ShowRoom)
        {
            if (_showroomWeaponId > 0) showRoomRotator.Setup(WeaponHeight, WeaponDistance, WeaponAngle);
            else SetUpCamera(_vehicle!);
        }
        _profileVersion = UserSettings.Instance.daoManager.ChangeCount;
    }

    private void SetUpCamera(DroneIcon vehicle)
    {
        var distance = MinDistance + DistancePerRadius * vehicle.Radius;
        var excessHeight = MathF.Max(vehicle.Height - MaxHeightPerMetre * distance, 0);
        showRoomRotator.Setup(VehicleHeight + excessHeight, distance, VehicleAngle);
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
    public WeaponIcon? ShownWeapon => _showroomWeaponId > 0 ? _weapon : _vehicle?.Weapon;
}
