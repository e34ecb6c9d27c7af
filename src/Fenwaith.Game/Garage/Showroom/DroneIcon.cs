namespace Fenwaith.Game;

/// <summary>A vehicle in the hangar, with its mounted cannon.</summary>
public sealed class DroneIcon : Component
{
    public required int TankId { get; init; }
    public required Node WeaponHub { get; init; }

    /// <summary>Distance in metres from the vehicle's centre to its farthest point.</summary>
    public required float Radius { get; init; }
    public required float Height { get; init; }

    public int WeaponId { get; private set; } = MountedWeapons.NoWeaponId;
    public WeaponIcon? Weapon { get; private set; }

    /// <summary>Creates a vehicle in the hangar. Returns null if the id is unknown.</summary>
    public static DroneIcon? Create(int tankId, Node parent)
    {
        var templatePath = Tanks.GetIconPath(tankId);
        var vehicle = Library.Find<Template>(templatePath)?.Instantiate(parent).Get<DroneIcon>();
        vehicle?.UpdateCannon();
        return vehicle;
    }

    public void UpdateCannon()
    {
        var weaponId = UserSettings.Instance.OwnedVehicles.GetCannonId(TankId);
        if (weaponId == WeaponId) return;
        Weapon?.Node.Destroy();
        WeaponId = weaponId;
        Weapon = weaponId == MountedWeapons.NoWeaponId ? null : WeaponIcon.Create(weaponId, WeaponHub);
    }
}
