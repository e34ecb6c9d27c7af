namespace Fenwaith.Game;

/// <summary>Two steered wheels in front of a tracked drive.</summary>
public sealed class PlayerFirstWheelController : Component
{
    public void RotateCarFrontWheels(float accel, float steer) => StillToCome.Tell(nameof(PlayerFirstWheelController));
}
