namespace Fenwaith.Game;

// What it does for the aim of the map.
public sealed partial class AIController
{
    /// <summary>Of a vehicle that brakes with its throttle, in metres per second squared: what the weakest can do.</summary>
    private const float Braking = 3.5f;

    public Errand Errand { get; private set; }

    /// <summary>Its side's flag or base, and that of the enemies; none on a map without them.</summary>
    public CtfPortal? MyPortal => tankController is { } tank ? CtfManager.Instance?.PortalOf(tank.isTeamA) : null;
    public CtfPortal? EnemyPortal => tankController is { } tank ? CtfManager.Instance?.PortalOf(!tank.isTeamA) : null;

    /// <summary>Who takes something, or has a flag, lets nothing draw it away.</summary>
    private bool IsCommitted => Errand == Errand.BringHome || (Errand == Errand.Raid && EnemyPortal?.CanBeTakenBy(tankController!) == true);

    /// <summary>An enemy who takes its side's flag or base, or has the flag. All know where that is.</summary>
    private bool IsThief(VehicleController enemy) => MyPortal is { } own && (own.IsOn(enemy) || own.CanBeTakenBy(enemy));

    /// <summary>Where it goes does not stay in one place.</summary>
    private bool IsAfterCarrier
    {
        get
        {
            var goal = Errand switch { Errand.Raid => EnemyPortal, Errand.Save => MyPortal, _ => null };
            return goal is CtfFlag { Carrier: not null };
        }
    }

    private void LookForErrand(VehicleController tank)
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
        if (Errand == Errand.Raid && !IsAfterCarrier) StopAt(EnemyPortal!, tank);
        else if (Errand == Errand.BringHome) StopAt(MyPortal!, tank);
    }

    /// <summary>Only who stays there takes a flag, a base, or wins with a flag.</summary>
    private void StopAt(CtfPortal goal, VehicleController tank)
    {
        if (GetActiveCommand<AICommand_Order>() != null) return;
        var speed = tank.CurrentSpeed / 3.6f;
        var metres = Vector3.Distance(tank.Node.Position, goal.Node.Position);
        if (speed > AICommand_Brake.Rolling && metres < speed * speed / (2 * Braking)) DoCommand(new AICommand_Brake());
        else if (IsCommitted && goal.Holds(tank)) Stand();
    }
}
