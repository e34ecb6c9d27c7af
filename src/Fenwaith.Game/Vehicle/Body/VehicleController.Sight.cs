namespace Fenwaith.Game;

// What the player's own sight points at. Copies and bots have no sight.
public partial class VehicleController
{
    /// <summary>Metres that a look at a point goes on behind it: robots have air in their middle. Longer rays cost more.</summary>
    private const float BehindPoint = 3;

    /// <summary>Metres before the eye: nearer, a line would cover the picture.</summary>
    private const float LineStart = 3;

    private static readonly Color _sightLine = 0x3BD16F, _lookLine = 0xE5483C;

    private Hit gunSightHit;
    private Vector3 gunSightCenterScreenPos, _aimPoint;

    /// <summary>Metres that the rays of sights and guns reach.</summary>
    public float MaxRaycastDistance => 2000;

    /// <summary>What those rays see: everything solid but the own vehicle.</summary>
    public int RaycastLayers { get; set; } = GameLayerUtils.GetTankRaycastLayerMask();

    /// <summary>The point that aim help and rockets aim at; without it a vehicle is never chosen.</summary>
    public Node? TargetLockPoint { get; set; }

    /// <summary>Where rockets that follow this vehicle fly to.</summary>
    public Vector3 LockPosition => (TargetLockPoint ?? Node).Position;

    /// <summary>The own vehicle's two sights, for the usual and the sniper view.</summary>
    public Template? templateGunSight { get; set; }
    public Template? templateGunSightSniper { get; set; }

    /// <summary>Shells stray so much more while aim help holds the camera.</summary>
    public float AutoAimShellDispersionMultiplier { get; set; } = 1.5f;

    /// <summary>What the sight last pointed at.</summary>
    public Vector3 GetGunSightTarget() => _aimPoint;

    /// <summary>Where aim help sends the player's shots.</summary>
    public Vector3? AssistedTarget => _assistance.ReachedTarget;

    /// <summary>One frame of the player's aim: the sight's ray, help, gun and turret, then what is marked.</summary>
    private void AimByCamera(float deltaTime)
    {
        if (SceneNodeUtils.GetMainCamera() is not { } camera) return;
        if (gameManager is { IsGameOver: true })
        {
            _sightOutline.Lose();
            return;
        }
        var isHit = ResolveGunSightRaycastHit(out gunSightHit);
        _aimPoint = isHit ? gunSightHit.Point : PointInSky(camera);
        SetGunSightToNearestTank(_aimPoint);
        ElevateGunAccordingToHitPoint(deltaTime, GetElevateNearestTank(_aimPoint));
        RotateTurretAccordingToCamera(deltaTime, GetRotateNearestTank(_aimPoint));
        if (isHit) OutlineTankInGunSight(gunSightHit);
        else _sightOutline.Mark(seen: null);
        if (gunLauncher != null && jointGunBarrel != null) LeadReticle(gunLauncher, deltaTime, camera, jointGunBarrel);
    }

    /// <summary>The gun follows into the open sky as well.</summary>
    private Vector3 PointInSky(Camera camera)
    {
        var direction = camera.RayThrough(Flat(gunSightCenterScreenPos)).Direction;
        return camera.Node.Position + direction * MaxRaycastDistance;
    }

    /// <summary>The reticle follows the barrel and takes the enemies' colour over one of them.</summary>
    private void LeadReticle(GunLauncher launcher, float deltaTime, Camera camera, Node barrel)
    {
        launcher.UpdateGunSightIndicatorPosition(deltaTime, camera, barrel, gunSightCenterScreenPos);
        if (AssistedTarget != null || IsReticleOnEnemy()) launcher.SetTargetColorGunSightIndicator();
        else launcher.SetBasicColorGunSightIndicator();
    }

    private bool IsReticleOnEnemy() => ResolveGunSightIndicatorRaycastHit(out var hit) && IsEnemyTankInGunSight(hit);

    public bool ResolveGunSightRaycastHit(out Hit hit)
    {
        gunSightCenterScreenPos = ScreenPoint();
        return Look(gunSightCenterScreenPos, RaycastLayers, _sightLine, out hit);
    }

    /// <summary>What the reticle that follows the barrel lies over.</summary>
    public bool ResolveGunSightIndicatorRaycastHit(out Hit hit)
    {
        var pixel = gameManager?.ResolveGunSightIndicatorScreenPointForRaycast() ?? ScreenPoint();
        return Look(pixel, RaycastLayers, Color.White, out hit);
    }

    /// <summary>Rockets look through what lets shells pass.</summary>
    public bool ResolveGunSightRaycastHitForRocket(out Hit hit)
    {
        gunSightCenterScreenPos = ScreenPoint();
        return Look(gunSightCenterScreenPos, GameLayerUtils.GetRocketRaycastLayerMask(), _sightLine, out hit);
    }

    public bool IsEnemyTankInGunSight(in Hit hit) => !IsAI && VehicleAt(hit) is { IsDestroyed: false, IsEnemy: true, IsCulled: false };

    /// <summary>Whether an enemy is the first thing between this vehicle's gun and a point.</summary>
    public bool IsRayCastOnRobot(Vector3 nearestPoint) => EnemyTowards(nearestPoint, jointGunBarrel ?? TargetLockPoint) != null;

    private VehicleController? EnemyTowards(Vector3 point, Node? from)
    {
        if (from == null) return null;
        var reach = Vector3.Distance(from.Position, point) + BehindPoint;
        if (!Rays.First(from.Position, point - from.Position, reach, RaycastLayers, out var hit)) return null;
        return VehicleAt(hit) is { IsDestroyed: false, IsEnemy: true, IsCulled: false } seen ? seen : null;
    }

    private Vector3 ScreenPoint() => gameManager?.ResolveGunSightScreenPointForRaycast() ?? new(Screen.Width / 2f, Screen.Height / 2f, 0);

    /// <param name="line">Colour of the ray, where rays are shown.</param>
    private bool Look(Vector3 pixel, int mask, Color line, out Hit hit)
    {
        hit = default;
        if (SceneNodeUtils.GetMainCamera() is not { } camera) return false;
        var (from, direction) = camera.RayThrough(Flat(pixel));
        var isHit = Rays.First(from, direction, MaxRaycastDistance, mask, out hit);
        // A post, a friend or who is glass may stand between the eye and the vehicle: the gun must not turn back to them.
        var toVehicle = Vector3.Dot(GetJointTurretPosition() - from, direction);
        if (isHit && hit.Distance < toVehicle && !(IsEnemyTankInGunSight(hit) && VehicleAt(hit) is { Opacity: 1 }))
            isHit = Rays.First(from + direction * toVehicle, direction, MaxRaycastDistance, mask, out hit);
        if (isHit && AppManager.IsDebugRays) FWDebug.DrawLine(from + direction * LineStart, hit.Point, line);
        return isHit;
    }

    private static Vector2 Flat(Vector3 pixel) => new(pixel.X, pixel.Y);

    private VehicleController? VehicleAt(in Hit hit) =>
        hit.Collider is { } part ? gameManager?.GetTankControllerByChild(part.Node) : null;
}
