namespace Fenwaith.Game;

// The doors to the vehicle's aim: its turret and gun, the player's crosshair, and aim assist.
public partial class VehicleController
{
    /// <summary>Bots with <see cref="IsAIAutoAim"/> raise their guns as if this many times more time had passed.</summary>
    private const float BotElevationFactor = 100;

    private readonly TurretAim _turretAim;
    private readonly AimRays _aimRays;
    private readonly PlayerAim _playerAim;
    private readonly VehicleCameraTarget _cameraTargetPosition;

    /// <inheritdoc cref="TurretAim.HighestPitch"/>
    public float WeaponElevationAngleUp { get => _turretAim.HighestPitch; set => _turretAim.HighestPitch = value; }

    /// <inheritdoc cref="TurretAim.LowestPitch"/>
    public float WeaponElevationAngleDown { get => _turretAim.LowestPitch; set => _turretAim.LowestPitch = value; }

    /// <inheritdoc cref="TurretAim.HullClearance"/>
    public ImmutableArray<float> GunDepressionLimits { get => _turretAim.HullClearance; set => _turretAim.HullClearance = value; }

    /// <inheritdoc cref="TurretAim.GunSpeed"/>
    public int ImpactReticleDampening { get => _turretAim.GunSpeed; set => _turretAim.GunSpeed = value; }

    // A bot's AI sets the following properties.
    public bool ExternalTurretControl { get; set; }
    public bool EnableExternalTurretRotation { get; set; }
    public Vector3 ExternalTargetPoint { get; set; }

    /// <summary>Whether a bot's gun moves up and down to its target instantly.</summary>
    public bool IsAIAutoAim { get; set; }

    /// <summary>The point that aim assist and rockets aim at. A vehicle without it is never selected.</summary>
    public Node? TargetLockPoint { get; set; }

    /// <summary>Position of <see cref="TargetLockPoint"/>, or of the vehicle itself if it has none.</summary>
    public Vector3 LockPosition => (TargetLockPoint ?? Node).Position;

    /// <summary>The player's crosshair in the normal view.</summary>
    public Template? templateGunSight { get; set; }

    /// <summary>The player's crosshair in the sniper view.</summary>
    public Template? templateGunSightSniper { get; set; }

    /// <inheritdoc cref="AimRays.MaxDistance"/>
    public float MaxRaycastDistance => AimRays.MaxDistance;

    /// <inheritdoc cref="AimRays.LayerMask"/>
    public int RaycastLayers { get => _aimRays.LayerMask; set => _aimRays.LayerMask = value; }

    /// <summary>Factor for the dispersion of shells while aim assist controls the camera.</summary>
    public float AutoAimShellDispersionMultiplier { get; set; } = 1.5f;

    /// <summary>Largest angle from the crosshair at which a vehicle is selected, in degrees.</summary>
    public float minAngleForAutomaticGunSight { get; set; } = 15;

    /// <summary>The sphere around this vehicle in which another player's crosshair counts as aiming at the vehicle.</summary>
    public AimingTrigger? AssistedAimingTrigger { get; private set; }

    /// <summary>The point to which aim assist corrects the player's shots, or null if it doesn't correct them.</summary>
    public Vector3? AssistedTarget => _playerAim.AimedTarget;

    /// <summary>
    /// Whether aim assist controls the player's camera. While it does, gun and turret turn instantly. Never true for bots.
    /// </summary>
    private bool IsAimAssisted => isMine && !ExternalTurretControl && gameManager?.playerCamera is { IsAutoAim: true };

    public void SetCameraTargetToGunPositionY() => _cameraTargetPosition.MoveToGuns();
    public void SetCameraTargetToOriginalPosition() => _cameraTargetPosition.MoveAboveVehicle();

    public void RotateTurretAccordingToCamera(float deltaTime, Vector3 crosshairPoint) =>
        _turretAim.RotateTurret(crosshairPoint, deltaTime, isInstant: IsAimAssisted);

    public void ElevateGunAccordingToHitPoint(float deltaTime, Vector3 crosshairPoint) =>
        _turretAim.ElevateGun(crosshairPoint, deltaTime, isInstant: IsAimAssisted);

    /// <inheritdoc cref="TurretAim.CanPointAt"/>
    public bool CanPointAt(Vector3 point) => _turretAim.CanPointAt(point);

    /// <summary>The point that the crosshair last pointed at.</summary>
    public Vector3 GetGunSightTarget() => _playerAim.AimPoint;

    public bool ResolveGunSightRaycastHit(out Hit hit) => _playerAim.CastCrosshairRay(RaycastLayers, out hit);

    /// <summary>Like <see cref="ResolveGunSightRaycastHit"/>, but ignores objects that projectiles pass through.</summary>
    public bool ResolveGunSightRaycastHitForRocket(out Hit hit) =>
        _playerAim.CastCrosshairRay(GameLayerUtils.GetRocketRaycastLayerMask(), out hit);

    /// <summary>Finds what is under the reticle that follows the barrel.</summary>
    public bool ResolveGunSightIndicatorRaycastHit(out Hit hit) => _playerAim.CastReticleRay(out hit);

    public bool IsEnemyTankInGunSight(in Hit hit) => _aimRays.FindEnemy(hit) != null;

    /// <summary>Whether an enemy is the first thing on the line from this vehicle's gun to a point.</summary>
    public bool IsRayCastOnRobot(Vector3 nearestPoint) =>
        _aimRays.FindFirstEnemyTowards(nearestPoint, jointGunBarrel ?? TargetLockPoint) != null;

    /// <inheritdoc cref="CrosshairOutline.OutlineVehicle"/>
    public bool OutlineTankInGunSight(in Hit gunSightHit) => !IsAI && _crosshairOutline.OutlineVehicle(_aimRays.FindVehicle(gunSightHit));

    /// <summary>
    /// Creates the aim assist spheres of all enemies when the battle starts. Enemies that join later get theirs when they first come into
    /// the player's view.
    /// </summary>
    public void SetAssistedColliders()
    {
        if (gameManager == null || AssistedAimingController.Instance is not { UseAssistedAiming: true } settings) return;
        foreach (var enemy in gameManager.GetEnemyLiveTank()) enemy.SetAssistetTrigger(settings);
    }

    public AimingTrigger SetAssistetTrigger(AssistedAimingController settings) => AssistedAimingTrigger ??= new(this, settings);

    /// <summary>Where the gun aims: at the enemy selected by aim assist, or else at the given point.</summary>
    public Vector3 GetElevateNearestTank(Vector3 point) => _playerAim.AssistTarget ?? point;

    /// <inheritdoc cref="GetElevateNearestTank"/>
    public Vector3 GetRotateNearestTank(Vector3 point) => _playerAim.AssistTarget ?? point;

    /// <summary>Runs aim assist for one frame.</summary>
    /// <param name="crosshairPoint">The point under the crosshair.</param>
    public void SetGunSightToNearestTank(Vector3 crosshairPoint) => _playerAim.UpdateAimAssist(crosshairPoint);

    /// <inheritdoc cref="PlayerAim.UpdateVerticalAimAssist"/>
    public void SetGunSightToNearestTankVerticalOnly(Vector3 crosshairPoint) => _playerAim.UpdateVerticalAimAssist(crosshairPoint);

    /// <summary>Turns turret and gun towards the point under the player's crosshair, or the one that a bot has chosen.</summary>
    private void UpdateTurretRotation(float deltaTime)
    {
        if (!ExternalTurretControl)
        {
            if (isMine) _playerAim.Update(deltaTime, _weapons.Launcher);
            return;
        }
        if (!EnableExternalTurretRotation) return;
        RotateTurretAccordingToCamera(deltaTime, ExternalTargetPoint);
        ElevateGunAccordingToHitPoint(IsAIAutoAim ? deltaTime * BotElevationFactor : deltaTime, ExternalTargetPoint);
    }

    private void SetupCorrectionsForGunBarrelDislocationAndSniper()
    {
        if (jointTurret != null && jointGunBarrel != null) _turretAim.MeasureMuzzleOffset(jointTurret, jointGunBarrel);
        _cameraTargetPosition.Measure();
    }
}
