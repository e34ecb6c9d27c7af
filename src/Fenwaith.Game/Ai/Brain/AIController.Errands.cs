namespace Fenwaith.Game;

// Flags and bases: what the bot does about them besides fighting.
public sealed partial class AIController
{
    /// <summary>Metres per second squared: how hard the weakest vehicle brakes in reverse.</summary>
    private const float BrakeDeceleration = 3.5f;

    public Errand Errand { get; private set; }

    /// <summary>Flag or base of the bot's side, and of the enemies. Null on a map without them.</summary>
    public CtfPortal? MyPortal => tankController is { } tank ? CtfManager.Instance?.PortalOf(tank.isTeamA) : null;
    public CtfPortal? EnemyPortal => tankController is { } tank ? CtfManager.Instance?.PortalOf(!tank.isTeamA) : null;

    /// <summary>Whether the bot is taking a flag or base, or carries a flag. Nothing distracts it then.</summary>
    private bool IsCommitted => Errand == Errand.BringHome || (Errand == Errand.Raid && EnemyPortal?.CanBeTakenBy(tankController!) == true);

    /// <summary>
    /// Whether an enemy has the flag of the bot's side, or is taking its flag or base. Everyone knows where that happens.
    /// </summary>
    private bool IsThief(VehicleController enemy) => MyPortal is { } own && (own.IsOn(enemy) || own.CanBeTakenBy(enemy));

    /// <summary>Whether the bot is after a flag that a vehicle carries, so that its destination moves.</summary>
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
            _setOutAt = 0;
            var hasGoal = errand == Errand.Guard && settings.defaultGoal != "";
            SetGoal(hasGoal ? AIGoalFactory.CreateByName(settings.defaultGoal) : null);
            DecideSoon();
        }
        if (Errand == Errand.Raid && !IsChasingCarrier) StopAt(EnemyPortal!, tank);
        else if (Errand == Errand.BringHome) StopAt(MyPortal!, tank);
    }

    /// <summary>Brakes in time to stop at a flag or base: only a vehicle that stays there takes it, or wins with a flag.</summary>
    private void StopAt(CtfPortal goal, VehicleController tank)
    {
        if (GetActiveCommand<AICommand_Order>() != null) return;
        var speed = tank.CurrentSpeed / 3.6f;
        var metres = Vector3.Distance(tank.Node.Position, goal.Node.Position);
        if (speed > AICommand_Brake.Rolling && metres < speed * speed / (2 * BrakeDeceleration)) DoCommand(new AICommand_Brake());
        else if (IsCommitted && goal.Contains(tank)) Stand();
    }
}
