namespace Fenwaith.Game;

/// <summary>The flags of a battle.</summary>
public sealed class CtfManager : Component
{
    /// <summary>The child with which a vehicle picks up a flag.</summary>
    public static string CtfColliderName => "CtfCollider";

    /// <summary>None in a battle without flags.</summary>
    public static CtfManager? Instance => Scenes.Find<CtfManager>("CtfManager");

    public void TankIsDestroyed(VehicleController tankController) => StillToCome.Tell(nameof(CtfManager));
}
