namespace Fenwaith.Game;

/// <summary>Makes the bot chase an enemy, and afterwards look for others or switch to guarding.</summary>
public sealed class AIGoal_Attack : AIGoal
{
    private const float DecisionSeconds = 3, GuardDecisionSeconds = 10;

    private AIManager.Chance FollowChance => field ??= new(Bot.Settings.probAttackFollow, DecisionSeconds);
    private AIManager.Chance GuardChance => field ??= new(Bot.Settings.probAttackGoesToGuard, GuardDecisionSeconds);
    private AIManager.Chance FireChance => field ??= new(Bot.Settings.probFireInAttack, DecisionSeconds);
    private AIManager.Chance FireAtChasedChance => field ??= new(Bot.Settings.probFireAtChasedEnemy, DecisionSeconds);
    private AIManager.Chance FireAtOthersChance =>
        field ??= new(Bot.Settings.probFireAtNonChasedEnemy, DecisionSeconds);

    public override void RequestCommand(RequestReason reason)
    {
        var chasedEnemy = Bot.Commands.Find<AICommand_Follow>()?.Target;
        switch (reason)
        {
            case RequestReason.HitByEnemy when FireChance.Decide() == true:
                Bot.Perform(AIAction.FireToAgresor);
                break;
            case RequestReason.EnemyVisible when Bot.Vision.Target is { } enemy:
                if (chasedEnemy == null && FollowChance.Decide() == true)
                    Bot.Commands.Begin(new AICommand_Follow(enemy));
                if ((enemy == chasedEnemy ? FireAtChasedChance : FireAtOthersChance).Decide() == true)
                    Bot.Perform(AIAction.FireToEnemy);
                break;
            case RequestReason.Waiting when chasedEnemy == null:
                if (GuardChance.Decide() == true) Bot.Commands.Begin(new AICommand_ChangeGoal(new AIGoal_Guard()));
                else Bot.Perform(AIAction.Search);
                break;
        }
    }
}
