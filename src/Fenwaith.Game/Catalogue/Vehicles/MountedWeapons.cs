namespace Fenwaith.Game;

/// <summary>The weapons that the player has mounted on one vehicle. They are stored in the profile.</summary>
public sealed class MountedWeapons
{
    public const int NoWeaponId = -1;

    private readonly ProfileStore _store;
    private readonly int _vehicleId;
    private int _cannonId, _launcherId;

    internal MountedWeapons(ProfileStore store, int vehicleId)
    {
        _store = store;
        _vehicleId = vehicleId;
        CannonId = store.ReadInt(VehicleKeys.GetCannonKey(vehicleId), NoWeaponId);
        LauncherId = store.ReadInt(VehicleKeys.GetLauncherKey(vehicleId), NoWeaponId);
    }

    /// <summary>ID of the cannon that the player has chosen, or -1 for none.</summary>
    public int CannonId
    {
        get => _cannonId;
        set => _store.WriteInt(VehicleKeys.GetCannonKey(_vehicleId), _cannonId = value);
    }

    /// <summary>ID of the rocket launcher. A missing or unknown one is replaced with the one that comes with the vehicle.</summary>
    public int LauncherId
    {
        get
        {
            if (_launcherId == NoWeaponId) MountDefaultLauncher("(secondary_weaponID == -1)");
            else if (Weapons.Find(_launcherId) == null) MountDefaultLauncher("Weapon not valid");
            return _launcherId;
        }
        set => _store.WriteInt(VehicleKeys.GetLauncherKey(_vehicleId), _launcherId = value);
    }

    private void MountDefaultLauncher(string reason)
    {
        LauncherId = Tanks.Get(_vehicleId).DefaultLauncherId;
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{reason}{_launcherId}"));
    }

    /// <summary>Deletes both weapons from the profile. This object keeps them in memory.</summary>
    public void Delete()
    {
        _store.DeleteKey(VehicleKeys.GetCannonKey(_vehicleId));
        _store.DeleteKey(VehicleKeys.GetLauncherKey(_vehicleId));
    }
}
