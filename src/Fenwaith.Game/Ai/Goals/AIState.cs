namespace Fenwaith.Game;

/// <summary>Whether a bot with a long-term goal waits or drives. This decides when the goal is asked for the next command.</summary>
public abstract partial class AIState
{
    public AIController Bot { protected get; init; } = null!;

    public virtual void OnEnter() { }
    public virtual void OnLeave() { }
    public virtual void Update() { }

    protected void RequestCommand(AIGoal.RequestReason reason) => Bot.Pursuit.Goal?.RequestCommand(reason);

    /// <summary>Called when the bot has begun a command.</summary>
    public void OnCommand(AICommand command)
    {
        if (command is AICommand_Stop) Bot.Pursuit.GoToState<AIState_Wait>();
        else if (command is AICommand_Move or AICommand_Follow) Bot.Pursuit.GoToState<AIState_Move>();
        else if (command is AICommand_Hit) RequestCommand(AIGoal.RequestReason.HitByEnemy); // the bot has been hit
    }
}

/// <summary>The bot has just been given a goal.</summary>
public sealed class AIState_Start : AIState
{
    public override void Update() => Bot.Pursuit.GoToState<AIState_Wait>();
}

/// <summary>The bot stands still until its goal gives it something to do.</summary>
public sealed class AIState_Wait : AIState
{
    public override void OnEnter() => Bot.VehicleControls?.Path.Points.Clear();

    public override void Update()
    {
        if (Bot.Driver.IsUnderWay) Bot.Pursuit.GoToState<AIState_Move>(); // a rule has given the bot a destination
        else if (Bot.Vision.Target != null) RequestCommand(AIGoal.RequestReason.EnemyVisible);
        else if (Bot.Commands.Find<AICommand_Stop>() == null) RequestCommand(AIGoal.RequestReason.Waiting);
    }
}

/// <summary>The bot is driving. While other vehicles are near, it requests a new path every few seconds.</summary>
public sealed class AIState_Move : AIState
{
    private const float PathIntervalSeconds = 2;

    private double _lastPathTime = Clock.Now;

    public override void Update()
    {
        if (Bot.Vision.Target != null) RequestCommand(AIGoal.RequestReason.EnemyVisible); // bots fire while they drive
        if (!Bot.Driver.IsUnderWay)
        {
            RequestCommand(AIGoal.RequestReason.TargetReached);
            Bot.Pursuit.GoToState<AIState_Wait>();
        }
        else if (Clock.Now > _lastPathTime + PathIntervalSeconds && Bot.NearbyVehicles.Count > 0)
        {
            _lastPathTime = Clock.Now;
            Bot.Driver.RequestPath();
        }
    }
}
