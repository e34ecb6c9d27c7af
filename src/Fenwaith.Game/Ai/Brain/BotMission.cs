namespace Fenwaith.Game;

/// <summary>What a bot does about flags and bases, besides fighting.</summary>
public enum BotObjective
{
    /// <summary>Only fight.</summary>
    None,

    /// <summary>Go for the enemy flag or base, or escort the teammate who carries the flag.</summary>
    Raid,

    /// <summary>Stay near the bot's own flag or base.</summary>
    Guard,

    /// <summary>Recover the bot's own flag, or stop an enemy who is capturing its flag or base.</summary>
    Save,

    /// <summary>Wait at the enemy flag for the enemy who has stolen the bot's own flag, and has to bring it there.</summary>
    Intercept,

    /// <summary>Bring a flag to the home of the bot's own flag, and wait there until it's delivered.</summary>
    DeliverFlag,
}

/// <summary>Makes a bot capture and defend flags and bases.</summary>
internal sealed class BotMission(AIController bot)
{
    private const float BrakeDeceleration = 3.5f; // deceleration of the vehicle with the weakest brakes, in metres per second squared
    private const float KmhPerMetrePerSecond = 3.6f;

    public BotObjective Objective { get; private set; }

    /// <summary>Whether the bot is capturing a flag or base, or carrying a flag. It then ignores all other destinations.</summary>
    public bool IsCommitted => Objective == BotObjective.DeliverFlag
        || (Objective == BotObjective.Raid && bot.EnemyPortal?.CanBeCapturedBy(bot.Vehicle!) == true);

    /// <summary>Whether the bot is driving to a flag that a vehicle is carrying, so that its destination keeps moving.</summary>
    public bool IsChasingFlagCarrier => TargetPortal is CtfFlag { Carrier: not null };

    private CtfPortal? TargetPortal => Objective switch
    {
        BotObjective.Raid => bot.EnemyPortal,
        BotObjective.Save => bot.OwnPortal,
        _ => null,
    };

    public void Update(VehicleController vehicle)
    {
        var newObjective = bot.Manager?.Objectives.Choose(bot) ?? BotObjective.None;
        if (newObjective != Objective) Begin(newObjective);
        // Bots only get an objective if both teams have a flag or base.
        if (Objective == BotObjective.Raid && !IsChasingFlagCarrier) StopAtPortal(bot.EnemyPortal!, vehicle);
        else if (Objective == BotObjective.DeliverFlag) StopAtPortal(bot.OwnPortal!, vehicle);
    }

    private void Begin(BotObjective newObjective)
    {
        Objective = newObjective;
        bot.Trips.AllowNewDestination();
        var usesDefaultGoal = newObjective == BotObjective.Guard && bot.Settings.defaultGoal != "";
        bot.Pursuit.SetGoal(usesDefaultGoal ? AIGoalFactory.CreateByName(bot.Settings.defaultGoal) : null);
        bot.RequestDecision();
    }

    /// <summary>Brakes in time to stop at a flag or base, because a vehicle has to stay there to capture it or to deliver a flag.</summary>
    private void StopAtPortal(CtfPortal portal, VehicleController vehicle)
    {
        if (bot.Driver.IsManoeuvring) return;
        var speed = vehicle.CurrentSpeed / KmhPerMetrePerSecond;
        var brakeDistance = speed * speed / (2 * BrakeDeceleration);
        var isNear = Vector3.Distance(vehicle.Node.Position, portal.Node.Position) < brakeDistance;
        if (speed > AICommand_Brake.MaxStoppedSpeed && isNear) bot.Commands.Begin(new AICommand_Brake());
        else if (IsCommitted && portal.Contains(vehicle)) bot.Driver.Stop();
    }
}
