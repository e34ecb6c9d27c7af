namespace Fenwaith.Game;

/// <summary>
/// The rating of a vehicle together with its two weapons. Each booster requires a minimum rating. Elite vehicles are sold fully upgraded,
/// so they have their maximum rating even before the player buys them.
/// </summary>
public readonly struct VehicleRating(UserSettings profile, int tankId)
{
    public float Value => GetWithCannon(profile.OwnedVehicles.GetCannonId(tankId));

    /// <summary>Returns the rating that the vehicle would have with this cannon.</summary>
    public float GetWithCannon(int cannonId)
    {
        var vehicle = new TankVR(tankId);
        var cannon = new WeaponVR(cannonId);
        var launcher = new WeaponVR(Tanks.Get(tankId).DefaultLauncherId);
        return profile.OwnedVehicles.ComesFullyUpgraded(tankId)
            ? vehicle.MaxVR + cannon.MaxVR + launcher.MaxVR
            : vehicle.CurrentVR + cannon.CurrentVR + launcher.CurrentVR;
    }
}
