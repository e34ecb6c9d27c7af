namespace Fenwaith.Game;

/// <summary>Makes the bot aim at a vehicle and fire in bursts, for as long as the vehicle is in sight.</summary>
public sealed class AICommand_FireAt(VehicleController target) : AICommand
{
    // Cosines of the angles to the target within which the bot opens fire (4 degrees) and keeps firing (8 degrees)
    private const float OpenFireCosine = 0.998f, KeepFiringCosine = 0.99f;

    // The league determines the longest pause between two bursts.
    private const float MinBurstSeconds = 1, MaxBurstSeconds = 4, MinPauseSeconds = 1;
    private const float MaxPauseFactor = 6; // lengthens the pauses at full leniency, which is for new players
    private const float NearTargetMetres = 8; // hits on obstacles this close to the target look well aimed

    private bool _isFiring;
    private double _phaseEndTime; // when the current burst, or the pause after it, ends

    public VehicleController Target => target;

    /// <summary>Whether the bot leaves the target to a new player, who is about to destroy it.</summary>
    private bool IsReservedForNewPlayer => Bot.Manager?.BeginnerHelp.IsReservedForNewPlayer(target) == true;

    public override void Update()
    {
        var isInSight = Bot.Vision.Target == target && Bot.Vision.IsTargetIntact;
        if (!isInSight || Bot.Vehicle is not { } vehicle)
        {
            Finish();
            return;
        }
        Bot.AimPoint = target.LockPosition;
        if (_isFiring) ContinueBurst(vehicle);
        else if (CanOpenFire(vehicle)) OpenFire(vehicle);
    }

    private void ContinueBurst(VehicleController vehicle)
    {
        var hasLostAim = vehicle.Joints.GetAimCosine(target.LockPosition) < KeepFiringCosine;
        var isBurstOver = Clock.Now > _phaseEndTime || hasLostAim || IsReservedForNewPlayer;
        if (isBurstOver) PauseFire(vehicle, ChoosePauseSeconds());
        else if (IsLineOfFireBlocked(vehicle)) PauseFire(vehicle, MinPauseSeconds);
    }

    private bool CanOpenFire(VehicleController vehicle)
    {
        var isPausing = Clock.Now <= _phaseEndTime || Clock.Now <= Bot.Vision.ReadyToFireTime;
        if (isPausing || IsReservedForNewPlayer) return false;
        var isOnTarget = vehicle.Joints.GetAimCosine(target.LockPosition) > OpenFireCosine;
        return isOnTarget && !IsLineOfFireBlocked(vehicle);
    }

    private void OpenFire(VehicleController vehicle)
    {
        _isFiring = true;
        _phaseEndTime = Clock.Now + Dice.NextFloat(MinBurstSeconds, MaxBurstSeconds);
        vehicle.Aiming.Bot.IsGunInstant = true;
        vehicle.Weapons.FireGuns();
    }

    private void PauseFire(VehicleController vehicle, float seconds)
    {
        _isFiring = false;
        _phaseEndTime = Clock.Now + seconds;
        vehicle.Weapons.StopFire();
    }

    protected override void OnFinish()
    {
        Bot.Vehicle?.Aiming.Bot.IsGunInstant = false;
        if (_isFiring) Bot.Vehicle?.Weapons.StopFire();
    }

    /// <summary>Whether a wall or a teammate blocks the line of fire. A bot can see over obstacles that its shells would hit.</summary>
    private bool IsLineOfFireBlocked(VehicleController vehicle)
    {
        if (vehicle.Joints.Barrel is not { } barrel) return true;
        var checkedDistance = Vector3.Distance(barrel.Position, target.LockPosition) - NearTargetMetres;
        if (checkedDistance <= 0) return false;

        var layers = vehicle.Aiming.Rays.LayerMask;
        var isHit = Rays.Raycast(barrel.Position, barrel.Forward, checkedDistance, layers, out var hit, ignoredBody: vehicle.rigidbody);
        if (!isHit) return false;

        var isEnemyHit = Bot.FindVehicle(hit.Collider.Node) is { IsDestroyed: false } hitVehicle && Bot.IsEnemy(hitVehicle);
        return !isEnemyHit;
    }

    private float ChoosePauseSeconds()
    {
        var maxSeconds = MathF.Max(MinPauseSeconds, Bot.GetAbility(ParameterType.SecondsToPause));
        maxSeconds *= float.Lerp(1, MaxPauseFactor, Bot.GetLeniency(target));
        return Dice.NextFloat(MinPauseSeconds, maxSeconds);
    }
}

/// <summary>Makes the bot fire a salvo of rockets straight ahead, at an enemy too close to wait for a lock.</summary>
public sealed class AICommand_FireRocketAt(VehicleController target) : AICommand
{
    private const float OpenFireCosine = 0.998f; // of an angle of 4 degrees between barrel and target

    public override void Update()
    {
        var isInSight = Bot.Vision.Target == target && Bot.Vision.IsTargetIntact;
        if (!isInSight || Bot.Vehicle is not { Joints.Barrel: not null } vehicle)
        {
            Finish();
            return;
        }
        Bot.AimPoint = target.LockPosition;
        if (vehicle.Joints.GetAimCosine(target.LockPosition) < OpenFireCosine) return;
        vehicle.Weapons.Fire(WeaponType.rocket);
        vehicle.Weapons.StopFire(WeaponType.rocket); // stops at once, so that the launcher fires only one salvo
        Finish();
    }
}
