namespace Fenwaith.Game;

/// <summary>
/// A shell that flies straight ahead. In each frame, one ray covers the whole distance, so that the shell can't miss thin objects.
/// </summary>
public class Shell : OptimBehaviour
{
    private Weapon? weaponController;
    private Vector3 direction;
    private bool stopMoveShell, isFireOnTank, is_test;
    private Vector3? _muzzle;
    private Hit shellHit;
    private Speaker? _speaker;
    private Node? _activeVisual;
    private float _shownTrailLength;
    private double _endsAt;

    /// <summary>The visible shell. It disappears when the shell hits something.</summary>
    public Node? Visual { get; set; }

    /// <summary>Replaces <see cref="Visual"/> for an enemy's shell. Null if the shells of enemies look the same.</summary>
    public Node? EnemyVisual { get; set; }

    /// <summary>The light around a rocket's flames. Close to the camera it shrinks, like the effects of a hit.</summary>
    public Node? Glow { get; set; }

    /// <summary>Length of the visible trail in metres. It grows gradually while the shell leaves the barrel.</summary>
    public float TrailLength { get; set; }

    /// <summary>Length of the shell in metres. The position of its node is at the centre.</summary>
    public float MeshLength { get; set; } = 10;

    /// <summary>Seconds until a shell that hits nothing disappears.</summary>
    public float TimeToDestroyLostProjectile { get; set; } = 3;

    /// <summary>Seconds for which the trail stays after a hit.</summary>
    public float timeToDestroyTrail { get; set; } = 0.8f;

    protected VehicleController? tankController { get; private set; }

    /// <summary>Speed of the shell, in metres per second.</summary>
    protected float speed { get; private set; }
    protected Vector3 targetPoint { get; set; }

    /// <summary>Distance from the shooter to the point that the shooter aimed at, in metres.</summary>
    protected float targetDistanc { get; private set; }

    public override void Created()
    {
        SetupOptimizations();
        _speaker = Node.Get<Speaker>();
    }

    /// <param name="indexRoute">Index of a rocket's route, or -1 to choose one.</param>
    public virtual void Setup(VehicleController tankController, Node gunBarrel, float speed, Vector3 toTarget, int indexRoute = -1)
    {
        var way = toTarget - gunBarrel.Position;
        // A target closer than the muzzle is behind the shell, which can't fly backwards.
        var isAhead = Vector3.Dot(way, gunBarrel.Forward) > 0;
        Launch(tankController, gunBarrel, speed, isAhead ? Vector3.Normalize(way) : gunBarrel.Forward);
        targetPoint = toTarget;
        targetDistanc = Vector3.Distance(tankController.Node.Position, toTarget);
    }

    /// <summary>Fires the shell at a vehicle. Only rockets follow the vehicle. Other shells fly to its current position.</summary>
    public virtual void Setup(VehicleController tankController, Node gunBarrel, float speed,
        VehicleController targetVhc, int indexRoute = -1) =>
        Setup(tankController, gunBarrel, speed, targetVhc.LockPosition, indexRoute);

    /// <summary>Fires the shell straight out of the barrel.</summary>
    public void Setup(VehicleController tankController, Node gunBarrel, float speed) =>
        Launch(tankController, gunBarrel, speed, gunBarrel.Forward);

    public void Setup(Weapon weapon, VehicleController tankController, Node gunBarrel, float speed,
        Vector3 toTarget, int indexRoute = -1)
    {
        Setup(tankController, gunBarrel, speed, toTarget, indexRoute);
        weaponController = weapon;
    }

    public void Setup(Weapon weapon, VehicleController tankController, Node gunBarrel, float speed,
        VehicleController targetVhc, int indexRoute = -1)
    {
        Setup(tankController, gunBarrel, speed, targetVhc, indexRoute);
        weaponController = weapon;
    }

    public void Setup(Weapon weapon, VehicleController tankController, Node gunBarrel, float speed)
    {
        Setup(tankController, gunBarrel, speed);
        weaponController = weapon;
    }

    /// <summary>Fires a shell that belongs to no player. It can be seen and heard, but doesn't damage vehicles.</summary>
    public void Setup(Node position, float speed) => Launch(shooter: null, position, speed, position.Forward);

    /// <summary>Fires the shell for a demonstration in the garage, where it flies through everything.</summary>
    public void SetupAsTestMode(Node gunBarrel, float speed, Vector3 toTarget)
    {
        Launch(shooter: null, gunBarrel, speed, Vector3.Normalize(toTarget - gunBarrel.Position));
        is_test = true;
    }

    /// <summary>Fires the shell. Its whole state is reset, because pooled shells have been used before.</summary>
    private void Launch(VehicleController? shooter, Node from, float metresPerSecond, Vector3 way)
    {
        tankController = shooter;
        weaponController = null;
        isFireOnTank = shooter != null;
        is_test = false;
        speed = metresPerSecond;
        direction = way;
        stopMoveShell = false;
        _muzzle = from.Position;
        // The tail of the shell is still at the muzzle, where the first ray starts.
        Node.Place(from.Position + way * (MeshLength / 2), Rotations.LookAlong(way, Vector3.UnitY));
        if (_activeVisual != null) _activeVisual.IsOn = false;
        _activeVisual = EnemyVisual != null && shooter is { IsEnemy: true } ? EnemyVisual : Visual;
        if (_activeVisual != null) _activeVisual.IsOn = true;
        _shownTrailLength = 0;
        DrawTrail(MeshLength / 2);
        Node.IsOn = true;
        DisableFromSec(TimeToDestroyLostProjectile);
    }

    public void PlaySound()
    {
        if (_speaker == null) return;
        _speaker.Pitch = MathUtils.RandomRange(0.92f, 1.08f);
        _speaker.Play();
    }

    public override void Frame()
    {
        if (Clock.Now >= _endsAt)
        {
            Node.IsOn = false;
            return;
        }
        if (stopMoveShell) return;
        if (isFireOnTank && tankController.OrNull() == null) // the shooter has left
        {
            tankController = null;
            weaponController = null;
            isFireOnTank = false;
        }
        var next = CalculateNextPosition();
        DrawTrail(speed * Clock.Delta);
        if (is_test || !(IsHitBeforeMuzzle() || IsHitBetweenCurrPositionAndNext(next))) Node.Position = next;
        else
        {
            HandleHit(shellHit);
            Node.Position = shellHit.Point;
            DisableShell();
        }
    }

    private void DrawTrail(float metres)
    {
        if (_activeVisual == null) return;
        var width = PlayerCamera.ShotEffectScale(Node.Position);
        if (TrailLength > 0)
        {
            _shownTrailLength = Math.Min(_shownTrailLength + metres, TrailLength);
            _activeVisual.LocalScale = new(width, width, _shownTrailLength / TrailLength);
        }
        else
        {
            Node.LocalScale = new(width); // also scales a rocket's smoke, which could otherwise hide the target in the sniper view
            Glow?.LocalScale = new(PlayerCamera.ShotEffectScale(Node.Position, isHit: true) / width);
        }
    }

    protected virtual Vector3 CalculateNextPosition() => Node.Position + direction * (speed * Clock.Delta);

    /// <summary>
    /// Checks the line from the shooter's centre to the muzzle. Without this, a gun that reaches into a close vehicle or through a thin
    /// wall would miss it.
    /// </summary>
    private bool IsHitBeforeMuzzle()
    {
        if (_muzzle is not { } muzzle) return false;
        _muzzle = null;
        if (!isFireOnTank) return false;
        var shooter = tankController!.Node;
        var middle = shooter.ToWorld(new(0, shooter.ToLocal(muzzle).Y, 0));
        var way = muzzle - middle;
        return way != default && FindHit(middle, Vector3.Normalize(way), way.Length());
    }

    private bool IsHitBetweenCurrPositionAndNext(Vector3 nextPosition)
    {
        var way = nextPosition - Node.Position;
        var length = way.Length();
        if (length == 0) return false; // the game is paused
        way /= length;
        return FindHit(Node.Position - way * (MeshLength / 2), way, length + MeshLength);
    }

    /// <summary>Finds the closest object that the shell hits. The shooter and objects that let projectiles pass don't count.</summary>
    private bool FindHit(Vector3 from, Vector3 way, float length)
    {
        foreach (var hit in Rays.RaycastAll(from, way, length, GameLayerUtils.GetShellRaycastLayerMask()))
        {
            if (isFireOnTank && tankController!.IsItMyChild(hit.Collider.Node)) continue;
            if (SceneNodeUtils.IsIgnoreProjectileLayer(hit.Collider.Node)) OnPassedThrough();
            else
            {
                shellHit = hit;
                return true;
            }
        }
        return false;
    }

    /// <summary>Called when the shell flies through an object that lets projectiles pass.</summary>
    protected virtual void OnPassedThrough() { }

    protected virtual void DisableShell()
    {
        stopMoveShell = true;
        if (_activeVisual != null) _activeVisual.IsOn = false;
        DisableFromSec(timeToDestroyTrail);
    }

    /// <summary>Returns the shell to its pool after a delay.</summary>
    public void DisableFromSec(float second) => _endsAt = Clock.Now + second;

    private void HandleHit(in Hit hit)
    {
        var (struck, battle) = (hit.Collider.Node, GameManager.Instance);
        var target = battle?.GetTankControllerByChild(struck);
        if (struck.Tag == "Shield")
        {
            Show(ExplosionEnum.CartridgeRobotHitPenetration, hit);
            target?.HitShield(hit.Point);
            return;
        }
        if (struck.Tag == "Mine") struck.GetAbove<MineController>()?.DetectMine(tankController.OrNull()?.tankNetwork);
        if (target != null) HitVehicle(battle!, target, hit);
        else HitObject(struck, hit);
        if (tankController.OrNull() is { } shooter) target?.aiController?.DoCommand(new AICommand_Hit(shooter, target, hit.Point));
    }

    /// <summary>Handles a hit on a vehicle. Only the client that fired the shell applies damage. Other clients just show the hit.</summary>
    private void HitVehicle(GameManager battle, VehicleController target, in Hit hit)
    {
        if (weaponController is not { } weapon || tankController is not { IsLocal: true } shooter)
        {
            Show(ExplosionEnum.CartridgeRobotHitPenetration, hit);
            return;
        }
        var part = hit.Collider.Node.Name;
        var angle = MathUtils.AbsClampAngleWithin180(Rotations.DegreesBetween(Node.Forward, hit.Normal) - 90);
        var damage = BallisticsManager.ResolveHitForce(weapon, target, part, angle);
        var isDestroyed = battle.LocalTankHitTank(shooter, target, damage, engine_hitted: part == "EngineCollider");
        if (damage < 1) Show(ExplosionEnum.CartridgeRobotHitRicochet, hit);
        else if (!isDestroyed) Show(ExplosionEnum.CartridgeRobotHitPenetration, hit);
    }

    private void HitObject(Node struck, in Hit hit)
    {
        if (SceneNodeUtils.IsWater(struck)) Show(ExplosionEnum.CartridgeHitWater, hit);
        else if (!SceneNodeUtils.IsTerrain(struck)) Show(ExplosionEnum.CartridgeHitSceneObject, hit);
        else if (Liquid.Instance is { } liquid && liquid.TryGetSurfaceHit(hit, Node.Forward, out var surface))
            Show(liquid.Splash, surface);
        else Show(ExplosionEnum.CartridgeHitGround, hit);
    }

    protected virtual void Show(ExplosionEnum kind, in Hit hit) =>
        ExplosionManager.Instance?.CreatePooledExplosion(kind, hit);
}
