namespace Fenwaith.Game;

/// <summary>Makes the bot stay near its flag or base and fight from there.</summary>
public sealed class AIGoal_Guard : AIGoal
{
    private const float MaxPursuitMetres = 60; // how far a fight may lead the bot away from its flag or base, in metres
    private const float StopSeconds = 4, FireDecisionSeconds = 3, AttackDecisionSeconds = 5;

    private Vector3 _guardPosition;

    private AIManager.Chance StopChance => field ??= new(Bot.Settings.probStopInGuard, StopSeconds);
    private AIManager.Chance MoveChance => field ??= new(Bot.Settings.probMoveInGuard, StopSeconds);
    private AIManager.Chance FireChance => field ??= new(Bot.Settings.probFireInGuard, FireDecisionSeconds);
    private AIManager.Chance AttackChance => field ??= new(Bot.Settings.probGuardGoesToAttack, AttackDecisionSeconds);
    private Vector3 Post => Bot.OwnFlagOrBase?.Node.Position ?? _guardPosition;

    public override Vector3 ClampDestination(Vector3 destination) =>
        ClampDestination(destination, Post, MaxPursuitMetres);

    protected override void Activated()
    {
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
            case RequestReason.EnemyVisible when FireChance.Decide() == true:
                Bot.Perform(AIAction.FireToEnemy);
                break;
            case RequestReason.TargetReached when StopChance.Decide() == true:
                Bot.Commands.Begin(new AICommand_Stop(StopSeconds));
                break;
            case RequestReason.Waiting when AttackChance.Decide() == true:
                Bot.Commands.Begin(new AICommand_ChangeGoal(new AIGoal_Attack()));
                break;
            case RequestReason.Waiting when MoveChance.Decide() == true:
                Patrol();
                break;
        }
    }

    private void Patrol()
    {
        var destination = Horizontal.ChoosePointAround(Post, 0, ObjectiveDestinations.GuardRadius);
        Bot.Commands.Begin(new AICommand_Move(destination));
    }
}
