namespace Fenwaith.Game;

// What the player's crosshair points at. Remote vehicles and bots have no crosshair.
public partial class VehicleController
{
    /// <summary>
    /// How far a line-of-sight ray continues beyond its target point, in metres. Needed because the centre of a robot can be hollow. Longer
    /// rays are slower.
    /// </summary>
    private const float RayOvershoot = 3;

    /// <summary>Metres from the camera to the start of a debug line. A line that started closer would cover the screen.</summary>
    private const float DebugLineOffset = 3;

    private static readonly Color _crosshairRayColor = 0x3BD16F, _gunRayColor = 0xE5483C;

    private Hit gunSightHit;
    private Vector3 gunSightCenterScreenPos, _aimPoint;

    /// <summary>Range of the rays of crosshairs and guns, in metres.</summary>
    public float MaxRaycastDistance => 2000;

    /// <summary>The layers hit by the rays of crosshairs and guns: everything solid except the player's own vehicle.</summary>
    public int RaycastLayers { get; set; } = GameLayerUtils.GetTankRaycastLayerMask();

    /// <summary>The point that aim assist and rockets aim at. A vehicle without it is never selected.</summary>
    public Node? TargetLockPoint { get; set; }

    /// <summary>Position of <see cref="TargetLockPoint"/>, or of the vehicle itself if it has none.</summary>
    public Vector3 LockPosition => (TargetLockPoint ?? Node).Position;

    /// <summary>The player's crosshair in the normal view.</summary>
    public Template? templateGunSight { get; set; }
    /// <summary>The player's crosshair in the sniper view.</summary>
    public Template? templateGunSightSniper { get; set; }

    /// <summary>Factor for the dispersion of shells while aim assist controls the camera.</summary>
    public float AutoAimShellDispersionMultiplier { get; set; } = 1.5f;

    /// <summary>The point that the crosshair last pointed at.</summary>
    public Vector3 GetGunSightTarget() => _aimPoint;

    /// <summary>The point to which aim assist corrects the player's shots, or null if it doesn't correct them.</summary>
    public Vector3? AssistedTarget => _aimAssistance.AimedTarget;

    /// <summary>
    /// Runs the player's aiming for one frame: casts the crosshair's ray, then updates aim assist, gun, turret and markers.
    /// </summary>
    private void UpdatePlayerAim(float deltaTime)
    {
        if (SceneNodeUtils.GetMainCamera() is not { } camera) return;
        if (gameManager is { IsGameOver: true })
        {
            _crosshairOutline.Clear();
            return;
        }
        var isHit = ResolveGunSightRaycastHit(out gunSightHit);
        _aimPoint = isHit ? gunSightHit.Point : GetSkyPoint(camera);
        SetGunSightToNearestTank(_aimPoint);
        ElevateGunAccordingToHitPoint(deltaTime, GetElevateNearestTank(_aimPoint));
        RotateTurretAccordingToCamera(deltaTime, GetRotateNearestTank(_aimPoint));
        if (isHit) OutlineTankInGunSight(gunSightHit);
        else _crosshairOutline.OutlineVehicle(target: null);
        if (gunLauncher != null && jointGunBarrel != null) UpdateReticle(gunLauncher, deltaTime, camera, jointGunBarrel);
    }

    /// <summary>A distant point under the crosshair, for the gun to aim at when the crosshair is on the open sky.</summary>
    private Vector3 GetSkyPoint(Camera camera)
    {
        var direction = camera.GetRayThrough(ToVector2(gunSightCenterScreenPos)).Direction;
        return camera.Node.Position + direction * MaxRaycastDistance;
    }

    /// <summary>Moves the reticle to where the barrel points, and colours it when it is over an enemy.</summary>
    private void UpdateReticle(GunLauncher launcher, float deltaTime, Camera camera, Node barrel)
    {
        launcher.UpdateGunSightIndicatorPosition(deltaTime, camera, barrel, gunSightCenterScreenPos);
        if (AssistedTarget != null || IsReticleOnEnemy()) launcher.SetTargetColorGunSightIndicator();
        else launcher.SetBasicColorGunSightIndicator();
    }

    private bool IsReticleOnEnemy() => ResolveGunSightIndicatorRaycastHit(out var hit) && IsEnemyTankInGunSight(hit);

    public bool ResolveGunSightRaycastHit(out Hit hit)
    {
        gunSightCenterScreenPos = GetAimScreenPoint();
        return CastAimRay(gunSightCenterScreenPos, RaycastLayers, _crosshairRayColor, out hit);
    }

    /// <summary>Finds what is under the reticle that follows the barrel.</summary>
    public bool ResolveGunSightIndicatorRaycastHit(out Hit hit)
    {
        var screenPoint = gameManager?.ResolveGunSightIndicatorScreenPointForRaycast() ?? GetAimScreenPoint();
        return CastAimRay(screenPoint, RaycastLayers, Color.White, out hit);
    }

    /// <summary>Like <see cref="ResolveGunSightRaycastHit"/>, but ignores objects that projectiles pass through.</summary>
    public bool ResolveGunSightRaycastHitForRocket(out Hit hit)
    {
        gunSightCenterScreenPos = GetAimScreenPoint();
        return CastAimRay(gunSightCenterScreenPos, GameLayerUtils.GetRocketRaycastLayerMask(), _crosshairRayColor, out hit);
    }

    public bool IsEnemyTankInGunSight(in Hit hit) => !IsAI && GetHitVehicle(hit) is { IsDestroyed: false, IsEnemy: true, IsCulled: false };

    /// <summary>Whether an enemy is the first thing on the line from this vehicle's gun to a point.</summary>
    public bool IsRayCastOnRobot(Vector3 nearestPoint) => FindFirstEnemyTowards(nearestPoint, jointGunBarrel ?? TargetLockPoint) != null;

    private VehicleController? FindFirstEnemyTowards(Vector3 point, Node? origin)
    {
        if (origin == null) return null;
        var maxDistance = Vector3.Distance(origin.Position, point) + RayOvershoot;
        if (!Rays.Raycast(origin.Position, point - origin.Position, maxDistance, RaycastLayers, out var hit)) return null;
        return GetHitVehicle(hit) is { IsDestroyed: false, IsEnemy: true, IsCulled: false } enemy ? enemy : null;
    }

    private Vector3 GetAimScreenPoint() =>
        gameManager?.ResolveGunSightScreenPointForRaycast() ?? new(Screen.Width / 2f, Screen.Height / 2f, 0);

    /// <param name="debugColor">Colour of the debug line.</param>
    private bool CastAimRay(Vector3 screenPoint, int layerMask, Color debugColor, out Hit hit)
    {
        hit = default;
        if (SceneNodeUtils.GetMainCamera() is not { } camera) return false;
        var (origin, direction) = camera.GetRayThrough(ToVector2(screenPoint));
        var isHit = Rays.Raycast(origin, direction, MaxRaycastDistance, layerMask, out hit);
        // A post, a teammate or a transparent vehicle may be between the camera and this vehicle. The gun must not turn back to aim at such
        // an obstacle.
        var vehicleDistance = Vector3.Dot(GetJointTurretPosition() - origin, direction);
        if (isHit && hit.Distance < vehicleDistance && !(IsEnemyTankInGunSight(hit) && GetHitVehicle(hit) is { Opacity: 1 }))
            isHit = Rays.Raycast(origin + direction * vehicleDistance, direction, MaxRaycastDistance, layerMask, out hit);
        if (isHit && AppManager.IsDebugRays) FWDebug.DrawLine(origin + direction * DebugLineOffset, hit.Point, debugColor);
        return isHit;
    }

    private static Vector2 ToVector2(Vector3 screenPoint) => new(screenPoint.X, screenPoint.Y);

    private VehicleController? GetHitVehicle(in Hit hit) =>
        hit.Collider is { } collider ? gameManager?.FindVehicleByPart(collider.Node) : null;
}
