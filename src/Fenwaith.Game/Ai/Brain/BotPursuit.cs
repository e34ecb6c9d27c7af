namespace Fenwaith.Game;

/// <summary>A bot's long-term goal, and its state while it pursues the goal.</summary>
internal sealed class BotPursuit(AIController bot)
{
    private AIState? _pendingState;

    public AIGoal? Goal { get; private set; } // null while only the rules decide what the bot does
    public AIState? ActiveState { get; private set; }

    public void SetGoal(AIGoal? goal)
    {
        Goal = goal;
        bot.Commands.Finish<AICommand_Follow>();
        ActiveState = goal == null ? null : new AIState_Start { Bot = bot };
        _pendingState = null;
        goal?.Begin(bot);
    }

    /// <summary>Switches the bot to another state at its next update.</summary>
    public void GoToState<T>() where T : AIState, new()
    {
        if ((_pendingState ?? ActiveState) is not T) _pendingState = new T { Bot = bot };
    }

    public void Update()
    {
        if (_pendingState is { } newState)
        {
            ActiveState?.OnLeave();
            ActiveState = newState;
            _pendingState = null;
            newState.OnEnter();
        }
        bot.Commands.Update();
        ActiveState?.Update();
    }
}
