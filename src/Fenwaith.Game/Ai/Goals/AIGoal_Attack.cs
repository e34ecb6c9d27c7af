namespace Fenwaith.Game;

/// <summary>Chases an enemy until the bot has lost it, then looks for others or goes home to guard.</summary>
public sealed class AIGoal_Attack : AIGoal
{
    private const float SecondsToChoose = 3, SecondsToGuard = 10;

    private AIManager.Chance _follows = null!, _fires = null!, _firesAtChased = null!, _firesAtOthers = null!, _guards = null!;

    protected override void Activated()
    {
        var settings = aiController.settings;
        _follows = new(settings.probAttackFollow, SecondsToChoose);
        _guards = new(settings.probAttackGoesToGuard, SecondsToGuard);
        _fires = new(settings.probFireInAttack, SecondsToChoose);
        _firesAtChased = new(settings.probFireAtChasedEnemy, SecondsToChoose);
        _firesAtOthers = new(settings.probFireAtNonChasedEnemy, SecondsToChoose);
    }

    public override void RequestCommand(RequestReason reason)
    {
        var chased = aiController.GetActiveCommand<AICommand_Follow>()?.Target;
        switch (reason)
        {
            case RequestReason.HitByEnemy when _fires.Toss() > 0:
                aiController.SetCommand(AIAction.FireToAgresor);
                break;
            case RequestReason.EnemyVisible when aiController.VisibleTank is { } enemy:
                if (chased == null && _follows.Toss() > 0) aiController.DoCommand(new AICommand_Follow(enemy));
                if ((enemy == chased ? _firesAtChased : _firesAtOthers).Toss() > 0) aiController.SetCommand(AIAction.FireToEnemy);
                break;
            case RequestReason.Waiting when chased == null:
                if (_guards.Toss() > 0) aiController.DoCommand(new AICommand_ChangeGoal(new AIGoal_Guard()));
                else aiController.SetCommand(AIAction.Search);
                break;
        }
    }
}
