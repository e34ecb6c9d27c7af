namespace Fenwaith.Game;

/// <summary>The types of hit effects. There is a pool for each.</summary>
public enum ExplosionEnum
{
    CartridgeHitGround, CartridgeHitSceneObject, CartridgeHitWater,
    CartridgeRobotHitRicochet, CartridgeRobotHitPenetration,
    CartridgeRocketHit,
    CartridgeHitLava,
}
