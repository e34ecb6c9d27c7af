namespace Fenwaith.Game;

/// <summary>From now on it has another goal.</summary>
public sealed class AICommand_ChangeGoal(AIGoal goal) : AICommand
{
    public override void Update() => Finish();
    protected override void OnActivate() => Bot.SetGoal(goal);
}
