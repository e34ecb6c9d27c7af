namespace Fenwaith.Game;

/// <summary>Decides where a bot drives next, and whether it may change its destination yet. <see cref="BotDriver"/> drives.</summary>
internal sealed class BotTrips(AIController bot)
{
    private const float MinTripSeconds = 5; // before that, a new destination would make the bot turn in circles

    private double _startTime;
    public AIAction LastAction { get; private set; }

    /// <summary>Drives to the destination that the action asks for, unless the bot has only just set off for another one.</summary>
    public void Begin(AIAction action)
    {
        if (bot.Driver.IsManoeuvring) return; // don't interrupt the bot while it backs away from an obstacle
        var mission = bot.Mission;
        var missionAction = mission.Objective == BotObjective.Raid ? AIAction.MoveToEnemyPortal : AIAction.MoveToMyPortal;
        if (mission.IsCommitted) action = missionAction;
        if (bot.Manager is not { } manager || MustContinue(action)) return;
        if (manager.FindDestination(action, bot) is not { } destination)
        {
            if (mission.IsCommitted) bot.Driver.Stop(); // the bot is already where it should be
            return;
        }
        LastAction = action;
        _startTime = Clock.Now;
        BeginMoveTo(bot.Pursuit.Goal?.ClampDestination(destination) ?? destination);
    }

    private bool MustContinue(AIAction newAction)
    {
        if (!bot.Driver.IsUnderWay) return false;
        var isSameTrip = newAction == LastAction && !bot.Mission.IsChasingFlagCarrier;
        return isSameTrip || Clock.Now < _startTime + MinTripSeconds;
    }

    /// <summary>Lets the next action change the bot's destination, even if the bot set off only seconds ago.</summary>
    public void AllowNewDestination() => _startTime = 0;

    /// <summary>Looks for another destination once a stuck bot has freed itself, because the old way may be blocked.</summary>
    public void RestartAfterEscape()
    {
        AllowNewDestination();
        LastAction = AIAction.None;
        Begin(AIAction.Search);
    }

    public void BeginMoveTo(Vector3 destination)
    {
        bot.Commands.Finish<AICommand_Move>();
        bot.Commands.Finish<AICommand_Follow>();
        bot.Commands.Begin(new AICommand_Move(destination));
    }
}
