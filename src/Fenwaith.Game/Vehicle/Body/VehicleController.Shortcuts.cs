namespace Fenwaith.Game;

/// <summary>How a vehicle was destroyed.</summary>
public enum DestroyType { none, destroy, wreck }

// Shortcuts to the vehicle's parts. They do nothing of their own, so new code uses the parts directly.
public partial class VehicleController
{
    // Owner
    public string NickName { get => Owner.NickName; set => Owner.NickName = value; }
    public int PlayerId { get => Owner.PlayerId; set => Owner.PlayerId = value; }
    public bool IsPlatinum { get => Owner.IsPlatinum; set => Owner.IsPlatinum = value; }
    public bool isTeamA { get => Owner.IsTeamA; set => Owner.IsTeamA = value; }
    public bool isMine { get => Owner.Control == VehicleControl.Player; set => Owner.SetControl(VehicleControl.Player, value); }
    public bool IsAI { get => Owner.Control == VehicleControl.Bot; set => Owner.SetControl(VehicleControl.Bot, value); }
    public bool IsBot { get => Owner.IsBot; set => Owner.IsBot = value; }

    // Health
    public bool IsHpLow => Health.Announcer.HasWarnedOfLowHealth;
    public bool IsHpCritical => Health.Announcer.HasWarnedOfCriticalHealth;
    public Node? criticalHP_Emmiter { get => Health.Smoke; set => Health.Smoke = value; }
    public Node? forceField { get => Health.ForceField.Effect; set => Health.ForceField.Effect = value; }
    public float ForceFieldOnscreenTime { get => Health.ForceField.FlashSeconds; set => Health.ForceField.FlashSeconds = value; }
    public void SetCurretHP(int hitPoints) => Health.SetAfterHit(hitPoints);
    public void SetCurretHPFromDamageCollider(int damage) => Health.TakeHazardDamage(damage);
    public void ActivateForceField() => Health.ForceField.Play();
    public DamagedVehicle? MyVehiclesDataInDamagedCollider { get => HazardDamage; set => HazardDamage = value; }
    public void DoActionInDamagedCollider() => HazardDamage?.GenerateDamage();

    // Shield, fire and spray
    public Node? Shield { get => EnergyShield.Bubble; set => EnergyShield.Bubble = value; }
    public float ShieldTimeInSec { get => EnergyShield.RaisedSeconds; set => EnergyShield.RaisedSeconds = value; }
    public float ShieldReloadTimeInSec { get => EnergyShield.ReloadSeconds; set => EnergyShield.ReloadSeconds = value; }
    public bool ShieldActivated() => EnergyShield.IsRaised;
    public bool IsShieldReload() => EnergyShield.IsReloaded;
    public void ActivateMyShield() => EnergyShield.RaiseIfReloaded();
    public void ActivateShield() => EnergyShield.Raise();
    public void HitShield(Vector3? hitPosition = null) => EnergyShield.ShowHit(hitPosition);
    public Node? BurningEffect { get => EngineFire.Flames; set => EngineFire.Flames = value; }
    public Node? BurningResistEffect { get => EngineFire.ExtinguishEffect; set => EngineFire.ExtinguishEffect = value; }
    public bool Burning => EngineFire.IsBurning;
    public void StartBurnVehicle() => EngineFire.Start();
    public void StopBurnVehicle() => EngineFire.Stop();
    public Node? front_TankInTheWater_effect { get => Spray.FrontEffect; set => Spray.FrontEffect = value; }
    public Node? back_TankInTheWater_effect { get => Spray.BackEffect; set => Spray.BackEffect = value; }
    public void TankEnteredWater() => Spray.EnterWater();
    public void TankExitedWater() => Spray.LeaveWater();
    public void DisableWaterEmitters() => Spray.Disable();

    // Models, sounds and stability
    public Node? lod0_tank { get => IntactModel; set => IntactModel = value; }
    public Node? lod0_wreck { get => Wreck.Model; set => Wreck.Model = value; }
    public Node? BlobShadow => Visibility.Shadow;
    public Node? Lod0 => Visibility.CulledNode;
    public bool IsStopCulling => Visibility.HasJustTeleported;
    public bool isGfxLowQuality => HasLowQuality;
    public void Cull(bool isFar) => Visibility.Update(isFar);
    public void RefreshCullCollider() => Visibility.RefreshCollider();
    public void StopCullingAndHideLod() => Visibility.HideAfterTeleport();
    public void DisableLod0TankRenderers() => Models.Hide();
    public void EnableLod0TankRenderers() => Models.Show();
    public void HideMesh() => Models.HideInSniperView();
    public void ShowMesh() => Models.ShowAfterSniperView();
    public bool IsTankOutlined() => IsOutlined;
    public void SetTankOutlined(bool isOutlined) => IsOutlined = isOutlined;
    public Speaker? engineIdle { get => EngineSound.IdleLoop; set => EngineSound.IdleLoop = value; }
    public Speaker? engineBusy { get => EngineSound.BusyLoop; set => EngineSound.BusyLoop = value; }
    public float keelActivationRotation { get => _keel.MaxTilt; set => _keel.MaxTilt = value; }
    public float keelActivationSpeedSquare { get => _keel.MaxReverseSpeedSquare; set => _keel.MaxReverseSpeedSquare = value; }
    public float LocClampedAngleX => Tilt.Pitch;
    public float xLocAngleAbsClamped => MathF.Abs(Tilt.Pitch);
    public float zLocAngleAbsClamped => MathF.Abs(Tilt.Roll);

    // Names of nodes
    public string CollidersName => NodeNames.Colliders;
    public string TankClashColliderName => NodeNames.HullCollider;
    public string TankCulledColliderName => NodeNames.CulledCollider;
    public string CameraTargetName => VehicleNodeNames.CameraTarget;
    public string ExhaustEmitorsSceneNodeName => VehicleNodeNames.ExhaustEmitters;
    public string JointTurretName => VehicleNodeNames.Turret;
    public string JointGunBarrelName => VehicleNodeNames.Barrel;
    public string JointGunMantletName => VehicleNodeNames.Mantlet;

    // Destruction
    public DestroyType typeDestroyed => IsDestroyed ? DestroyType.wreck : DestroyType.none;
    public Template? templateWreckExploParts { get => Wreck.Debris; set => Wreck.Debris = value; }
    public Template? templateWreckSmokeEffect { get => Wreck.Smoke; set => Wreck.Smoke = value; }
    public Node? jointWreckSmokeEffect { get => Wreck.SmokeJoint; set => Wreck.SmokeJoint = value; }
    public bool isTankParalized => Wreck.IsFrozen;
    public bool IsTankDeadAndParalized => Wreck.IsAtRest;
    public void Destroy() => Explode();
    public void DestroyTank() => Explode();

    public void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank) =>
        Explode(shooterTank);

    // Stats
    public int maxSpeed { get => Stats.MaxSpeed; set => Stats.MaxSpeed = value; }
    public int maxReverseSpeed { get => Stats.MaxReverseSpeed; set => Stats.MaxReverseSpeed = value; }
    public int viewRange { get => Stats.ViewRange; set => Stats.ViewRange = value; }
    public int Zoom { get => Stats.Zoom; set => Stats.Zoom = value; }
    public int WeaponRotationSpeedInSecs { get => Stats.TurretTurnSeconds; set => Stats.TurretTurnSeconds = value; }
    public float WeaponRotationAngleMin { get => Stats.MinTurretYaw; set => Stats.MinTurretYaw = value; }
    public float WeaponRotationAngleMax { get => Stats.MaxTurretYaw; set => Stats.MaxTurretYaw = value; }
    public float ShotsPerMinute { get => Stats.ShotsPerMinute; set => Stats.ShotsPerMinute = value; }
    public bool EnableBurstFire { get => Stats.HasBursts; set => Stats.HasBursts = value; }
    public int numberOfShotsInBurst { get => Stats.ShotsPerBurst; set => Stats.ShotsPerBurst = value; }
    public float timeBetweenShots { get => Stats.BurstShotSeconds; set => Stats.BurstShotSeconds = value; }
    public int shellDamageMin { get => Stats.MinShellDamage; set => Stats.MinShellDamage = value; }
    public int shellDamageMax { get => Stats.MaxShellDamage; set => Stats.MaxShellDamage = value; }
    public float ShellDamageFactor { get => Stats.ShellDamageFactor; set => Stats.ShellDamageFactor = value; }
    public int DamagePerHit { get => Stats.DamagePerHit; set => Stats.DamagePerHit = value; }
    public int Accuracy { get => Stats.ReticleSize; set => Stats.ReticleSize = value; }
    public int ReloadTime { get => Stats.RocketReloadSeconds; set => Stats.RocketReloadSeconds = value; }
    public int RocketLevel { get => Stats.RocketBand; set => Stats.RocketBand = value; }
    public int RocketDamageMin { get => Stats.MinRocketDamage; set => Stats.MinRocketDamage = value; }
    public int RocketDamageMax { get => Stats.MaxRocketDamage; set => Stats.MaxRocketDamage = value; }
    public int Capacity { get => Stats.RocketCount; set => Stats.RocketCount = value; }
    public int Ricochet { get => Stats.RicochetChance; set => Stats.RicochetChance = value; }
    public int HitAbsorption { get => Stats.Armour; set => Stats.Armour = value; }
    public int Flammability { get => Stats.FireChance; set => Stats.FireChance = value; }
    public bool FlamabilityResist { get => Stats.IsFireResistant; set => Stats.IsFireResistant = value; }

    // Weapons
    public ImmutableArray<WeaponPoint> WeaponHubs { get => Weapons.Hubs; set => Weapons.Hubs = value; }
    public int ActiveShot { get => Weapons.ActiveShot; set => Weapons.ActiveShot = value; }
    public void SetupWeaponParameters(int weaponId) => Weapons.ApplyStats();
    public void Fire() => Weapons.FireGuns();
    public void Fire(WeaponType weaponType) => Weapons.Fire(weaponType);
    public void StopFire() => Weapons.StopFire();
    public void StopFire(WeaponType weaponType) => Weapons.StopFire(weaponType);
    public void AiFire(Vector3 target) => Weapons.FireSalvo(target);
    public void Fire(Vector3 target) => Weapons.FireRocket(target);
    public void Fire(Vector3 target, int barrelIndex) => Weapons.Replay.FireShell(target, barrelIndex);

    public Routine FireFromSec(float seconds, int shotInBurst, WeaponType? weaponType = null) =>
        Weapons.FireBurstShotLater(seconds, shotInBurst, weaponType);

    public void FireRocket(Vector3 target, int routeIndex, int tubeIndex) => Weapons.Replay.FireRocket(target, routeIndex, tubeIndex);

    public void FireRocketToTank(VehicleController target, int routeIndex, int tubeIndex) =>
        Weapons.Replay.FireRocket(target.LockPosition, routeIndex, tubeIndex, target);

    public void WeaponReloading(int barrelIndex) => Weapons.Replay.Reload();
    public GunLauncher? GetGunLaucher() => Weapons.Launcher;
    public bool IsLoadingProjectile() => Weapons.IsReloading;
    public float GetProjectileReloadTimeRemaining() => Weapons.ReloadSecondsLeft;
    public float GetProjectileReloadTime() => Weapons.Launcher?.GetReloadTime() ?? 0;
    public float GetRemainingTimeToContinuousFire() => Weapons.BurstSecondsLeft;
    public bool IsWeaponType(WeaponType type) => Weapons.HasType(type);
    public int GetCountWeaponType() => Weapons.WeaponTypeCount;
    public int GetShots() => Weapons.ShotCount;
    public Weapon? GetPrimaryWeapon() => Weapons.PrimaryWeapon;
    public RocketWeapon? GetSecondaryWeapon() => Weapons.SecondaryWeapon;

    /// <summary>Always false, because the HUD shows the reload progress itself.</summary>
    public bool CanShowProgress() => false;

    // Turret and gun
    public Node? turret_colliders { get => Joints.TurretColliders; set => Joints.TurretColliders = value; }
    public Node? GetJointTurret() => Joints.Turret;
    public Node? GetJointGunMantlet() => Joints.Mantlet;
    public Node? GetJointGunBarrel() => Joints.Barrel;
    public Vector3 GetJointTurretPosition() => Joints.TurretPosition;
    public Quaternion GetTurretLocalRotation() => Joints.TurretRotation;
    public Quaternion GetGunLocalRotation() => Joints.GunRotation;
    public void SetTurretLocalRotation(Quaternion rotation) => Joints.RotateTurret(rotation);
    public void SetGunLocalRotation(Quaternion rotation) => Joints.RotateGun(rotation);
    public void RotateTowardJointTurret(Vector3 angles, float maxDegrees) => Joints.RotateTurretTowards(angles, maxDegrees);
    public void SetupJointTurretWithCollidersByParent(Node? parent) => Joints.Find(parent);
    public void SetupWeaponJoints() => Joints.FindWeaponJoints();
    public float WeaponElevationAngleUp { get => TurretAim.HighestPitch; set => TurretAim.HighestPitch = value; }
    public float WeaponElevationAngleDown { get => TurretAim.LowestPitch; set => TurretAim.LowestPitch = value; }
    public int ImpactReticleDampening { get => TurretAim.GunSpeed; set => TurretAim.GunSpeed = value; }
    public bool ExternalTurretControl { get => BotAim.IsInControl; set => BotAim.IsInControl = value; }
    public bool EnableExternalTurretRotation { get => BotAim.IsFollowingTarget; set => BotAim.IsFollowingTarget = value; }
    public Vector3 ExternalTargetPoint { get => BotAim.Target; set => BotAim.Target = value; }
    public bool IsAIAutoAim { get => BotAim.IsGunInstant; set => BotAim.IsGunInstant = value; }
    public void RotateTurretAccordingToCamera(float deltaTime, Vector3 point) => TurretAim.RotateTurret(point, deltaTime);
    public void ElevateGunAccordingToHitPoint(float deltaTime, Vector3 point) => TurretAim.ElevateGun(point, deltaTime);

    // The player's crosshair and camera
    public Template? templateGunSight { get => PlayerAim.Crosshair; set => PlayerAim.Crosshair = value; }
    public Template? templateGunSightSniper { get => PlayerAim.SniperCrosshair; set => PlayerAim.SniperCrosshair = value; }
    public float MaxRaycastDistance => AimRays.MaxDistance;
    public int RaycastLayers { get => AimRays.LayerMask; set => AimRays.LayerMask = value; }
    public float minAngleForAutomaticGunSight { get => PlayerAim.Assist.MaxAngle; set => PlayerAim.Assist.MaxAngle = value; }
    public AimingTrigger? AssistedAimingTrigger => AimingTrigger;

    public float AutoAimShellDispersionMultiplier
    {
        get => PlayerAim.Assist.DispersionFactor;
        set => PlayerAim.Assist.DispersionFactor = value;
    }

    public void SetCameraTargetToGunPositionY() => CameraMount.MoveToGuns();
    public void SetCameraTargetToOriginalPosition() => CameraMount.MoveAboveVehicle();
    public Vector3 GetGunSightTarget() => PlayerAim.AimPoint;
    public bool ResolveGunSightRaycastHit(out Hit hit) => PlayerAim.CastCrosshairRay(AimRays.LayerMask, out hit);
    public bool ResolveGunSightRaycastHitForRocket(out Hit hit) => PlayerAim.CastRocketRay(out hit);
    public bool ResolveGunSightIndicatorRaycastHit(out Hit hit) => PlayerAim.CastReticleRay(out hit);
    public bool IsEnemyTankInGunSight(in Hit hit) => AimRays.FindEnemy(hit) != null;
    public bool IsRayCastOnRobot(Vector3 nearestPoint) => AimRays.IsEnemyTowards(nearestPoint);
    public bool OutlineTankInGunSight(in Hit hit) => !IsAI && CrosshairOutline.OutlineVehicle(AimRays.FindVehicle(hit));
    public void SetAssistedColliders() => PlayerAim.Assist.CreateTriggers();
    public AimingTrigger SetAssistetTrigger(AssistedAimingController settings) => GetOrCreateAimingTrigger(settings);
    public Vector3 GetElevateNearestTank(Vector3 point) => PlayerAim.Assist.Target ?? point;
    public Vector3 GetRotateNearestTank(Vector3 point) => PlayerAim.Assist.Target ?? point;
    public void SetGunSightToNearestTank(Vector3 crosshairPoint) => PlayerAim.Assist.Update(crosshairPoint);
    public void SetGunSightToNearestTankVerticalOnly(Vector3 crosshairPoint) => PlayerAim.Assist.UpdateVertically(crosshairPoint);

    // Others
    protected AIDynamicAstarObstacle? aiDynamicObstacle => BotParts.Obstacle;
    public void AddAiDynamicObstacle(Pathfinder pathfinder) => BotParts.AddObstacle(pathfinder);
    public void OnGameManagerReadySetup() => Join(GameManager.Instance!);
    public void SetupSettings(int tankId, int weaponId, bool isMine,
        TankSettings tankSettings, WeaponSettings weaponSettings, WeaponSettings rocketSettings, bool isAI)
    {
        this.isMine = isMine;
        new VehicleLoadout(tankId, weaponId, tankSettings, weaponSettings, rocketSettings).Equip(this, isAI);
    }

    public void SetupOfflineData() => OfflineVehicle.SetUp(this);
    public bool IsMyVehicle => IsLocal;
    public bool IsTankEnemy(bool isMyTankTeamA) => isTeamA != isMyTankTeamA;
    public TrackController? GetTrackController() => ParametersController;
}
