namespace Fenwaith.Game;

/// <summary>Makes the bot chase an enemy, and afterwards look for others or switch to guarding.</summary>
public sealed class AIGoal_Attack : AIGoal
{
    private const float SecondsToChoose = 3, SecondsToGuard = 10;

    private AIManager.Chance _followChance = null!, _guardChance = null!;
    private AIManager.Chance _fireChance = null!, _fireAtChased = null!, _fireAtOthers = null!;

    protected override void Activated()
    {
        var settings = aiController.settings;
        _followChance = new(settings.probAttackFollow, SecondsToChoose);
        _guardChance = new(settings.probAttackGoesToGuard, SecondsToGuard);
        _fireChance = new(settings.probFireInAttack, SecondsToChoose);
        _fireAtChased = new(settings.probFireAtChasedEnemy, SecondsToChoose);
        _fireAtOthers = new(settings.probFireAtNonChasedEnemy, SecondsToChoose);
    }

    public override void RequestCommand(RequestReason reason)
    {
        var chased = aiController.GetActiveCommand<AICommand_Follow>()?.Target;
        switch (reason)
        {
            case RequestReason.HitByEnemy when _fireChance.Toss() > 0:
                aiController.SetCommand(AIAction.FireToAgresor);
                break;
            case RequestReason.EnemyVisible when aiController.VisibleTank is { } enemy:
                if (chased == null && _followChance.Toss() > 0) aiController.DoCommand(new AICommand_Follow(enemy));
                if ((enemy == chased ? _fireAtChased : _fireAtOthers).Toss() > 0)
                    aiController.SetCommand(AIAction.FireToEnemy);
                break;
            case RequestReason.Waiting when chased == null:
                if (_guardChance.Toss() > 0) aiController.DoCommand(new AICommand_ChangeGoal(new AIGoal_Guard()));
                else aiController.SetCommand(AIAction.Search);
                break;
        }
    }
}
