namespace Fenwaith.Game;

// Older names of members in this folder, and shortcuts to parts of a class. New code uses the members behind them.

public sealed partial class Barrel
{
    public Node? shellLauncher { get => Muzzle; set => Muzzle = value; }
    public Animator? gunRecoilAnim { get => ShotAnimation; set => ShotAnimation = value; }
    public float timeDelay { get => DelaySeconds; set => DelaySeconds = value; }
    public int barrelIndex { get => Index; set => Index = value; }
    public IReadOnlyList<Node> EffectProperties { get => Flashes; set => Flashes = value; }
    public IReadOnlyList<Node> SniperEffectProperties { get => SniperFlashes; set => SniperFlashes = value; }
}

public partial class Weapon
{
    public VehicleController? tankController => Vehicle;
    public GunLauncher? gunLauncher => Vehicle?.Weapons.FireControl;
    public Barrel barrel { get => FirstBarrel; set => FirstBarrel = value; }
    public WeaponType weaponType { get => WeaponType; set => WeaponType = value; }
    public HubOrientation weaponOrientation { get => Orientation; set => Orientation = value; }
    public StretchingReticleSettings stretchingReticleSettings { get => ReticleSettings; set => ReticleSettings = value; }
    public ShellType shellType { get => ShellType; set => ShellType = value; }
    public float shellSpeed { get => ShellSpeed; set => ShellSpeed = value; }
    public float shotsPerMinute { get => ShotsPerMinute; set => ShotsPerMinute = value; }
    public int numberOfShotsInBurst { get => Trigger.ShotsPerPress; set => Trigger.ShotsPerPress = value; }
    public float timeBetweenShots { get => Trigger.SecondsBetweenShots; set => Trigger.SecondsBetweenShots = value; }

    /// <summary>Number of rockets left. See <see cref="RocketWeapon.RocketsLeft"/>.</summary>
    public int Capacity { get; set; } = 5;

    public void Setup(VehicleController vehicle, GunLauncher launcher) => Setup(vehicle);
    public bool IsFiring => Trigger.IsHeld;
    public bool CanFire() => CanStartBurst;
    public void Fire() => Trigger.Pull();
    public void StopFire() => Trigger.Release();
    public void FireShell() => TryFire();
    public int GetShots() => Volley.NextBarrels.Count + 1;
    public int SetBarrelIndex(int index) => NumberBarrels(index);
    public void Reloading() => OnRemoteReload();

    public int shellDamageMin { get => Damage.Min; set => Damage = Damage with { Min = value }; }
    public int shellDamageMax { get => Damage.Max; set => Damage = Damage with { Max = value }; }

    public float shellReloadTime { get => Reload.ReloadSeconds; set => Reload.ReloadSeconds = value; }
    public bool IsReloadingShell() => Reload.IsReloading;
    public float GetReloadTime() => Reload.ReloadSeconds;
    public float GetReloadTimeRemaining() => Reload.RemainingReloadSeconds;

    /// <summary>Seconds for which a burst weapon can still fire before it reloads. -1 for other weapons.</summary>
    public float GetRemainingTimeToContinuousFire() => Burst.IsContinuous ? Burst.SecondsLeft : -1;

    public bool EnableBurstFire => Trigger.ShotsPerPress > 1;
    public bool IsBurstFire { get => Burst.IsContinuous; set => Burst.IsContinuous = value; }
    public float BurstFireDuration { get => Burst.MaxSeconds; set => Burst.MaxSeconds = value; }
    public float MinimumBurstFireDuration { get => Burst.MinSeconds; set => Burst.MinSeconds = value; }

    public bool isRotating { get => Effects.HasRotatingBarrels; set => Effects.HasRotatingBarrels = value; }
    public float rotationStopDelay { get => Effects.RotationStopSeconds; set => Effects.RotationStopSeconds = value; }
    public float EffectDelay { get => Effects.FlashIntervalSeconds; set => Effects.FlashIntervalSeconds = value; }

    public Speaker? GunshotSound { get => Sounds.ShotSpeaker; set => Sounds.ShotSpeaker = value; }
    public Speaker? GunReloading { get => Sounds.ReloadSpeaker; set => Sounds.ReloadSpeaker = value; }
    public bool AudioPerShot { get => Sounds.IsPerShot; set => Sounds.IsPerShot = value; }
    public bool RotateWithLoopAudio { get => Sounds.LoopsWhileRotating; set => Sounds.LoopsWhileRotating = value; }

    public void FireRocketShell(Vector3 target) => (this as RocketWeapon)?.FireRocketAt(target);
    public void AiFireShell(Vector3 target) => (this as RocketWeapon)?.FireSalvoAt(target);
}

public sealed partial class Teleport
{
    public Template? teleporter_transfer { get => DepartureEffect; set => DepartureEffect = value; }
}

public sealed partial class EffectManager
{
    public Template? teleporter_transfercomplete { get => ArrivalEffect; set => ArrivalEffect = value; }
    public void CreateTransportCompleteEffect(Vector3 transferPosition) => ShowArrival(transferPosition);
}

public sealed partial class PoolManager
{
    public void VehicleIsTeleporting(VehicleController vehicle) => StopRocketsFollowing(vehicle);
}

public sealed partial class WeaponPoint
{
    public WeaponType weaponType { get => WeaponType; set => WeaponType = value; }
    public Weapon? weapon { get => Weapon; set => Weapon = value; }
    public Node? jointPoint { get => Joint; set => Joint = value; }
    public HubOrientation hubOrientation { get => Orientation; set => Orientation = value; }
}

/// <summary>A weapon with several barrels. Any weapon can have them, see <see cref="Volley"/>.</summary>
public class MultibarreledWeapon : Weapon
{
    public IReadOnlyList<Barrel> nextBarrels { get => Volley.NextBarrels; set => Volley.NextBarrels = value; }
    public void SetDelay() => AdaptDelays();
}

public sealed partial class RocketWeapon
{
    public IReadOnlyList<Barrel> shellLaunchers { get => Tubes; set => Tubes = value; }
    public int numberRocketShell { get => SalvoSize; set => SalvoSize = value; }
    public float timeBetweenRocketShell { get => SecondsBetweenRockets; set => SecondsBetweenRockets = value; }
}

public partial class GunLauncher
{
    private static Reticle? Reticle => GameGuiManager.Instance?.GunSights.Reticle;

    public bool IsReloadingShell() => DisplayedWeapon?.IsReloadingShell() == true;
    public float GetReloadTimeRemaining() => DisplayedWeapon?.GetReloadTimeRemaining() ?? 0;
    public float GetRemainingTimeToContinuousFire() => DisplayedWeapon?.GetRemainingTimeToContinuousFire() ?? 0;
    public float GetReloadTime() => DisplayedWeapon?.GetReloadTime() ?? 0;
    public void FireShellRocket(VehicleController target) => FireAt(target.LockPosition);
    public void UpdateGunSightIndicatorPosition(float deltaTime)
    {
        if (Reticle is { } reticle && Scenes.MainCamera is { } camera)
            _vehicle?.Aiming.Player.UpdateReticle(reticle, camera, deltaTime);
    }

    public void SetBasicColorGunSightIndicator() => Reticle?.IsOnEnemy = false;
    public void SetTargetColorGunSightIndicator() => Reticle?.IsOnEnemy = true;
    public bool IsTargetColor() => Reticle is { IsOnEnemy: true };
}

public sealed class ShootingControl : GunLauncher;

public partial class Shell
{
    public float MeshLength { get => Length; set => Length = value; }
    public float TimeToDestroyLostProjectile { get => MaxFlightSeconds; set => MaxFlightSeconds = value; }
    public float timeToDestroyTrail { get => TrailSeconds; set => TrailSeconds = value; }
    public void Setup(VehicleController shooter, Node muzzle, float speed, Vector3 target, Weapon? weapon = null) =>
        Fire(shooter, muzzle, speed, target, weapon);
    public void Setup(Node muzzle, float speed) => FireWithoutShooter(muzzle, speed);
    public void SetupAsTestMode(Node muzzle, float speed) => FireInGarage(muzzle, speed);
    public void DisableFromSec(float delaySeconds) => ReturnToPoolAfter(delaySeconds);
}

public sealed partial class RocketShell
{
    public float angleOfRotation { get => ClimbTurnSpeed; set => ClimbTurnSpeed = value; }
    public float multipleAgleOfRotation { get => HomingTurnFactor; set => HomingTurnFactor = value; }
    public float limitAngle { get => ClimbEndAngle; set => ClimbEndAngle = value; }
    public IReadOnlyList<RocketRoute> routes { get => Routes; set => Routes = value; }
    public VehicleController? targetVehicle => Target;
    public int ActualRoute => RouteIndex;
    public Emitter? rocketSmoke { get => Smoke; set => Smoke = value; }
    public IReadOnlyList<Emitter> rocketFlares { get => Flames; set => Flames = value; }
    public void VehicleLoss(VehicleController vehicle) => StopFollowing(vehicle);
}

public readonly partial record struct RocketRoute
{
    public float minDistanc => MinDistance;
}

public sealed partial class RocketLocking
{
    public void StartLocking(VehicleController vhc) => OnEnemyUnderCrosshair(vhc);
    public void StopLocking(VehicleController vhc) => OnCrosshairLeft(vhc);
    public void Setup(bool isAi, bool isMine) => Setup(isPlayer: isMine && !isAi);
    public float timeToLock { get => SecondsToLock; set => SecondsToLock = value; }
    public float lockBlinkingTime { get => BlinkSeconds; set => BlinkSeconds = value; }
    public Speaker? lockingAudio { get => LockingSound; set => LockingSound = value; }
    public Speaker? lockedAudio { get => LockedSound; set => LockedSound = value; }
    public LockState lockState => State;
    public VehicleController? locketVehicle => Target;
}

/// <summary>Calculates the damage of hits outside battles. Each battle has its own <see cref="Ballistics"/>.</summary>
public static class BallisticsManager
{
    private static Ballistics _ballistics = new();

    static BallisticsManager() => GameHost.GameStarting += Setup;

    public static void Setup() => _ballistics = new();
    public static float GetArmorPower(string armor) => Ballistics.GetArmourFactor(armor);
    public static int ResolveHitForce(Weapon weapon, VehicleController target) => _ballistics.CalculateUnarmouredDamage(weapon, target);
    public static int ResolveHitForce(Weapon weapon, VehicleController target, string colliderName, float hitAngle) =>
        _ballistics.CalculateDamage(weapon, target, colliderName, hitAngle);
}

public sealed partial class StretchingReticleSettings
{
    public float shell_dispersion { get => ShellDispersion; set => ShellDispersion = value; }
    public float shellDispersion => ShellDispersion;
}

public sealed partial class BunkerController
{
    public Node jointGunBarrel { get => Muzzle; init => Muzzle = value; }
    public Animator? gunRecoilAnim { get => Recoil; set => Recoil = value; }
    public Sound? gunShotAudioClip { get => ShotSound; set => ShotSound = value; }
    public float fireDelay { get => SecondsBetweenShots; set => SecondsBetweenShots = value; }
    public float shellSpeed { get => ShellSpeed; set => ShellSpeed = value; }
}

public sealed partial class ExplosionManager
{
    public bool UseEffects { get => AreEffectsOn; set => AreEffectsOn = value; }
    public void CreatePooledExplosion(ExplosionEnum explosionType, in Hit hit) => ShowHitEffect(explosionType, hit);
    public void CreateExplosion(Template? template, Vector3 position) => ShowEffect(template, position);
    public Template? tankDeathExplo { get => VehicleExplosion; set => VehicleExplosion = value; }
    public Template? haystackExplo { get => HaystackSplinters; set => HaystackSplinters = value; }
    public Template? fenceExplo { get => FenceSplinters; set => FenceSplinters = value; }
    public Template? sandbagsExplo { get => SandbagSplinters; set => SandbagSplinters = value; }
    public Template? boxExplo { get => BoxSplinters; set => BoxSplinters = value; }
    public Template? plankExplo { get => PlankSplinters; set => PlankSplinters = value; }
    public Template? barrelExplo { get => BarrelExplosion; set => BarrelExplosion = value; }
    public void CreateTankDeathExplosion(VehicleController vehicle) => ShowEffect(VehicleExplosion, vehicle.Joints.TurretPosition);
    public void CreateHaystackHitExplosion(Vector3 position) => ShowEffect(HaystackSplinters, position);
    public void CreateFenceHitExplosion(Vector3 position) => ShowEffect(FenceSplinters, position);
    public void CreateSandbagsHitExplosion(Vector3 position) => ShowEffect(SandbagSplinters, position);
    public void CreateBoxHitExplosion(Vector3 position) => ShowEffect(BoxSplinters, position);
    public void CreatePlankHitExplosion(Vector3 position) => ShowEffect(PlankSplinters, position);
    public void CreateBarrelHitExplosion(Vector3 position) => ShowEffect(BarrelExplosion, position);
    public void CreateSmokeEffect(Template? template, Vector3 position) => ShowEffect(template, position);
}

public sealed partial class GameAudioManager
{
    public void PlayAudioBattleStartVoiceRandom() => BattleAnnouncer.AnnounceStart();
    public void PlayAudioLetsGo() => BattleAnnouncer.Announce(Announcement.LetsGo);
    public void PlayAudioVictoryRandom() => BattleAnnouncer.Announce(Announcement.Victory);
    public void PlayAudioDefeatRandom() => BattleAnnouncer.Announce(Announcement.Defeat);
    public void PlayAudioVictoryCaptureFlag() => BattleAnnouncer.Announce(Announcement.VictoryVoiceWithFlag);
    public void PlayAudioDefeatCaptureFlag() => BattleAnnouncer.Announce(Announcement.DefeatVoiceWithFlag);
    public void PlayAudioOurFlagStolenVoiceRandom() => BattleAnnouncer.Announce(Announcement.FriendlyFlagStolen);
    public void PlayAudioTankStolenEnemyflag() => BattleAnnouncer.Announce(Announcement.EnemyFlagStolen);
    public void PlayAudioWereHit() => BattleAnnouncer.Announce(Announcement.WeAreHitLoaded);
    public void PlayAudioEnemySighted() => BattleAnnouncer.Announce(Announcement.EnemySightedLoaded);
    public void PlayAudioTankScoreIs70() => BattleAnnouncer.Announce(Announcement.VehicleScoreIs70Loaded);
    public void PlayAudioHpLeft60() => BattleAnnouncer.Announce(Announcement.hpLeft50);
    public void PlayAudioHpLeft30() => BattleAnnouncer.Announce(Announcement.hpLeft30);
    public void PlayAudioKilledEnemyVoiceRandom() => BattleAnnouncer.Announce(Announcement.KilledEnemy);
}

public sealed partial class Explosion
{
    public float explosionRadius { get => Radius; set => Radius = value; }
    public float explosionPower { get => Force; set => Force = value; }
    public float explosionUpwardsModifier { get => ForceDepth; set => ForceDepth = value; }
    public float explosionTorque { get => MaxAngularAcceleration; set => MaxAngularAcceleration = value; }
    public int waitFewFramesTillJointIsBroken { get => StepsBeforeRotation; set => StepsBeforeRotation = value; }
    public void Setup(float seconds) => StartPooled(seconds);
}

public sealed partial class MineController
{
    public float min_delay { get => MinAnimationDelay; set => MinAnimationDelay = value; }
    public float max_delay { get => MaxAnimationDelay; set => MaxAnimationDelay = value; }
    public float mine_explosion_delay { get => SecondsToExplosion; set => SecondsToExplosion = value; }
    public float y_offset { get => ExplosionHeight; set => ExplosionHeight = value; }
    public Speaker? MineDetection { get => WarningSound; set => WarningSound = value; }
    public void DetectMine(TankNetwork? reporter = null) => Trigger(reporter);
}

public sealed partial class MineList
{
    public int GetMyIndex(Node mineNode) => GetIndex(mineNode);
    public void DetectMineByIndex(int index) => TriggerMine(index);
}

public sealed partial class WreckColliderController
{
    public IgnorWreckType TypeDisableColliders { get => PartHandling; set => PartHandling = value; }
    public float MinDistanceForCheck { get => MaxRestMetres; set => MaxRestMetres = value; }
    public float MinRotationForCheck { get => MaxRestDegrees; set => MaxRestDegrees = value; }
    public float DelayForCheck { get => CheckIntervalSeconds; set => CheckIntervalSeconds = value; }
}

public sealed partial class ShieldController
{
    public float AnimationDelayInSec { get => FadeSeconds; set => FadeSeconds = value; }
    public float HitIndicatorDelayInSec { get => HitSeconds; set => HitSeconds = value; }
    public Model? renderer { get => Model; set => Model = value; }
}

public sealed partial class DamageController
{
    public float MiddleCoef { get => MiddleTierFactor; set => MiddleTierFactor = value; }
    public float VeteranCoef { get => UpperTierFactor; set => UpperTierFactor = value; }
    public float DamageDelayInSecond { get => SecondsBetweenDamage; set => SecondsBetweenDamage = value; }
}
