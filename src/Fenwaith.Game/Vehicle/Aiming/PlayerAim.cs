namespace Fenwaith.Game;

/// <summary>
/// The player's aim: casts the crosshair's ray in each frame, then updates aim assist, gun, turret and markers. Remote vehicles and bots
/// have no crosshair.
/// </summary>
public sealed class PlayerAim(VehicleController vehicle, AimRays rays, CrosshairOutline outline)
{
    private static readonly Color _debugRayColor = 0x3BD16F;

    private readonly GunReticle _reticle = new(rays);

    /// <summary>The player's crosshair in the normal view.</summary>
    public Template? Crosshair { get; set; }

    /// <summary>The player's crosshair in the sniper view.</summary>
    public Template? SniperCrosshair { get; set; }

    public AimAssist Assist { get; } = new(vehicle, rays);

    /// <summary>The point that the crosshair last pointed at.</summary>
    public Vector3 AimPoint { get; private set; }

    private Vector3 CrosshairPosition =>
        vehicle.gameManager?.View.CrosshairPoint ?? new(Screen.Width / 2f, Screen.Height / 2f, 0);

    public void Update(GameManager battle, Camera camera, float seconds)
    {
        if (battle.IsGameOver)
        {
            outline.Clear();
            return;
        }
        var crosshairPosition = CrosshairPosition;
        var isHit = rays.CastThrough(crosshairPosition, rays.LayerMask, _debugRayColor, out var crosshairHit);
        AimPoint = isHit ? crosshairHit.Point : GetSkyPoint(camera, crosshairPosition);
        Assist.Update(AimPoint, rays.FindEnemy(crosshairHit));
        vehicle.TurretAim.ElevateGun(Assist.Target ?? AimPoint, seconds, isInstant: Assist.IsTurningCamera);
        vehicle.TurretAim.RotateTurret(Assist.Target ?? AimPoint, seconds, isInstant: Assist.IsTurningCamera);
        outline.OutlineVehicle(isHit ? rays.FindVehicle(crosshairHit) : null);
        if (battle.Gui?.GunSights.Reticle is { } reticle) UpdateReticle(reticle, camera, seconds);
    }

    /// <summary>Moves the reticle to where the barrel points, and colours it if that's an enemy.</summary>
    public void UpdateReticle(GunSightIndicator reticle, Camera camera, float seconds)
    {
        if (vehicle.Weapons.Launcher == null || vehicle.Joints.Barrel is not { } barrel) return;
        _reticle.Update(reticle, barrel, camera, CrosshairPosition, seconds, Assist.IsTurningCamera);
        reticle.IsOnEnemy = Assist.AimedTarget != null || (CastReticleRay(out var hit) && rays.FindEnemy(hit) != null);
    }

    /// <summary>Finds what is under the crosshair.</summary>
    /// <param name="layerMask">The layers that the ray hits.</param>
    public bool CastCrosshairRay(int layerMask, out Hit hit) => rays.CastThrough(CrosshairPosition, layerMask, _debugRayColor, out hit);

    /// <summary>Finds what is under the crosshair, and ignores objects that projectiles pass through.</summary>
    public bool CastRocketRay(out Hit hit) => CastCrosshairRay(GameLayerUtils.GetRocketRaycastLayerMask(), out hit);

    /// <summary>Finds what is under the reticle that follows the barrel.</summary>
    public bool CastReticleRay(out Hit hit)
    {
        var reticlePosition = vehicle.gameManager?.View.GunPoint ?? CrosshairPosition;
        return rays.CastThrough(reticlePosition, rays.LayerMask, Color.White, out hit);
    }

    /// <summary>Returns a distant point under the crosshair, for the gun to aim at when the crosshair is on the open sky.</summary>
    private static Vector3 GetSkyPoint(Camera camera, Vector3 crosshairPosition)
    {
        var direction = camera.GetRayThrough(new(crosshairPosition.X, crosshairPosition.Y)).Direction;
        return camera.Node.Position + direction * AimRays.MaxDistance;
    }
}
