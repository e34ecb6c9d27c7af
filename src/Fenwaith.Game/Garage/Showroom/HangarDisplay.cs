namespace Fenwaith.Game;

/// <summary>Shows the player's selected vehicle in the hangar, or the displayed item in the showroom.</summary>
public class HangarDisplay : Component, IRegistered
{
    public required UserSettings Profile { get; init; }
    public required HangarViews Views { get; init; }
    public required ShowroomCamera ShowroomCamera { get; init; }

    /// <summary>The platform in the spotlight. It has one place for vehicles and one for cannons.</summary>
    public required Node Platform { get; init; }
    public required Node VehicleParent { get; init; }
    public required Node WeaponParent { get; init; }
    public required Node BackgroundVehicles { get; init; }

    /// <summary>The showroom pages turn these on when the player has bought something.</summary>
    public required Node Fireworks { get; init; }

    /// <summary>The item in the showroom. Null shows the vehicle that the player has selected.</summary>
    private ShowroomItem? _showroomItem;

    /// <summary>Whether the camera already looks at the item in the showroom. After that, the player can move it.</summary>
    private bool _isShowroomCameraReady;

    /// <summary>Version of the profile that is shown. Null if the platform has to be updated in any case.</summary>
    private long? _shownProfileVersion;

    private HangarExhibit Exhibit => field ??= new(VehicleParent, WeaponParent); // the parents are set after the constructor

    public WeaponIcon? ShownWeapon => Exhibit.ShownWeapon;

    /// <summary>Switches to another view. In the garages and the upgrades, other objects replace the platform.</summary>
    public void Show(HangarView view) => Show(view, showroomItem: null);

    public void ShowVehicleInShowroom(int tankId) => Show(HangarView.ShowRoom, new(tankId, IsWeapon: false));
    public void ShowWeaponInShowroom(int weaponId) => Show(HangarView.ShowRoom, new(weaponId, IsWeapon: true));

    private void Show(HangarView view, ShowroomItem? showroomItem)
    {
        _showroomItem = showroomItem;
        _isShowroomCameraReady = false;
        _shownProfileVersion = null;
        Views.SwitchToView(view);
        // A garage's vehicles or the carousel replace the platform in these views.
        var isPlatformReplaced = view is HangarView.TankSelectorInfo or HangarView.Upgrades;
        Platform.IsOn = !isPlatformReplaced;
        BackgroundVehicles.IsOn = view != HangarView.ShowRoom;
        Exhibit.SwitchPlace(showroomItem is { IsWeapon: true });
        if (view == HangarView.ShowRoom) UpdateExhibit();
    }

    public override void OnStarted() => UpdateExhibit();

    public override void OnFrame()
    {
        if (Platform.IsOn && _shownProfileVersion != Profile.Store.ChangeCount) UpdateExhibit();
    }

    private void UpdateExhibit()
    {
        if (!TryPlaceItem()) return; // tries again in the next frame
        if (Views.ActiveView == HangarView.ShowRoom) PrepareShowroomCamera();
        else if (Exhibit.Vehicle is { } vehicle) Views.CameraLens.AdaptToVehicleSize(vehicle.Radius);
        _shownProfileVersion = Profile.Store.ChangeCount;
    }

    /// <returns>False while the model of the vehicle is still being prepared.</returns>
    private bool TryPlaceItem()
    {
        if (_showroomItem is not { IsWeapon: true } weapon)
            return Exhibit.TryPlaceVehicle(_showroomItem?.Id ?? Profile.SelectedTankId);
        Exhibit.PlaceWeapon(weapon.Id);
        return true;
    }

    private void PrepareShowroomCamera()
    {
        if (_isShowroomCameraReady) return;
        _isShowroomCameraReady = true;
        if (_showroomItem is { IsWeapon: true }) ShowroomCamera.LookAtWeapon();
        else if (Exhibit.Vehicle is { } vehicle) ShowroomCamera.LookAtVehicle(vehicle.Radius, vehicle.Height);
    }

    private readonly record struct ShowroomItem(int Id, bool IsWeapon);
}
