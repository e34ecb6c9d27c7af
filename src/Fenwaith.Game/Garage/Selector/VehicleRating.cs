namespace Fenwaith.Game;

/// <summary>The rating of a vehicle with its weapons, which boosters require. Elite vehicles are sold with their maximum rating.</summary>
public readonly struct VehicleRating(UserSettings profile, int tankId)
{
    public float Value => GetWithCannon(profile.OwnedVehicles.GetCannonId(tankId));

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
