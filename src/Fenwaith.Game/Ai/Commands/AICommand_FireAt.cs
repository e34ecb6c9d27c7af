namespace Fenwaith.Game;

/// <summary>Makes the bot aim at a vehicle and fire in bursts, for as long as the vehicle is in sight.</summary>
public sealed class AICommand_FireAt(VehicleController targetTank) : AICommand
{
    /// <summary>Cosine of the largest angle between barrel and target at which the bot opens fire.</summary>
    private const float MaxFireDeviation = 0.998f;

    /// <summary>Cosine of the angle between barrel and target at which the bot stops firing.</summary>
    private const float HoldFireCosine = 0.99f;

    /// <summary>
    /// Obstacles this close to the target don't keep the bot from firing, because a shot that hits them still looks well aimed. In metres.
    /// </summary>
    private const float NearTargetMetres = 8;

    // Length of bursts of fire, and of the shortest pause between them, in seconds. The league determines the longest pause.
    private const float MinBurstSeconds = 1, MaxBurstSeconds = 4, MinPauseSeconds = 1;

    /// <summary>Factor for the longest pause between bursts of fire at full leniency. Bots are lenient with new players.</summary>
    private const float MaxPauseFactor = 6;

    private bool _isFiring;
    private double _phaseEndTime;

    public VehicleController Target => targetTank;

    public override void Update()
    {
        var isInSight = targetTank is { IsGone: false, IsDestroyed: false } && Bot.Vision.Target == targetTank;
        if (!isInSight || Bot.Vehicle is not { } vehicle)
        {
            Finish();
            return;
        }
        Bot.AimPoint = targetTank.LockPosition;
        if (_isFiring) ContinueBurst(vehicle);
        else if (CanOpenFire(vehicle)) OpenFire(vehicle);
    }

    /// <summary>Whether the bot leaves the target to a new player, who is about to destroy it.</summary>
    private bool IsReservedForNewPlayer => Bot.Manager?.BeginnerHelp.IsReservedForNewPlayer(targetTank) == true;

    private void ContinueBurst(VehicleController vehicle)
    {
        var isBurstOver = Clock.Now > _phaseEndTime || GetAimCosine(vehicle) < HoldFireCosine || IsReservedForNewPlayer;
        if (isBurstOver) HoldFire(vehicle, GetPauseSeconds());
        else if (IsLineOfFireBlocked(vehicle)) HoldFire(vehicle, MinPauseSeconds);
    }

    private bool CanOpenFire(VehicleController vehicle)
    {
        if (Clock.Now <= _phaseEndTime || IsReservedForNewPlayer) return false;
        return GetAimCosine(vehicle) > MaxFireDeviation && Bot.Vision.HasReacted && !IsLineOfFireBlocked(vehicle);
    }

    private void OpenFire(VehicleController vehicle)
    {
        _isFiring = true;
        _phaseEndTime = Clock.Now + Dice.NextFloat(MinBurstSeconds, MaxBurstSeconds);
        vehicle.BotAim.IsGunInstant = true;
        vehicle.Weapons.FireGuns();
    }

    protected override void OnFinish()
    {
        Bot.Vehicle?.BotAim.IsGunInstant = false;
        if (_isFiring) Bot.Vehicle?.Weapons.StopFire();
    }

    private float GetAimCosine(VehicleController vehicle)
    {
        if (vehicle.Joints.Barrel is not { } barrel) return -1;
        return Vector3.Dot(barrel.Forward, Vector3.Normalize(targetTank.LockPosition - barrel.Position));
    }

    /// <summary>
    /// Whether a wall or a teammate blocks the bot's line of fire. A bot can see over obstacles that its shells would hit.
    /// </summary>
    private bool IsLineOfFireBlocked(VehicleController vehicle)
    {
        var (barrel, layerMask) = (vehicle.Joints.Barrel!, vehicle.AimRays.LayerMask);
        var distance = Vector3.Distance(barrel.Position, targetTank.LockPosition) - NearTargetMetres;
        if (distance <= 0
            || !Rays.Raycast(barrel.Position, barrel.Forward, distance, layerMask, out var hit, ignoredBody: vehicle.rigidbody))
            return false;
        return GameManager.Instance?.Vehicles.FindByPart(hit.Collider.Node) is not { IsDestroyed: false } hitVehicle
            || !Bot.IsEnemy(hitVehicle);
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
        maxSeconds *= float.Lerp(1, MaxPauseFactor, Bot.GetLeniency(targetTank));
        return Dice.NextFloat(MinPauseSeconds, maxSeconds);
    }
}
