namespace Fenwaith.Game;

/// <summary>Makes the bot aim at a vehicle and fire in bursts, for as long as the vehicle is in sight.</summary>
public sealed class AICommand_FireAt(VehicleController target) : AICommand
{
    // Cosines of the angles between barrel and target within which the bot opens fire, and keeps firing.
    private const float OpenFireCosine = 0.998f, HoldFireCosine = 0.99f;
    private const float NearTargetMetres = 8; // obstacles this close to the target don't stop a bot from firing: its hits look well aimed

    // Length of bursts of fire, and of the shortest pause between them, in seconds. The league determines the longest pause.
    private const float MinBurstSeconds = 1, MaxBurstSeconds = 4, MinPauseSeconds = 1;
    private const float MaxPauseFactor = 6; // lengthens the pauses at full leniency, which is for new players

    private bool _isFiring;
    private double _phaseEndTime; // when the current burst of fire, or the pause after it, ends

    public VehicleController Target => target;

    /// <summary>Whether the bot leaves the target to a new player, who is about to destroy it.</summary>
    private bool IsReservedForNewPlayer => Bot.Manager?.BeginnerHelp.IsReservedForNewPlayer(target) == true;

    public override void Update()
    {
        var isInSight = target is { IsGone: false, IsDestroyed: false } && Bot.Vision.Target == target;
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
        var isBurstOver = Clock.Now > _phaseEndTime || GetAimCosine(vehicle) < HoldFireCosine || IsReservedForNewPlayer;
        if (isBurstOver) HoldFire(vehicle, GetPauseSeconds());
        else if (IsLineOfFireBlocked(vehicle)) HoldFire(vehicle, MinPauseSeconds);
    }

    private bool CanOpenFire(VehicleController vehicle)
    {
        if (Clock.Now <= _phaseEndTime || IsReservedForNewPlayer) return false;
        return GetAimCosine(vehicle) > OpenFireCosine && Clock.Now > Bot.Vision.ReadyToFireTime && !IsLineOfFireBlocked(vehicle);
    }

    private void OpenFire(VehicleController vehicle)
    {
        _isFiring = true;
        _phaseEndTime = Clock.Now + Dice.NextFloat(MinBurstSeconds, MaxBurstSeconds);
        vehicle.Aiming.Bot.IsGunInstant = true;
        vehicle.Weapons.FireGuns();
    }

    protected override void OnFinish()
    {
        Bot.Vehicle?.Aiming.Bot.IsGunInstant = false;
        if (_isFiring) Bot.Vehicle?.Weapons.StopFire();
    }

    private float GetAimCosine(VehicleController vehicle)
    {
        if (vehicle.Joints.Barrel is not { } barrel) return -1;
        return Vector3.Dot(barrel.Forward, Vector3.Normalize(target.LockPosition - barrel.Position));
    }

    /// <summary>Whether a wall or a teammate blocks the line of fire. A bot can see over obstacles that its shells would hit.</summary>
    private bool IsLineOfFireBlocked(VehicleController vehicle)
    {
        if (vehicle.Joints.Barrel is not { } barrel) return true;
        var (distance, layerMask) = (Vector3.Distance(barrel.Position, target.LockPosition) - NearTargetMetres, vehicle.Aiming.Rays.LayerMask);
        if (distance <= 0) return false;
        if (!Rays.Raycast(barrel.Position, barrel.Forward, distance, layerMask, out var hit, ignoredBody: vehicle.rigidbody)) return false;
        var isEnemyHit = Bot.FindVehicle(hit.Collider.Node) is { IsDestroyed: false } hitVehicle && Bot.IsEnemy(hitVehicle);
        return !isEnemyHit;
    }

    private void HoldFire(VehicleController vehicle, float seconds)
    {
        _isFiring = false;
        _phaseEndTime = Clock.Now + seconds;
        vehicle.Weapons.StopFire();
    }

    private float GetPauseSeconds()
    {
        var maxSeconds = MathF.Max(MinPauseSeconds, Bot.GetParameter(ParameterType.SecondsToPause));
        maxSeconds *= float.Lerp(1, MaxPauseFactor, Bot.GetLeniency(target));
        return Dice.NextFloat(MinPauseSeconds, maxSeconds);
    }
}

/// <summary>Makes the bot fire a salvo of rockets straight ahead, at an enemy too close to wait for a lock.</summary>
public sealed class AICommand_FireRocketAt(VehicleController target) : AICommand
{
    private const float OpenFireCosine = 0.998f; // cosine of the largest angle between barrel and target at which the bot fires

    public override void Update()
    {
        var isInSight = target is { IsGone: false, IsDestroyed: false } && Bot.Vision.Target == target;
        if (!isInSight || Bot.Vehicle is not { } vehicle || vehicle.Joints.Barrel is not { } barrel)
        {
            Finish();
            return;
        }
        Bot.AimPoint = target.LockPosition;
        if (Vector3.Dot(barrel.Forward, Vector3.Normalize(target.LockPosition - barrel.Position)) < OpenFireCosine) return;
        vehicle.Weapons.Fire(WeaponType.rocket);
        vehicle.Weapons.StopFire(WeaponType.rocket); // stops at once, so that the launcher fires only one salvo
        Finish();
    }
}
