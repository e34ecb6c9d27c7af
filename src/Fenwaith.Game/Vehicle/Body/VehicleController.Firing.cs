namespace Fenwaith.Game;

// The buttons of the player or a bot reach the weapons here.
public partial class VehicleController
{
    /// <summary>All guns fire until <see cref="StopFire"/>; rockets have a button of their own.</summary>
    public void Fire()
    {
        if (IsDestroyed) return;
        foreach (var hub in WeaponHubs)
            if (hub.weaponType != WeaponType.rocket) hub.weapon?.Fire();
    }

    public void StopFire() => gunLauncher?.StopFire();
}
