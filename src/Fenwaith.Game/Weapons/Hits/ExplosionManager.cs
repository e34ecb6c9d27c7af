namespace Fenwaith.Game;

/// <summary>Shows what a shell has struck.</summary>
public static class ExplosionManager
{
    public static void CreateTankHitPenetrationExplosion(in Hit hit) => Show(ExplosionEnum.CartridgeRobotHitPenetration, hit);
    public static void CreateTankHitRicochetExplosion(in Hit hit) => Show(ExplosionEnum.CartridgeRobotHitRicochet, hit);
    public static void CreateWaterHitExplosion(in Hit hit) => Show(ExplosionEnum.CartridgeHitWater, hit);
    public static void CreateGroundHitExplosion(in Hit hit) => Show(ExplosionEnum.CartridgeHitGround, hit);
    public static void CreateSceneObjectHitExplosion(in Hit hit) => Show(ExplosionEnum.CartridgeHitSceneObject, hit);

    private static void Show(ExplosionEnum kind, in Hit hit) => PoolManager.Instance.GetPooledExplosion(kind)?.Show(hit.Point, hit.Normal);
}
