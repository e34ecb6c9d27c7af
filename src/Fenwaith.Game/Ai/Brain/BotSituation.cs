namespace Fenwaith.Game;

/// <summary>What a bot is doing, sees and has. The bot's rules ask for it by the names in <see cref="AISituation"/>.</summary>
internal sealed class BotSituation(AIController bot)
{
    public const float CloseRangeMetres = 25;
    private const float BadlyDamagedFraction = 0.3f, MaxHidingSeconds = 25;

    private double? _hidingStartTime; // when the bot was first badly damaged

    public bool HasJustStarted { get; set; } // whether the bot hasn't made its first decision yet

    private bool IsDriving => bot.Driver.IsUnderWay;
    private bool HasChosenCheckpoint => bot.Trips.LastAction == AIAction.MoveToRandomCheckPoint;
    private bool IsFreeingItself => bot.Driver.IsEscaping;
    private bool SeesEnemy => bot.Vision.Target != null;
    private bool SeesPlayer => bot.Vision.TargetedPlayer != null;
    private bool IsFiring => bot.Commands.Find<AICommand_FireAt>() != null;
    private bool IsReloading => bot.Vehicle?.Weapons.Cannon?.IsReloadingShell() == true;
    private LockState? RocketLock => bot.Vehicle?.RocketLocking?.State;
    private BotObjective Objective => bot.Mission.Objective;

    private bool HasRocket => bot.Vehicle is { RocketLocking: not null } vehicle
        && vehicle.Weapons.RocketLauncher is { Capacity: > 0 } launcher
        && !launcher.IsReloadingShell();

    /// <summary>Whether somebody is firing at the bot. Bots ignore hits by players they go easy on.</summary>
    private bool IsUnderAttack => bot.Vision.Aggressor is { } aggressor && bot.GetLeniency(aggressor) <= 0;

    /// <summary>Whether the bot is so damaged that it hides. It doesn't do so for long, or the last bots would never meet.</summary>
    private bool MustHide => bot.Vehicle is { } vehicle && IsBadlyDamaged(vehicle) && !HasHiddenLongEnough;
    private bool HasHiddenLongEnough => _hidingStartTime is { } startTime && Clock.Now >= startTime + MaxHidingSeconds;

    /// <summary>Called before the bot chooses a rule. The time for hiding begins once the bot is badly damaged.</summary>
    public void Update(VehicleController vehicle)
    {
        if (IsBadlyDamaged(vehicle)) _hidingStartTime ??= Clock.Now;
    }

    private static bool IsBadlyDamaged(VehicleController vehicle) =>
        vehicle.Health.Current < vehicle.Health.Maximum * BadlyDamagedFraction;

    public bool Is(AISituation situation) => situation switch
    {
        AISituation.IAmOnStart => HasJustStarted,
        AISituation.IAmOnCheckPoint => !IsDriving && HasChosenCheckpoint,
        AISituation.MoveToCheckPoint => IsDriving && HasChosenCheckpoint,
        AISituation.Move => IsDriving,
        AISituation.Wait => !IsDriving,
        AISituation.MoveBack => bot.Commands.Find<AICommand_MoveBack>() != null,
        AISituation.IsCollision => IsFreeingItself,
        AISituation.IsNotCollision => !IsFreeingItself,

        AISituation.ISeeEnemyUnit => SeesEnemy,
        AISituation.INotSeeEnemyUnit => !SeesEnemy,
        AISituation.ISeeHumanEnemyUnit => SeesPlayer,
        AISituation.INotSeeHumanEnemyUnit => !SeesPlayer,
        AISituation.IAmNearToEnemyUnit => bot.Vision.Target is { } enemy && bot.DistanceTo(enemy) < CloseRangeMetres,
        AISituation.EnemyUnitHitMe => bot.Vision.Aggressor != null,
        AISituation.EnemyUnitNotHitMe => !IsUnderAttack,
        AISituation.EnemyUnitHitMyTeamUnit => bot.Manager?.Sightings.FindNearest(bot) != null,

        AISituation.Fire => IsFiring,
        AISituation.NotFire => !IsFiring,
        AISituation.FireRocket => bot.Commands.Find<AICommand_RocketLocking>() != null,
        AISituation.IHaveRocket => HasRocket,
        AISituation.Locked => RocketLock == LockState.locked,
        AISituation.Locking => RocketLock == LockState.locking,
        AISituation.Unlock => RocketLock == LockState.unlock,
        AISituation.IAmLoaded => !IsReloading,
        AISituation.IAmLoading => IsReloading,

        AISituation.IHaveNoObjective => Objective == BotObjective.None,
        AISituation.IAmSentToEnemyPortal => Objective == BotObjective.Raid,
        AISituation.IAmNeededAtMyPortal => Objective is not (BotObjective.None or BotObjective.Raid),
        AISituation.IAmBadlyDamaged => MustHide,
        AISituation.IAmHealthy => !MustHide, // also true for a badly damaged bot that has hidden long enough
        _ => throw new ArgumentOutOfRangeException(nameof(situation), situation, message: null),
    };
}
