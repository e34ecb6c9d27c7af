namespace Fenwaith.Game;

public delegate void MyRaycastHitEvent(Hit hit);

/// <summary>A shell whose template provides the hit effects. So far, only the visual scene "Trials" uses it.</summary>
public sealed class CustomShell : Shell
{
    public MyRaycastHitEvent? CreateTankHitRicochetExplosion { get; init; }
    public MyRaycastHitEvent? CreateTankHitPenetrationExplosion { get; init; }
    public MyRaycastHitEvent? CreateWaterHitExplosion { get; init; }
    public MyRaycastHitEvent? CreateGroundHitExplosion { get; init; }
    public MyRaycastHitEvent? CreateSceneObjectHitExplosion { get; init; }

    protected override void Show(ExplosionEnum explosionType, in Hit hit) => (explosionType switch
    {
        ExplosionEnum.CartridgeRobotHitRicochet => CreateTankHitRicochetExplosion,
        ExplosionEnum.CartridgeRobotHitPenetration => CreateTankHitPenetrationExplosion,
        ExplosionEnum.CartridgeHitWater or ExplosionEnum.CartridgeHitLava => CreateWaterHitExplosion,
        ExplosionEnum.CartridgeHitGround => CreateGroundHitExplosion,
        _ => CreateSceneObjectHitExplosion,
    })?.Invoke(hit);
}
