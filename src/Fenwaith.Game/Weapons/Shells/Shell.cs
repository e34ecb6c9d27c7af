namespace Fenwaith.Game;

/// <summary>A shell in flight. It flies straight on; each frame one ray covers the whole stretch, so nothing is too thin for it.</summary>
public class Shell : OptimBehaviour
{
    private VehicleController? tankController;
    private Weapon? weaponController;
    private Vector3 direction;
    private float speed;
    private bool stopMoveShell;
    private Speaker? _speaker;
    private Routine? _return;

    /// <summary>Vanishes when the shell has struck.</summary>
    public Node? Seen { get; set; }

    /// <summary>Metres; half of it lies behind the shell's place.</summary>
    public float MeshLength { get; set; } = 2;

    /// <summary>Seconds until a shell that hits nothing is gone, and for which the trail of one that hit stays.</summary>
    public float TimeToDestroyLostProjectile { get; set; } = 3;
    public float timeToDestroyTrail { get; set; } = 0.8f;

    public override void Created()
    {
        SetupOptimizations();
        _speaker = Node.Get<Speaker>();
    }

    /// <param name="from">The muzzle.</param>
    /// <param name="metresPerSecond">Speed of the flight.</param>
    public void Setup(Weapon weapon, VehicleController shooter, Vector3 from, float metresPerSecond, Vector3 toTarget)
    {
        (weaponController, tankController, speed, stopMoveShell) = (weapon, shooter, metresPerSecond, false);
        direction = toTarget == from ? shooter.Node.Forward : Vector3.Normalize(toTarget - from);
        Node.Place(from, Turns.Looking(direction, Vector3.UnitY));
        if (Seen != null) Seen.IsOn = true;
        Node.IsOn = true;
        _return = After(TimeToDestroyLostProjectile, Return);
    }

    public void PlaySound() => _speaker?.Play();

    public override void Frame()
    {
        if (stopMoveShell || tankController.OrNone() == null) return;
        var step = speed * Clock.Delta;
        if (IsHitWithin(step, out var hit))
        {
            HandleHit(hit);
            stopMoveShell = true;
            if (Seen != null) Seen.IsOn = false;
            Node.Position = hit.Point;
            _return?.Stop();
            _return = After(timeToDestroyTrail, Return);
        }
        else Node.Position += direction * step;
    }

    private void Return() => Node.IsOn = false;

    /// <summary>The nearest thing that counts, whatever order the rays find them in.</summary>
    private bool IsHitWithin(float step, out Hit nearest)
    {
        nearest = default;
        var found = false;
        foreach (var hit in Rays.All(Node.Position - direction * MeshLength / 2, direction, step + MeshLength, GameLayerUtils.GetShellRaycastLayerMask()))
        {
            if ((found && hit.Distance >= nearest.Distance) || SceneNodeUtils.IsIgnoreProjectileLayer(hit.Collider.Node) || tankController!.IsItMyChild(hit.Collider.Node)) continue;
            (nearest, found) = (hit, true);
        }
        return found;
    }

    protected virtual void HandleHit(in Hit hit)
    {
        var (struck, battle) = (hit.Collider.Node, GameManager.Instance);
        var target = battle?.GetTankControllerkByTransform(battle.ResolveTankTransformByChild(struck));
        if (struck.Tag == "Shield")
        {
            ExplosionManager.CreateTankHitPenetrationExplosion(hit);
            target?.HitShield();
        }
        else if (target != null && weaponController != null && tankController!.IsLocal) HitVehicle(battle!, target, hit);
        else if (SceneNodeUtils.IsWater(struck)) ExplosionManager.CreateWaterHitExplosion(hit);
        else if (SceneNodeUtils.IsTerrain(struck)) ExplosionManager.CreateGroundHitExplosion(hit);
        else ExplosionManager.CreateSceneObjectHitExplosion(hit);
    }

    /// <summary>Only the machine of whoever fired decides what a hit does.</summary>
    private void HitVehicle(GameManager battle, VehicleController target, in Hit hit)
    {
        var angle = MathUtils.AbsClampAngleWithin180(Turns.Degrees(direction, hit.Normal) - 90);
        var damage = BallisticsManager.ResolveHitForce(weaponController!, target, hit.Collider.Node.Name, angle);
        var isDestroyed = battle.LocalTankHitTank(tankController!, target, damage, engine_hitted: hit.Collider.Node.Name == "EngineCollider");
        if (damage < 1) ExplosionManager.CreateTankHitRicochetExplosion(hit);
        else if (!isDestroyed) ExplosionManager.CreateTankHitPenetrationExplosion(hit);
    }
}
