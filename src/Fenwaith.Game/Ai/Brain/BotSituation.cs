namespace Fenwaith.Game;

/// <summary>Evaluates the conditions of the bots' rules for one bot.</summary>
internal sealed class BotSituation(AIController bot)
{
    public const float CloseRangeMetres = 25;
    private const float BadlyDamagedFraction = 0.3f, MaxHidingSeconds = 25;

    private double? _hidingEndTime; // until when the bot may hide. Null as long as it has never been badly damaged

    /// <summary>Whether the bot hasn't made its first decision yet. Set by <see cref="AIController"/>.</summary>
    public bool HasJustStarted { get; set; }

    /// <summary>Whether the bot is so damaged that it hides.</summary>
    private bool MayHide => bot.Vehicle is { } vehicle && IsBadlyDamaged(vehicle) && !HasHiddenLongEnough;

    /// <summary>Whether the time for hiding is over. Without this limit, the last bots could hide from each other forever.</summary>
    private bool HasHiddenLongEnough => Clock.Now >= _hidingEndTime;

    private bool HasRocket => bot.Vehicle is { RocketLocking: not null } vehicle
        && vehicle.Weapons.SecondaryWeapon is { Capacity: > 0 } launcher
        && !launcher.IsReloadingShell();

    private bool IsReloading => bot.Vehicle?.Weapons.PrimaryWeapon?.IsReloadingShell() == true;
    private LockState? RocketLock => bot.Vehicle?.RocketLocking?.State;

    /// <summary>Called before the bot chooses a rule. The time for hiding begins once the bot is badly damaged.</summary>
    public void Update(VehicleController vehicle)
    {
        if (IsBadlyDamaged(vehicle)) _hidingEndTime ??= Clock.Now + MaxHidingSeconds;
    }

    private static bool IsBadlyDamaged(VehicleController vehicle) => vehicle.Health.Current < vehicle.Health.Maximum * BadlyDamagedFraction;

    public bool Is(AISituation situation) => situation switch
    {
        AISituation.IAmOnStart => HasJustStarted,
        AISituation.IAmOnCheckPoint => !bot.Driver.IsUnderWay && bot.Trips.LastAction == AIAction.MoveToRandomCheckPoint,
        AISituation.MoveToCheckPoint => bot.Driver.IsUnderWay && bot.Trips.LastAction == AIAction.MoveToRandomCheckPoint,
        AISituation.Move => bot.Driver.IsUnderWay,
        AISituation.Wait => !Is(AISituation.Move),
        AISituation.MoveBack => bot.Commands.Find<AICommand_MoveBack>() != null,
        AISituation.IsCollision => bot.Driver.IsEscaping,
        AISituation.IsNotCollision => !Is(AISituation.IsCollision),

        AISituation.ISeeEnemyUnit => bot.Vision.Target != null,
        AISituation.INotSeeEnemyUnit => !Is(AISituation.ISeeEnemyUnit),
        AISituation.ISeeHumanEnemyUnit => bot.Vision.TargetedPlayer != null,
        AISituation.INotSeeHumanEnemyUnit => !Is(AISituation.ISeeHumanEnemyUnit),
        AISituation.IAmNearToEnemyUnit => bot.Vision.Target is { } enemy && bot.DistanceTo(enemy) < CloseRangeMetres,
        AISituation.EnemyUnitHitMe => bot.Vision.Aggressor != null,
        // Bots ignore hits by players they go easy on. A bot that isn't under attack may stop to fire, which makes it an easier target.
        AISituation.EnemyUnitNotHitMe => bot.Vision.Aggressor is not { } aggressor || bot.GetLeniency(aggressor) > 0,
        AISituation.EnemyUnitHitMyTeamUnit => bot.Manager?.Sightings.FindNearest(bot) != null,

        AISituation.Fire => bot.Commands.Find<AICommand_FireAt>() != null,
        AISituation.NotFire => !Is(AISituation.Fire),
        AISituation.FireRocket => bot.Commands.Find<AICommand_RocketLocking>() != null,
        AISituation.IHaveRocket => HasRocket,
        AISituation.Locked => RocketLock == LockState.locked,
        AISituation.Locking => RocketLock == LockState.locking,
        AISituation.Unlock => RocketLock == LockState.unlock,
        AISituation.IAmLoaded => !IsReloading,
        AISituation.IAmLoading => IsReloading,

        AISituation.IHaveNoObjective => bot.Mission.Objective == BotObjective.None,
        AISituation.IAmSentToEnemyPortal => bot.Mission.Objective == BotObjective.Raid,
        AISituation.IAmNeededAtMyPortal => bot.Mission.Objective is not (BotObjective.None or BotObjective.Raid),
        AISituation.IAmBadlyDamaged => MayHide,
        AISituation.IAmHealthy => !MayHide, // also true for a badly damaged bot that has hidden long enough
        _ => throw new ArgumentOutOfRangeException(nameof(situation), situation, message: null),
    };
}
