namespace Fenwaith.Game;

/// <summary>The vehicle or cannon on the platform in the hangar. Each kind has its own place there.</summary>
internal sealed class HangarExhibit(Node vehicleParent, Node weaponParent)
{
    private const float MaxPointerDistance = 30;

    private WeaponIcon? _weapon;
    private bool _isWeaponShown;

    /// <summary>Whether the pointer is on the displayed item, and not on the floor beside it.</summary>
    public static bool IsUnderPointer
    {
        get
        {
            if (Scenes.MainCamera is not { } camera) return false;
            var (rayStart, rayDirection) = camera.GetRayThrough(Controls.Pointer);
            return Rays.Raycast(rayStart, rayDirection, MaxPointerDistance, 1 << Layers.GetNumber("VehicleInfo"), out _);
        }
    }

    public DroneIcon? Vehicle { get; private set; }

    /// <summary>The displayed cannon, which is either shown alone or mounted on its vehicle.</summary>
    public WeaponIcon? ShownWeapon => _isWeaponShown ? _weapon : Vehicle?.Weapon;

    public void SwitchPlace(bool isWeapon)
    {
        _isWeaponShown = isWeapon;
        vehicleParent.IsOn = !isWeapon;
        weaponParent.IsOn = isWeapon;
    }

    /// <returns>False while the model is still being prepared. The previous vehicle stays visible until then.</returns>
    public bool TryPlaceVehicle(int tankId)
    {
        if (Vehicle?.TankId != tankId)
        {
            if (!Library.IsPrepared(Tanks.GetIconPath(tankId))) return false;
            Vehicle?.Node.Destroy();
            Vehicle = DroneIcon.Create(tankId, vehicleParent);
        }
        Vehicle?.UpdateCannon();
        return Vehicle != null;
    }

    public void PlaceWeapon(int weaponId)
    {
        if (_weapon?.WeaponID == weaponId) return;
        _weapon?.Node.Destroy();
        _weapon = WeaponIcon.Create(weaponId, weaponParent);
    }
}
