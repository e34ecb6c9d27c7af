namespace Fenwaith.Game;

/// <summary>A vehicle as the hangar shows it. It carries whatever cannon it is given.</summary>
public sealed class DroneIcon : Component
{
    private const int NoWeapon = -1;

    public required int TankId { get; init; }
    public required Node WeaponHub { get; init; }

    /// <summary>Metres from its middle to its farthest point.</summary>
    public required float Reach { get; init; }

    /// <summary>Metres from its feet to its highest point.</summary>
    public required float Height { get; init; }

    public int WeaponId { get; private set; } = NoWeapon;
    public WeaponIcon? Weapon { get; private set; }

    /// <summary>Puts a vehicle on a place of the hangar; none for an unknown id.</summary>
    public static DroneIcon? Make(int tankId, Node place)
    {
        var icon = Library.Find<Template>(TankManager.Instance.ResolveTankIconResourcePathById(tankId))?.Make(place).Get<DroneIcon>();
        icon?.TakeCannon();
        return icon;
    }

    /// <summary>Mounts the cannon that the vehicle has now, in place of the one before.</summary>
    public void TakeCannon()
    {
        var weaponId = TankManager.Instance.GetCannonId(TankId);
        if (weaponId == WeaponId) return;
        Weapon?.Node.Destroy();
        WeaponId = weaponId;
        Weapon = weaponId == NoWeapon ? null : WeaponIcon.Make(weaponId, WeaponHub);
    }
}
