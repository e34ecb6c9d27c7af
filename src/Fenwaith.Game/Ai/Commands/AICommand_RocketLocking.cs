namespace Fenwaith.Game;

/// <summary>Makes the bot aim at a vehicle until its rockets have locked on, and then perhaps fire a salvo.</summary>
public sealed class AICommand_RocketLocking(VehicleController target) : AICommand
{
    private const float SalvoSeconds = 2; // the bot keeps the lock until all tubes have fired

    private double _lockingStartTime;
    private double _firingTime = double.PositiveInfinity; // never, until the bot has fired

    public override void Update()
    {
        var isTargetIntact = target is { IsGone: false, IsDestroyed: false };
        var isSalvoOver = Clock.Now > _firingTime + SalvoSeconds;
        var hasOtherTarget = Clock.Now < _firingTime && Bot.Vision.Target != null && Bot.Vision.Target != target;
        var isOver = !isTargetIntact || isSalvoOver || hasOtherTarget;
        if (isOver || Bot.Vehicle is not { RocketLocking: { } rocketLocking } vehicle)
        {
            Finish();
            return;
        }
        Bot.AimPoint = target.LockPosition;
        var hasFired = _firingTime < Clock.Now;
        if (hasFired) return;
        if (Bot.Vision.Target != target) _lockingStartTime = Clock.Now; // locking starts over
        if (Clock.Now < _lockingStartTime + rocketLocking.SecondsToLock) return;
        rocketLocking.SetLock(LockState.locked, target);
        _firingTime = Clock.Now;
        if (Dice.NextFloat(0, 1) < Bot.GetAbility(ParameterType.RocketChance))
        {
            vehicle.Weapons.Fire(WeaponType.rocket);
            vehicle.Weapons.StopFire(WeaponType.rocket); // stops at once, so that the launcher fires only one salvo
        }
        else Finish();
    }

    protected override void OnActivate()
    {
        _lockingStartTime = Clock.Now;
        Bot.Vehicle?.RocketLocking?.SetLock(LockState.locking, target);
    }

    protected override void OnFinish() => Bot.Vehicle?.RocketLocking?.SetLock(LockState.unlock, target: null);
}
