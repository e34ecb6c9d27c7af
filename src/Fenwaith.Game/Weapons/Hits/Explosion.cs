namespace Fenwaith.Game;

public enum ExplosionEnum { CartridgeHitGround, CartridgeHitSceneObject, CartridgeHitWater, CartridgeRobotHitRicochet, CartridgeRobotHitPenetration, CartridgeRocketHit }

/// <summary>A hit that is seen and heard for a moment.</summary>
public sealed class Explosion : Component
{
    public float Seconds { get; set; } = 2;

    /// <summary>What hangs on the node plays as it comes on.</summary>
    public void Show(Vector3 position, Vector3 normal)
    {
        Node.Place(position, Turns.Looking(normal, Vector3.UnitY));
        Node.IsOn = true;
        After(Seconds, () => Node.IsOn = false);
    }
}
