namespace Fenwaith.Game;

/// <summary>Makes the bot stay near its flag or base and fight from there.</summary>
public sealed class AIGoal_Guard : AIGoal
{
    private const float MaxPursuitMetres = 60; // how far a fight may lead the bot away from its flag or base, in metres
    private const float StopSeconds = 4, FireDecisionSeconds = 3, AttackDecisionSeconds = 5;

    private AIManager.Chance _stopChance = null!, _moveChance = null!, _fireChance = null!, _attackChance = null!;
    private Vector3 _guardPosition;

    private Vector3 Post => Bot.OwnPortal?.Node.Position ?? _guardPosition;

    public override Vector3 ClampDestination(Vector3 destination) => ClampDestination(destination, Post, MaxPursuitMetres);

    protected override void Activated()
    {
        var settings = Bot.Settings;
        _stopChance = new(settings.probStopInGuard, StopSeconds);
        _moveChance = new(settings.probMoveInGuard, StopSeconds);
        _fireChance = new(settings.probFireInGuard, FireDecisionSeconds);
        _attackChance = new(settings.probGuardGoesToAttack, AttackDecisionSeconds);
        _guardPosition = Bot.Node.Position;
        Patrol();
    }

    public override void RequestCommand(RequestReason reason)
    {
        switch (reason)
        {
            case RequestReason.HitByEnemy when AIManager.GetChance(Bot.Settings.probReturnFireInGuard):
                Bot.Perform(AIAction.FireToAgresor);
                break;
            case RequestReason.EnemyVisible when _fireChance.Decide() == true:
                Bot.Perform(AIAction.FireToEnemy);
                break;
            case RequestReason.TargetReached when _stopChance.Decide() == true:
                Bot.Commands.Begin(new AICommand_Stop(StopSeconds));
                break;
            case RequestReason.Waiting when _attackChance.Decide() == true:
                Bot.Commands.Begin(new AICommand_ChangeGoal(new AIGoal_Attack()));
                break;
            case RequestReason.Waiting when _moveChance.Decide() == true:
                Patrol();
                break;
        }
    }

    private void Patrol()
    {
        var destination = Horizontal.ChoosePointAround(Post, 0, ObjectivePlanner.GuardRadius);
        Bot.Commands.Begin(new AICommand_Move(destination));
    }
}
