namespace Fenwaith.Game;

// Keeps track of the bot's long-term goal, and of its current state while it pursues the goal.
public sealed partial class AIController
{
    private AIState? _pendingState;

    /// <summary>The bot's long-term goal. Null while only the rules decide what it does.</summary>
    public AIGoal? goal { get; private set; }
    public AIState? ActiveState { get; private set; }

    public void SetGoal(AIGoal? goal)
    {
        this.goal = goal;
        FinishActiveCommand<AICommand_Follow>();
        ActiveState = goal == null ? null : new AIState_Start { controller = this };
        _pendingState = null;
        goal?.Begin(this);
    }

    /// <summary>Switches the bot to another state at its next update.</summary>
    public void GoToState<T>() where T : AIState, new()
    {
        if ((_pendingState ?? ActiveState) is not T) _pendingState = new T { controller = this };
    }

    private void UpdateState()
    {
        if (_pendingState is { } newState)
        {
            ActiveState?.OnLeave();
            ActiveState = newState;
            _pendingState = null;
            newState.OnEnter();
        }
        UpdateCommands();
        ActiveState?.Update();
    }
}
