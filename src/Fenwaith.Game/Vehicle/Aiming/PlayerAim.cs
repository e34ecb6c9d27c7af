namespace Fenwaith.Game;

/// <summary>
/// The player's aim. The crosshair is where the player looks, and the reticle is where the barrel points. In each frame, aim assist, gun,
/// turret, outline and reticle follow the crosshair. Only the player's own vehicle uses this.
/// </summary>
public sealed class PlayerAim(VehicleController vehicle)
{
    private static readonly Color _debugRayColor = 0x3BD16F;

    private readonly GunReticle _reticle = new(vehicle.AimRays);

    /// <summary>Template of the crosshair in the normal view, for the battle screen.</summary>
    public Template? Crosshair { get; set; }

    /// <summary>Template of the crosshair in the sniper view, for the battle screen.</summary>
    public Template? SniperCrosshair { get; set; }

    public AimAssist Assist { get; } = new(vehicle, vehicle.AimRays);
    public CrosshairOutline Outline { get; } = new(vehicle);

    /// <summary>The point that the crosshair last pointed at.</summary>
    public Vector3 AimPoint { get; private set; }

    /// <summary>In pixels. The centre of the screen in scenes without a battle.</summary>
    private Vector3 CrosshairPosition => vehicle.Battle?.View.CrosshairPoint ?? new(Screen.Width / 2f, Screen.Height / 2f, 0);

    public void Update(GameManager battle, Camera camera, float seconds)
    {
        if (battle.IsGameOver)
        {
            Outline.Clear();
            return;
        }
        var rays = vehicle.AimRays;
        var isHit = CastCrosshairRay(rays.LayerMask, out var hit);
        AimPoint = isHit ? hit.Point : GetSkyPoint(camera);
        Assist.Update(AimPoint, enemyUnderCrosshair: isHit ? rays.FindEnemy(hit) : null);
        PointGun(Assist.Target ?? AimPoint, seconds, isInstant: Assist.IsTurningCamera);
        Outline.OutlineVehicle(isHit ? rays.FindVehicle(hit) : null);
        if (battle.Gui?.GunSights.Reticle is { } reticle) UpdateReticle(reticle, camera, seconds);
    }

    /// <summary>Moves the reticle to where the barrel points, and colours it if that's an enemy.</summary>
    public void UpdateReticle(GunSightIndicator reticle, Camera camera, float seconds)
    {
        if (vehicle.Weapons.Launcher == null || vehicle.Joints.Barrel is not { } barrel) return;
        _reticle.Update(reticle, barrel, camera, CrosshairPosition, seconds, Assist.IsTurningCamera);
        reticle.IsOnEnemy = Assist.AimedTarget != null || (CastReticleRay(out var hit) && vehicle.AimRays.FindEnemy(hit) != null);
    }

    /// <summary>Finds what is under the crosshair.</summary>
    public bool CastCrosshairRay(int layerMask, out Hit hit) =>
        vehicle.AimRays.CastThrough(CrosshairPosition, layerMask, _debugRayColor, out hit);

    /// <summary>Finds what a rocket that is aimed with the crosshair would hit. Rockets pass through some objects.</summary>
    public bool CastRocketRay(out Hit hit) => CastCrosshairRay(GameLayers.RocketMask, out hit);

    /// <summary>Finds what is under the reticle.</summary>
    public bool CastReticleRay(out Hit hit)
    {
        var reticlePosition = vehicle.Battle?.View.GunPoint ?? CrosshairPosition;
        return vehicle.AimRays.CastThrough(reticlePosition, vehicle.AimRays.LayerMask, Color.White, out hit);
    }

    private void PointGun(Vector3 target, float seconds, bool isInstant)
    {
        vehicle.TurretAim.ElevateGun(target, seconds, isInstant);
        var turretYaw = vehicle.TurretAim.RotateTurret(target, seconds, isInstant);
        vehicle.Drive?.HullFollowing?.Update(turretYaw, vehicle.Stats.TurretYawRange);
    }

    /// <summary>Returns a distant point under the crosshair, for the gun to aim at when the crosshair is on the open sky.</summary>
    private Vector3 GetSkyPoint(Camera camera)
    {
        var direction = camera.GetRayThrough(new(CrosshairPosition.X, CrosshairPosition.Y)).Direction;
        return camera.Node.Position + direction * AimRays.MaxDistance;
    }
}

/// <summary>Moves the reticle on the screen to the point that the barrel of the player's gun points at.</summary>
public sealed class GunReticle(AimRays rays)
{
    private const float Speed = 10; // how quickly the reticle moves
    private const float AssistedSpeed = 1000; // how quickly the reticle moves while aim assist turns the camera
    private const float SnapDistance = 14; // pixels from the centre of the crosshair within which the reticle snaps to it
    private const float OpenDistance = 10; // the reticle opens if it has to move farther sideways than this, in pixels

    private static readonly Color _debugLineColor = 0x3F7DEB;

    public void Update(GunSightIndicator reticle, Node barrel, Camera camera, Vector3 crosshairPosition, float seconds, bool isAssisted)
    {
        if (!Rays.Raycast(barrel.Position, barrel.Forward, AimRays.MaxDistance, rays.LayerMask, out var hit)) return;
        if (DebugOptions.ShowsRays) DebugLine.Draw(barrel.Position, hit.Point, _debugLineColor);
        var (oldPosition, newPosition) = (ToVector2(reticle.Node.Position), ToVector2(camera.ToScreen(hit.Point)));
        if (Vector2.Distance(newPosition, ToVector2(crosshairPosition)) <= SnapDistance) newPosition = ToVector2(crosshairPosition);
        var speed = isAssisted ? AssistedSpeed : Speed;
        reticle.Node.Position = new(Vector2.Lerp(oldPosition, newPosition, Smoothing.GetFactor(speed, seconds)), 0);
        reticle.Spread.IsGunTurning = MathF.Abs(oldPosition.X - newPosition.X) > OpenDistance;
    }

    private static Vector2 ToVector2(Vector3 screenPoint) => new(screenPoint.X, screenPoint.Y);
}
