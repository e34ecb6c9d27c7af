namespace Fenwaith.Game;

/// <summary>Picks up flags for its vehicle.</summary>
public sealed class CtfTank : Component
{
    public void Setup(VehicleController tankController) => StillToCome.Tell(nameof(CtfTank));
}
