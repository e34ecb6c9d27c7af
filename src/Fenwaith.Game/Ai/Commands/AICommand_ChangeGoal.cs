namespace Fenwaith.Game;

/// <summary>Gives the bot another goal.</summary>
public sealed class AICommand_ChangeGoal(AIGoal newGoal) : AICommand
{
    public override void Update() => Finish();
    protected override void OnActivate() => Bot.Pursuit.SetGoal(newGoal);
}
