namespace Fenwaith.Game;

/// <summary>
/// Makes the bot aim at a vehicle until its rockets have locked on. The bot may then fire a salvo. Ends early if the bot turns to another
/// enemy.
/// </summary>
public sealed class AICommand_RocketLocking(VehicleController targetTank) : AICommand
{
    /// <summary>
    /// Seconds for which the bot keeps the target locked after firing, because the launcher's tubes fire one after the other.
    /// </summary>
    private const float SalvoSeconds = 2;

    private double _startLocking, _firedAt = double.PositiveInfinity;

    public override void Update()
    {
        var isOver = targetTank is not { IsGone: false, IsDestroyed: false } || Clock.Now > _firedAt + SalvoSeconds;
        var hasOtherTarget = Clock.Now < _firedAt && Bot.VisibleTank != null && Bot.VisibleTank != targetTank;
        if (isOver || hasOtherTarget || Bot.tankController is not { rocketLocking: { } sight } tank)
        {
            Finish();
            return;
        }
        Bot.lookAtPosition = targetTank.LockPosition;
        if (_firedAt < Clock.Now) return;
        if (Bot.VisibleTank != targetTank) _startLocking = Clock.Now; // locking starts over when the target is back in sight
        if (Clock.Now < _startLocking + sight.timeToLock) return;
        (sight.lockState, sight.locketVehicle) = (LockState.locked, targetTank);
        _firedAt = Clock.Now;
        if (Dice.NextFloat(0, 1) < Bot.GetParameter(ParameterType.RocketChance))
        {
            tank.Fire(WeaponType.rocket);
            tank.StopFire(WeaponType.rocket); // fires only one salvo
        }
        else Finish();
    }

    protected override void OnActivate()
    {
        _startLocking = Clock.Now;
        if (Bot.tankController?.rocketLocking is { } sight)
            (sight.lockState, sight.locketVehicle) = (LockState.locking, targetTank);
    }

    protected override void OnFinish()
    {
        if (Bot.tankController?.rocketLocking is { } sight)
            (sight.lockState, sight.locketVehicle) = (LockState.unlock, null);
    }
}
