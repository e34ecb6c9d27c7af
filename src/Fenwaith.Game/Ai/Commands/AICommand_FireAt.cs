namespace Fenwaith.Game;

/// <summary>Makes the bot aim at a vehicle and fire in bursts, for as long as the vehicle is in sight.</summary>
public sealed class AICommand_FireAt(VehicleController targetTank) : AICommand
{
    /// <summary>Cosine of the largest angle between barrel and target at which the bot opens fire.</summary>
    private const float MaxFireDeviation = 0.998f;

    /// <summary>Cosine of the angle between barrel and target at which the bot stops firing.</summary>
    private const float HoldFireDeviation = 0.99f;

    /// <summary>
    /// Obstacles within this many metres of the target don't keep the bot from firing: a shot that hits them still looks well aimed.
    /// </summary>
    private const float NearTarget = 8;

    // Length of bursts of fire, and of the shortest pause between them, in seconds. The league determines the longest pause.
    private const float ShortestBurst = 1, LongestBurst = 4, ShortestPause = 1;

    /// <summary>Factor on the longest pause between bursts of fire if the bot goes fully easy on its target.</summary>
    private const float MaxPauseFactor = 6;

    private bool _isFiring;
    private double _phaseEndsAt;

    public VehicleController Target => targetTank;

    public override void Update()
    {
        var isInSight = targetTank is { IsGone: false, IsDestroyed: false } && Bot.VisibleTank == targetTank;
        if (!isInSight || Bot.tankController is not { } tank)
        {
            Finish();
            return;
        }
        Bot.lookAtPosition = targetTank.LockPosition;
        var isLeftToNewcomer = AIManager.Instance?.IsLeftToNewcomer(targetTank) == true;
        var isTime = Clock.Now > _phaseEndsAt;
        var aim = CosineToTarget(tank);
        if (_isFiring && (isTime || aim < HoldFireDeviation || isLeftToNewcomer)) HoldFire(tank, GetPauseSeconds());
        else if (_isFiring && IsLineOfFireBlocked(tank)) HoldFire(tank, ShortestPause); // fires again as soon as the line is clear
        else if (!_isFiring && !isLeftToNewcomer && isTime && aim > MaxFireDeviation
            && Bot.HasReacted && !IsLineOfFireBlocked(tank))
        {
            _isFiring = true;
            _phaseEndsAt = Clock.Now + Dice.NextFloat(ShortestBurst, LongestBurst);
            tank.IsAIAutoAim = true;
            tank.Fire();
        }
    }

    protected override void OnFinish()
    {
        Bot.tankController?.IsAIAutoAim = false;
        if (_isFiring) Bot.tankController?.StopFire();
    }

    private float CosineToTarget(VehicleController tank)
    {
        if (tank.GetJointGunBarrel() is not { } barrel) return -1;
        return Vector3.Dot(barrel.Forward, Vector3.Normalize(targetTank.LockPosition - barrel.Position));
    }

    /// <summary>
    /// Whether a wall or a teammate blocks the line of fire, because a bot can see over obstacles that its shells would hit. Ignores the
    /// bot's own hull, which its shells pass through.
    /// </summary>
    private bool IsLineOfFireBlocked(VehicleController tank)
    {
        var (barrel, layers) = (tank.GetJointGunBarrel()!, tank.RaycastLayers);
        var metres = Vector3.Distance(barrel.Position, targetTank.LockPosition) - NearTarget;
        if (metres <= 0 || !Rays.Raycast(barrel.Position, barrel.Forward, metres, layers, out var hit, ignored: tank.rigidbody))
            return false;
        return GameManager.Instance?.GetTankControllerByChild(hit.Collider.Node) is not { IsDestroyed: false } other
            || !Bot.IsEnemy(other);
    }

    private void HoldFire(VehicleController tank, float seconds)
    {
        _isFiring = false;
        _phaseEndsAt = Clock.Now + seconds;
        tank.StopFire();
    }

    private float GetPauseSeconds()
    {
        var longest = MathF.Max(ShortestPause, Bot.GetParameter(ParameterType.SecondsToPause));
        longest *= float.Lerp(1, MaxPauseFactor, Bot.GetLeniency(targetTank));
        return Dice.NextFloat(ShortestPause, longest);
    }
}
