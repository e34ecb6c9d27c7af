namespace Fenwaith.Game;

/// <summary>Makes the bot chase an enemy, and afterwards look for others or switch to guarding.</summary>
public sealed class AIGoal_Attack : AIGoal
{
    private const float DecisionSeconds = 3, GuardDecisionSeconds = 10;

    private AIManager.Chance _followChance = null!, _guardChance = null!;
    private AIManager.Chance _fireChance = null!, _fireAtChasedChance = null!, _fireAtOthersChance = null!;

    protected override void Activated()
    {
        var settings = Bot.Settings;
        _followChance = new(settings.probAttackFollow, DecisionSeconds);
        _guardChance = new(settings.probAttackGoesToGuard, GuardDecisionSeconds);
        _fireChance = new(settings.probFireInAttack, DecisionSeconds);
        _fireAtChasedChance = new(settings.probFireAtChasedEnemy, DecisionSeconds);
        _fireAtOthersChance = new(settings.probFireAtNonChasedEnemy, DecisionSeconds);
    }

    public override void RequestCommand(RequestReason reason)
    {
        var chasedEnemy = Bot.Commands.Find<AICommand_Follow>()?.Target;
        switch (reason)
        {
            case RequestReason.HitByEnemy when _fireChance.Decide() == true:
                Bot.Perform(AIAction.FireToAgresor);
                break;
            case RequestReason.EnemyVisible when Bot.Vision.Target is { } enemy:
                if (chasedEnemy == null && _followChance.Decide() == true) Bot.Commands.Begin(new AICommand_Follow(enemy));
                if ((enemy == chasedEnemy ? _fireAtChasedChance : _fireAtOthersChance).Decide() == true)
                    Bot.Perform(AIAction.FireToEnemy);
                break;
            case RequestReason.Waiting when chasedEnemy == null:
                if (_guardChance.Decide() == true) Bot.Commands.Begin(new AICommand_ChangeGoal(new AIGoal_Guard()));
                else Bot.Perform(AIAction.Search);
                break;
        }
    }
}
