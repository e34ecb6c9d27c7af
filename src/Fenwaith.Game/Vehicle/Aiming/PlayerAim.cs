namespace Fenwaith.Game;

/// <summary>
/// The player's aim: casts the crosshair's ray in each frame, then updates aim assist, gun, turret and markers. Remote vehicles and bots
/// have no crosshair.
/// </summary>
public sealed class PlayerAim(VehicleController vehicle, AimRays rays, CrosshairOutline outline)
{
    private static readonly Color _debugRayColor = 0x3BD16F;

    private readonly GunAimAssist _gunAssist = new(vehicle, rays);
    private readonly CameraAimAssist _cameraAssist = new(vehicle);
    private readonly GunReticle _reticle = new(rays);
    private Hit _crosshairHit;

    /// <summary>The player's crosshair in the normal view.</summary>
    public Template? Crosshair { get; set; }

    /// <summary>The player's crosshair in the sniper view.</summary>
    public Template? SniperCrosshair { get; set; }

    /// <summary>Largest angle from the crosshair at which aim assist selects a vehicle, in degrees.</summary>
    public float MaxAssistAngle { get; set; } = 15;

    /// <summary>Factor for the dispersion of shells while aim assist controls the camera.</summary>
    public float AssistedDispersionFactor { get; set; } = 1.5f;

    /// <summary>The point that the crosshair last pointed at.</summary>
    public Vector3 AimPoint { get; private set; }

    /// <inheritdoc cref="GunAimAssist.Target"/>
    public Vector3? AssistTarget => _gunAssist.Target;

    /// <inheritdoc cref="GunAimAssist.AimedTarget"/>
    public Vector3? AimedTarget => _gunAssist.AimedTarget;

    private Vector3 CrosshairPosition =>
        vehicle.gameManager?.View.CrosshairPoint ?? new(Screen.Width / 2f, Screen.Height / 2f, 0);

    public void Update(float seconds)
    {
        if (Scenes.MainCamera is not { } camera) return;
        if (vehicle.gameManager is { IsGameOver: true })
        {
            outline.Clear();
            return;
        }
        var crosshairPosition = CrosshairPosition;
        var isHit = rays.CastThrough(crosshairPosition, rays.LayerMask, _debugRayColor, out _crosshairHit);
        AimPoint = isHit ? _crosshairHit.Point : GetSkyPoint(camera, crosshairPosition);
        UpdateAimAssist(AimPoint);
        // While aim assist turns the camera, turret and gun keep up with it.
        var isInstant = vehicle.gameManager?.playerCamera is { Targets.IsAutoAimActive: true };
        vehicle.TurretAim.ElevateGun(AssistTarget ?? AimPoint, seconds, isInstant);
        vehicle.TurretAim.RotateTurret(AssistTarget ?? AimPoint, seconds, isInstant);
        outline.OutlineVehicle(isHit ? rays.FindVehicle(_crosshairHit) : null);
        UpdateReticle(seconds);
    }

    /// <summary>Moves the reticle to where the barrel points, and colours it if that's an enemy.</summary>
    public void UpdateReticle(float seconds)
    {
        if (vehicle.Weapons.Launcher == null || vehicle.Joints.Barrel is not { } barrel) return;
        if (Scenes.MainCamera is not { } camera || GameGuiManager.Instance?.GunSights.Reticle is not { } reticle) return;
        _reticle.Update(reticle, barrel, camera, CrosshairPosition, seconds);
        reticle.IsOnEnemy = AimedTarget != null || IsReticleOnEnemy();
    }

    /// <summary>Runs the aim assist that the player has selected.</summary>
    public void UpdateAimAssist(Vector3 aimPoint)
    {
        if (vehicle.gameManager is not { IsGameStarted: true, playerCamera: { } camera } battle) return;
        var vehicles = battle.Vehicles.All;
        var view = new CrosshairView(vehicle, camera, aimPoint);
        // Needed even while aim assist is off: trees in front of the nearest vehicle become transparent.
        camera.Targets.NearestVehicle = view.FindNearestVehicle(vehicles, enemiesOnly: false, out _);
        var mode = AutoAimSwitcher.Mode;
        if (AssistedAimingController.Instance is { UseAssistedAiming: true } settings)
        {
            var (hud, isEnabled) = (GameGuiManager.Instance?.gameHudController, mode != AimAssistMode.Off);
            _gunAssist.Update(settings, hud, view, vehicles, isEnabled, rays.FindEnemy(_crosshairHit));
        }
        else if (mode == AimAssistMode.VerticalOnly) _cameraAssist.TurnVertically(view, vehicles);
        else if (mode != AimAssistMode.Off) _cameraAssist.TurnToSelectedEnemy(view, vehicles);
    }

    /// <summary>
    /// Creates the aim assist spheres of all enemies when the battle starts. Enemies that join later get theirs when they first come into
    /// the player's view.
    /// </summary>
    public void CreateAimingTriggers()
    {
        if (vehicle.gameManager == null || AssistedAimingController.Instance is not { UseAssistedAiming: true } settings) return;
        foreach (var enemy in vehicle.gameManager.Vehicles.FindLivingEnemies()) enemy.GetOrCreateAimingTrigger(settings);
    }

    /// <summary>Runs the aim assist that only turns the camera up and down.</summary>
    public void UpdateVerticalAimAssist(Vector3 aimPoint)
    {
        if (vehicle.gameManager is not { playerCamera: { } camera } battle) return;
        _cameraAssist.TurnVertically(new(vehicle, camera, aimPoint), battle.Vehicles.All);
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

    private bool IsReticleOnEnemy() => CastReticleRay(out var hit) && rays.FindEnemy(hit) != null;

    /// <summary>Returns a distant point under the crosshair, for the gun to aim at when the crosshair is on the open sky.</summary>
    private static Vector3 GetSkyPoint(Camera camera, Vector3 crosshairPosition)
    {
        var direction = camera.GetRayThrough(new(crosshairPosition.X, crosshairPosition.Y)).Direction;
        return camera.Node.Position + direction * AimRays.MaxDistance;
    }
}
