namespace Fenwaith.Game;

// Makes the bot capture and defend flags and bases.
public sealed partial class AIController
{
    /// <summary>Deceleration of the vehicle with the weakest brakes, in metres per second squared.</summary>
    private const float BrakeDeceleration = 3.5f;

    public BotObjective Objective { get; private set; }

    /// <summary>The flag or base of the bot's own team. Null on maps without flags and bases.</summary>
    public CtfPortal? MyPortal => tankController is { } vehicle ? CtfManager.Instance?.GetPortal(vehicle.isTeamA) : null;
    public CtfPortal? EnemyPortal => tankController is { } vehicle ? CtfManager.Instance?.GetPortal(!vehicle.isTeamA) : null;

    /// <summary>Whether the bot is capturing a flag or base, or carrying a flag. It then ignores all other destinations.</summary>
    private bool IsCommittedToObjective => Objective == BotObjective.DeliverFlag
        || (Objective == BotObjective.Raid && EnemyPortal?.CanBeCapturedBy(tankController!) == true);

    /// <summary>
    /// Whether the enemy carries the flag of the bot's team, or is capturing its flag or base. Bots always notice such an enemy, because
    /// players see it on the screen too.
    /// </summary>
    private bool IsThief(VehicleController enemy) =>
        MyPortal is { } ownPortal && (ownPortal.IsOn(enemy) || ownPortal.CanBeCapturedBy(enemy));

    /// <summary>Whether the bot is driving to a flag that a vehicle is carrying, so that its destination keeps moving.</summary>
    private bool IsChasingFlagCarrier
    {
        get
        {
            var portal = Objective switch { BotObjective.Raid => EnemyPortal, BotObjective.Save => MyPortal, _ => null };
            return portal is CtfFlag { Carrier: not null };
        }
    }

    private void UpdateObjective(VehicleController vehicle)
    {
        var newObjective = AIManager.Instance?.ChooseObjective(this) ?? BotObjective.None;
        if (newObjective != Objective)
        {
            Objective = newObjective;
            _pathStartTime = 0;
            var usesDefaultGoal = newObjective == BotObjective.Guard && settings.defaultGoal != "";
            SetGoal(usesDefaultGoal ? AIGoalFactory.CreateByName(settings.defaultGoal) : null);
            RequestDecision();
        }
        if (Objective == BotObjective.Raid && !IsChasingFlagCarrier) StopAtPortal(EnemyPortal!, vehicle);
        else if (Objective == BotObjective.DeliverFlag) StopAtPortal(MyPortal!, vehicle);
    }

    /// <summary>Brakes in time to stop at a flag or base, because a vehicle has to stay there to capture it or to deliver a flag.</summary>
    private void StopAtPortal(CtfPortal portal, VehicleController vehicle)
    {
        if (GetActiveCommand<AICommand_Order>() != null) return;
        var speed = vehicle.CurrentSpeed / 3.6f;
        var distance = Vector3.Distance(vehicle.Node.Position, portal.Node.Position);
        if (speed > AICommand_Brake.MaxStoppedSpeed && distance < speed * speed / (2 * BrakeDeceleration)) DoCommand(new AICommand_Brake());
        else if (IsCommittedToObjective && portal.Contains(vehicle)) StopDriving();
    }
}
