namespace Fenwaith.Game;

/// <summary>A vehicle in the hangar, with the cannon that is mounted on it.</summary>
public sealed class DroneIcon : Component
{
    private const int NoWeapon = -1;

    public required int TankId { get; init; }
    public required Node WeaponHub { get; init; }

    /// <summary>Metres from the vehicle's centre to its farthest point.</summary>
    public required float Radius { get; init; }

    /// <summary>Metres from the ground to the vehicle's highest point.</summary>
    public required float Height { get; init; }

    public int WeaponId { get; private set; } = NoWeapon;
    public WeaponIcon? Weapon { get; private set; }

    /// <summary>Creates a vehicle at a place in the hangar. Returns null for an unknown id.</summary>
    public static DroneIcon? Create(int tankId, Node place)
    {
        var icon = Library.Find<Template>(TankManager.Instance.ResolveTankIconResourcePathById(tankId))?.Instantiate(place).Get<DroneIcon>();
        icon?.UpdateCannon();
        return icon;
    }

    /// <summary>Replaces the cannon if the player has mounted another one.</summary>
    public void UpdateCannon()
    {
        var weaponId = TankManager.Instance.GetCannonId(TankId);
        if (weaponId == WeaponId) return;
        Weapon?.Node.Destroy();
        WeaponId = weaponId;
        Weapon = weaponId == NoWeapon ? null : WeaponIcon.Create(weaponId, WeaponHub);
    }
}
