namespace Fenwaith.Game;

/// <summary>Makes a bot capture and defend flags and bases.</summary>
internal sealed class BotMission(AIController bot)
{
    /// <summary>Deceleration of the vehicle with the weakest brakes, in metres per second squared.</summary>
    private const float BrakeDeceleration = 3.5f;

    private const float KmhPerMetresPerSecond = 3.6f;

    public BotObjective Objective { get; private set; }

    /// <summary>Whether the bot is capturing a flag or base, or carrying a flag. It then ignores all other destinations.</summary>
    public bool IsCommitted => Objective == BotObjective.DeliverFlag
        || (Objective == BotObjective.Raid && bot.EnemyPortal?.CanBeCapturedBy(bot.Vehicle!) == true);

    /// <summary>Whether the bot is driving to a flag that a vehicle is carrying, so that its destination keeps moving.</summary>
    public bool IsChasingFlagCarrier
    {
        get
        {
            var portal = Objective switch { BotObjective.Raid => bot.EnemyPortal, BotObjective.Save => bot.OwnPortal, _ => null };
            return portal is CtfFlag { Carrier: not null };
        }
    }

    public void Update(VehicleController vehicle, BotDriver driver)
    {
        var newObjective = bot.Manager?.Objectives.Choose(bot) ?? BotObjective.None;
        if (newObjective != Objective) Begin(newObjective, driver);
        if (Objective == BotObjective.Raid && !IsChasingFlagCarrier) StopAtPortal(bot.EnemyPortal!, vehicle, driver);
        else if (Objective == BotObjective.DeliverFlag) StopAtPortal(bot.OwnPortal!, vehicle, driver);
    }

    private void Begin(BotObjective newObjective, BotDriver driver)
    {
        Objective = newObjective;
        driver.AllowNewDestination();
        var usesDefaultGoal = newObjective == BotObjective.Guard && bot.Settings.defaultGoal != "";
        bot.Pursuit.SetGoal(usesDefaultGoal ? AIGoalFactory.CreateByName(bot.Settings.defaultGoal) : null);
        bot.RequestDecision();
    }

    /// <summary>Brakes in time to stop at a flag or base, because a vehicle has to stay there to capture it or to deliver a flag.</summary>
    private void StopAtPortal(CtfPortal portal, VehicleController vehicle, BotDriver driver)
    {
        if (bot.Commands.Find<AICommand_Order>() != null) return;
        var speed = vehicle.CurrentSpeed / KmhPerMetresPerSecond;
        var brakeDistance = speed * speed / (2 * BrakeDeceleration);
        var isNear = Vector3.Distance(vehicle.Node.Position, portal.Node.Position) < brakeDistance;
        if (speed > AICommand_Brake.MaxStoppedSpeed && isNear) bot.Commands.Begin(new AICommand_Brake());
        else if (IsCommitted && portal.Contains(vehicle)) driver.Stop();
    }
}
