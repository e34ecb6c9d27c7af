namespace Fenwaith.Game;

/// <summary>What a bot does about flags and bases, besides fighting.</summary>
public enum BotObjective
{
    None, // only fight
    Raid, // go for the enemy flag or base, or escort the teammate who carries the flag
    Guard, // stay near the bot's own flag or base
    Save, // recover the bot's own flag, or stop an enemy who is capturing its flag or base
    Intercept, // wait at the enemy flag for the enemy who has stolen the bot's own flag, and has to bring it there
    DeliverFlag, // bring a flag to the home of the bot's own flag, and wait there until it's delivered
}

/// <summary>Makes a bot capture and defend flags and bases.</summary>
internal sealed class BotMission(AIController bot)
{
    private const float WeakestDeceleration = 3.5f; // of the vehicle with the weakest brakes, in metres per second squared
    private const float KmhPerMetrePerSecond = 3.6f;

    public BotObjective Objective { get; private set; }

    /// <summary>Whether the bot is capturing a flag or base, or carrying a flag. It then ignores all other destinations.</summary>
    public bool IsCommitted => Objective == BotObjective.DeliverFlag || IsCapturing;

    /// <summary>Whether the bot is driving to a flag that a vehicle is carrying, so that its destination keeps moving.</summary>
    public bool IsChasingFlagCarrier => TargetFlagOrBase is CtfFlag { Carrier: not null };

    private bool IsCapturing =>
        Objective == BotObjective.Raid && bot.EnemyFlagOrBase is { } target && target.CanBeCapturedBy(bot.Vehicle!);

    private CtfPortal? TargetFlagOrBase => Objective switch
    {
        BotObjective.Raid => bot.EnemyFlagOrBase,
        BotObjective.Save => bot.OwnFlagOrBase,
        _ => null,
    };

    public void Update(VehicleController vehicle)
    {
        var newObjective = bot.Manager?.Objectives.Choose(bot) ?? BotObjective.None;
        if (newObjective != Objective) Begin(newObjective);
        // Bots only get an objective if both teams have a flag or base.
        if (Objective == BotObjective.Raid && !IsChasingFlagCarrier) StopAt(bot.EnemyFlagOrBase!, vehicle);
        else if (Objective == BotObjective.DeliverFlag) StopAt(bot.OwnFlagOrBase!, vehicle);
    }

    private void Begin(BotObjective newObjective)
    {
        Objective = newObjective;
        bot.Trips.AllowNewDestination();
        var guardGoal = bot.Settings.defaultGoal;
        var hasGoal = newObjective == BotObjective.Guard && guardGoal != "";
        bot.Pursuit.SetGoal(hasGoal ? AIGoalFactory.CreateByName(guardGoal) : null);
        bot.RequestDecision();
    }

    /// <summary>Brakes in time to stop at a flag or base, because a vehicle has to stay there to capture it or to deliver a flag.</summary>
    private void StopAt(CtfPortal flagOrBase, VehicleController vehicle)
    {
        if (bot.Driver.IsManoeuvring) return;
        var metresPerSecond = vehicle.CurrentSpeed / KmhPerMetrePerSecond;
        var brakeDistance = metresPerSecond * metresPerSecond / (2 * WeakestDeceleration);
        var mustBrake = Vector3.Distance(vehicle.Node.Position, flagOrBase.Node.Position) < brakeDistance;
        if (mustBrake && metresPerSecond > AICommand_Brake.MaxStoppedSpeed) bot.Commands.Begin(new AICommand_Brake());
        else if (IsCommitted && flagOrBase.Contains(vehicle)) bot.Driver.Stop();
    }
}
