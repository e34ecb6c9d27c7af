namespace Fenwaith.Game;

/// <summary>The effect of a hit. It's shown at another place than the hit if the shell has hit the ground below water.</summary>
internal readonly record struct HitEffect(ExplosionEnum Type, Hit Place);

/// <summary>What happens to the object that a shell hits. The shell itself shows the effect.</summary>
/// <param name="direction">Direction of the shell, with a length of 1.</param>
/// <param name="shooter">The vehicle that fired the shell. Null if it belongs to no player, or if the player has left.</param>
/// <param name="weapon">The weapon, which determines the damage. Without it, the shell damages nothing.</param>
/// <param name="target">The vehicle that was hit, if any.</param>
internal readonly struct ShellImpact(
    Hit hit, Vector3 direction, VehicleController? shooter, Weapon? weapon, VehicleController? target)
{
    private Node HitNode => hit.Collider.Node;
    private bool IsShieldHit => HitNode.Tag == "Shield";

    /// <summary>Damages the vehicle or sets off the mine that was hit.</summary>
    /// <param name="damage">Applies the damage. Null outside battles.</param>
    /// <returns>The effect to show, or null if the target's own explosion replaces it.</returns>
    public HitEffect? Apply(BattleDamage? damage)
    {
        if (IsShieldHit) return new(ExplosionEnum.CartridgeRobotHitPenetration, hit);
        if (HitNode.Tag == "Mine") HitNode.GetAbove<MineController>()?.OnShellHit(shooter);
        if (target == null) return HitObject();
        return HitVehicle(target, damage) is { } effect ? new(effect, hit) : null;
    }

    /// <summary>Lets the target's shield light up, or a bot react to the hit on its hull.</summary>
    public void NotifyTarget()
    {
        if (IsShieldHit) target?.EnergyShield.ShowHit(hit.Point);
        else if (shooter.OrNull() is { } attacker)
            target?.BotParts.Driver?.Commands.Begin(new AICommand_Hit(attacker, target, hit.Point));
    }

    /// <summary>Handles a hit on a vehicle. Only the client that fired the shell applies damage. Other clients just show the hit.</summary>
    private ExplosionEnum? HitVehicle(VehicleController vehicle, BattleDamage? damage)
    {
        if (shooter is not { IsLocal: true } || weapon == null || damage == null)
            return ExplosionEnum.CartridgeRobotHitPenetration;
        var angle = Angles.ToAbsolute(Rotations.DegreesBetween(direction, hit.Normal) - 90);
        var hitPoints = damage.Ballistics.CalculateDamage(weapon, vehicle, HitNode.Name, angle);
        var isDestroyed = damage.HitByLocalVehicle(shooter, vehicle, hitPoints, isEngineHit: HitNode.Name == "EngineCollider");
        if (hitPoints < 1) return ExplosionEnum.CartridgeRobotHitRicochet;
        return isDestroyed ? null : ExplosionEnum.CartridgeRobotHitPenetration;
    }

    private HitEffect HitObject()
    {
        if (GameLayers.IsWater(HitNode)) return new(ExplosionEnum.CartridgeHitWater, hit);
        if (!GameLayers.IsTerrain(HitNode)) return new(ExplosionEnum.CartridgeHitSceneObject, hit);
        if (Liquid.Instance is { } liquid && liquid.TryGetSurfaceHit(hit, direction, out var surfaceHit))
            return new(liquid.SplashEffect, surfaceHit);
        return new(ExplosionEnum.CartridgeHitGround, hit);
    }
}
