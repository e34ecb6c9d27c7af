namespace Fenwaith.Game;

/// <summary>Makes the bot chase an enemy, and afterwards look for others or switch to guarding.</summary>
public sealed class AIGoal_Attack : AIGoal
{
    private const float DecisionSeconds = 3, GuardDecisionSeconds = 10;

    private AIManager.Chance _followChance = null!, _guardChance = null!;
    private AIManager.Chance _fireChance = null!, _fireAtChasedChance = null!, _fireAtOthersChance = null!;

    protected override void Activated()
    {
        var settings = aiController.settings;
        _followChance = new(settings.probAttackFollow, DecisionSeconds);
        _guardChance = new(settings.probAttackGoesToGuard, GuardDecisionSeconds);
        _fireChance = new(settings.probFireInAttack, DecisionSeconds);
        _fireAtChasedChance = new(settings.probFireAtChasedEnemy, DecisionSeconds);
        _fireAtOthersChance = new(settings.probFireAtNonChasedEnemy, DecisionSeconds);
    }

    public override void RequestCommand(RequestReason reason)
    {
        var chasedEnemy = aiController.GetActiveCommand<AICommand_Follow>()?.Target;
        switch (reason)
        {
            case RequestReason.HitByEnemy when _fireChance.Toss() > 0:
                aiController.SetCommand(AIAction.FireToAgresor);
                break;
            case RequestReason.EnemyVisible when aiController.VisibleTank is { } enemy:
                if (chasedEnemy == null && _followChance.Toss() > 0) aiController.DoCommand(new AICommand_Follow(enemy));
                if ((enemy == chasedEnemy ? _fireAtChasedChance : _fireAtOthersChance).Toss() > 0)
                    aiController.SetCommand(AIAction.FireToEnemy);
                break;
            case RequestReason.Waiting when chasedEnemy == null:
                if (_guardChance.Toss() > 0) aiController.DoCommand(new AICommand_ChangeGoal(new AIGoal_Guard()));
                else aiController.SetCommand(AIAction.Search);
                break;
        }
    }
}
