namespace Fenwaith.Game;

// Makes the bot capture and defend flags and bases.
public sealed partial class AIController
{
    /// <summary>Deceleration of the vehicle with the weakest brakes, in metres per second squared.</summary>
    private const float BrakeDeceleration = 3.5f;

    public Errand Errand { get; private set; }

    /// <summary>The flag or base of the bot's own team. Null on maps without flags and bases.</summary>
    public CtfPortal? MyPortal => tankController is { } tank ? CtfManager.Instance?.GetPortal(tank.isTeamA) : null;
    public CtfPortal? EnemyPortal => tankController is { } tank ? CtfManager.Instance?.GetPortal(!tank.isTeamA) : null;

    /// <summary>Whether the bot is capturing a flag or base, or carrying a flag. It then ignores all other destinations.</summary>
    private bool IsCommitted => Errand == Errand.BringHome
        || (Errand == Errand.Raid && EnemyPortal?.CanBeTakenBy(tankController!) == true);

    /// <summary>
    /// Whether the enemy carries the flag of the bot's team, or is capturing its flag or base. Bots always notice such an enemy, because
    /// players see it on the screen too.
    /// </summary>
    private bool IsThief(VehicleController enemy) =>
        MyPortal is { } own && (own.IsOn(enemy) || own.CanBeTakenBy(enemy));

    /// <summary>Whether the bot is driving to a flag that a vehicle is carrying, so that its destination keeps moving.</summary>
    private bool IsChasingCarrier
    {
        get
        {
            var goal = Errand switch { Errand.Raid => EnemyPortal, Errand.Save => MyPortal, _ => null };
            return goal is CtfFlag { Carrier: not null };
        }
    }

    private void UpdateErrand(VehicleController tank)
    {
        var errand = AIManager.Instance?.FindErrand(this) ?? Errand.None;
        if (errand != Errand)
        {
            Errand = errand;
            _pathStartedAt = 0;
            var hasGoal = errand == Errand.Guard && settings.defaultGoal != "";
            SetGoal(hasGoal ? AIGoalFactory.CreateByName(settings.defaultGoal) : null);
            DecideSoon();
        }
        if (Errand == Errand.Raid && !IsChasingCarrier) StopAt(EnemyPortal!, tank);
        else if (Errand == Errand.BringHome) StopAt(MyPortal!, tank);
    }

    /// <summary>Brakes in time to stop at a flag or base, because a vehicle has to stay there to capture it or to deliver a flag.</summary>
    private void StopAt(CtfPortal goal, VehicleController tank)
    {
        if (GetActiveCommand<AICommand_Order>() != null) return;
        var speed = tank.CurrentSpeed / 3.6f;
        var metres = Vector3.Distance(tank.Node.Position, goal.Node.Position);
        if (speed > AICommand_Brake.StoppedSpeed && metres < speed * speed / (2 * BrakeDeceleration)) DoCommand(new AICommand_Brake());
        else if (IsCommitted && goal.Contains(tank)) StopToFight();
    }
}
