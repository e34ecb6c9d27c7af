namespace Fenwaith.Game;

/// <summary>Gives the bot another goal.</summary>
public sealed class AICommand_ChangeGoal(AIGoal goal) : AICommand
{
    public override void Update() => Finish();
    protected override void OnActivate() => Bot.SetGoal(goal);
}
