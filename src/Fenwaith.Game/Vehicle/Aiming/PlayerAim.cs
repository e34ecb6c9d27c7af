namespace Fenwaith.Game;

/// <summary>
/// The player's aim. The crosshair is where the player looks, and the reticle is where the barrel points. In each frame, aim assist, gun,
/// turret, outline and reticle follow the crosshair. Only the player's own vehicle uses this.
/// </summary>
public sealed class PlayerAim(VehicleController vehicle, AimRays rays, TurretAim turret)
{
    private static readonly Color _debugRayColor = 0x3BD16F;

    private readonly ReticleMover _reticleMover = new(rays);

    public AimAssist Assist { get; } = new(vehicle, rays);
    public CrosshairOutline Outline { get; } = new(vehicle);

    /// <summary>The point in the world that the crosshair last pointed at.</summary>
    public Vector3 AimPoint { get; private set; }

    /// <summary>In pixels. The centre of the screen in scenes without a battle.</summary>
    private Vector3 CrosshairPosition =>
        vehicle.Battle?.View.CrosshairPoint ?? new(Screen.Width / 2f, Screen.Height / 2f, 0);

    public void Update(GameManager battle, Camera camera, float seconds)
    {
        if (battle.IsGameOver)
        {
            Outline.Clear();
            return;
        }
        var isHit = CastCrosshairRay(rays.LayerMask, out var hit);
        AimPoint = isHit ? hit.Point : GetSkyPoint(camera);
        Assist.Update(AimPoint, enemyUnderCrosshair: isHit ? rays.FindEnemy(hit) : null);
        PointGun(Assist.Target ?? AimPoint, seconds);
        Outline.OutlineVehicle(isHit ? rays.FindVehicle(hit) : null);
        if (battle.Gui?.GunSights.Reticle is { } reticle) UpdateReticle(reticle, camera, seconds);
    }

    /// <summary>Moves the reticle to where the barrel points, and colours it if that's an enemy.</summary>
    public void UpdateReticle(Reticle reticle, Camera camera, float seconds)
    {
        var isEquipped = vehicle.Weapons.FireControl != null;
        if (!isEquipped || vehicle.Joints.Barrel is not { } barrel) return;
        _reticleMover.Update(reticle, barrel, camera, CrosshairPosition, seconds, Assist.IsTurningCamera);
        reticle.IsOnEnemy = Assist.AimedTarget != null || (CastReticleRay(out var hit) && rays.FindEnemy(hit) != null);
    }

    /// <summary>Finds what is under the crosshair.</summary>
    public bool CastCrosshairRay(int layerMask, out Hit hit) =>
        rays.CastThrough(CrosshairPosition, layerMask, _debugRayColor, out hit);

    /// <summary>Finds what a rocket that is aimed with the crosshair would hit. Rockets pass through some objects.</summary>
    public bool CastRocketRay(out Hit hit) => CastCrosshairRay(GameLayers.RocketMask, out hit);

    /// <summary>Finds what is under the reticle.</summary>
    public bool CastReticleRay(out Hit hit) =>
        rays.CastThrough(vehicle.Battle?.View.GunPoint ?? CrosshairPosition, rays.LayerMask, Color.White, out hit);

    private void PointGun(Vector3 target, float seconds)
    {
        var isInstant = Assist.IsTurningCamera; // the camera already turns smoothly, and the gun must not lag behind it
        turret.ElevateGun(target, seconds, isInstant);
        var turretYaw = turret.RotateTurret(target, seconds, isInstant);
        vehicle.Drive?.HullFollowing?.Update(turretYaw, vehicle.Stats.TurretYawRange);
    }

    /// <summary>Returns a distant point under the crosshair, for the gun to aim at when the crosshair is on the open sky.</summary>
    private Vector3 GetSkyPoint(Camera camera)
    {
        var direction = camera.GetRayThrough(new(CrosshairPosition.X, CrosshairPosition.Y)).Direction;
        return camera.Node.Position + direction * AimRays.MaxDistance;
    }
}
