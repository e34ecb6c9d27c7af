namespace Fenwaith.Game;

/// <summary>State of a bot that pursues a long-term goal. It determines when the goal chooses the bot's next command.</summary>
public abstract class AIState
{
    public AIController controller { protected get; set; } = null!;

    public virtual void OnEnter() { }
    public virtual void OnLeave() { }
    public virtual void Update() { }

    /// <summary>Called when the bot has begun a command.</summary>
    public void OnCommand(AICommand command)
    {
        if (command is AICommand_Stop) controller.Pursuit.GoToState<AIState_Wait>();
        else if (command is AICommand_Move or AICommand_Follow) controller.Pursuit.GoToState<AIState_Move>();
        else if (command is AICommand_Hit) controller.Pursuit.Goal?.RequestCommand(AIGoal.RequestReason.HitByEnemy);
    }
}

/// <summary>The bot has just been given a goal.</summary>
public sealed class AIState_Start : AIState
{
    public override void Update() => controller.Pursuit.GoToState<AIState_Wait>();
}

/// <summary>The bot stands still until its goal gives it something to do.</summary>
public sealed class AIState_Wait : AIState
{
    public override void OnEnter() => controller.Tracks?.Path.Points.Clear();

    public override void Update()
    {
        if (controller.Driver.IsUnderWay) controller.Pursuit.GoToState<AIState_Move>(); // a rule has given the bot a destination
        else if (controller.Vision.Target != null) controller.Pursuit.Goal?.RequestCommand(AIGoal.RequestReason.EnemyVisible);
        else if (controller.Commands.Find<AICommand_Stop>() == null) controller.Pursuit.Goal?.RequestCommand(AIGoal.RequestReason.Waiting);
    }
}

/// <summary>The bot is driving. While other vehicles are near, it requests a new path every few seconds.</summary>
public sealed class AIState_Move : AIState
{
    private const float UpdatePathEveryNsec = 2;

    private double lastUpdatePath = Clock.Now;

    public override void Update()
    {
        if (controller.Vision.Target != null) controller.Pursuit.Goal?.RequestCommand(AIGoal.RequestReason.EnemyVisible);
        if (!controller.Driver.IsUnderWay)
        {
            controller.Pursuit.Goal?.RequestCommand(AIGoal.RequestReason.TargetReached);
            controller.Pursuit.GoToState<AIState_Wait>();
        }
        else if (Clock.Now > lastUpdatePath + UpdatePathEveryNsec && controller.NearbyVehicles.Count > 0)
        {
            lastUpdatePath = Clock.Now;
            controller.Driver.RequestPath();
        }
    }
}
