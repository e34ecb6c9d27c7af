namespace Fenwaith.Game;

/// <summary>Fires the weapons of a vehicle.</summary>
public class GunLauncher : Component
{
    public virtual void Setup(VehicleController tankController, float shotsPerMinute) => StillToCome.Tell(nameof(GunLauncher));
}
