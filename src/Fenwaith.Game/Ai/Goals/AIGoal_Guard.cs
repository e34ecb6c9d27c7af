namespace Fenwaith.Game;

/// <summary>Makes the bot stay near its flag or base and fight from there.</summary>
public sealed class AIGoal_Guard : AIGoal
{
    /// <summary>How far a fight may lead the bot away from its flag or base, in metres.</summary>
    private const float LeashMetres = 60;
    private const float SecondsToStop = 4, SecondsToFire = 3, SecondsToAttack = 5;

    private AIManager.Chance _stopChance = null!, _moveChance = null!, _fireChance = null!, _attackChance = null!;
    private Vector3 _post;

    private Vector3 Post => aiController.MyPortal?.Node.Position ?? _post;

    public override Vector3 ClampDestination(Vector3 place) => ClampDestination(place, Post, LeashMetres);

    protected override void Activated()
    {
        var settings = aiController.settings;
        _stopChance = new(settings.probStopInGuard, SecondsToStop);
        _moveChance = new(settings.probMoveInGuard, SecondsToStop);
        _fireChance = new(settings.probFireInGuard, SecondsToFire);
        _attackChance = new(settings.probGuardGoesToAttack, SecondsToAttack);
        _post = aiController.Node.Position;
        Patrol();
    }

    public override void RequestCommand(RequestReason reason)
    {
        switch (reason)
        {
            case RequestReason.HitByEnemy when AIManager.GetChance(aiController.settings.probReturnFireInGuard):
                aiController.SetCommand(AIAction.FireToAgresor);
                break;
            case RequestReason.EnemyVisible when _fireChance.Toss() > 0:
                aiController.SetCommand(AIAction.FireToEnemy);
                break;
            case RequestReason.TargetReached when _stopChance.Toss() > 0:
                aiController.DoCommand(new AICommand_Stop(SecondsToStop));
                break;
            case RequestReason.Waiting when _attackChance.Toss() > 0:
                aiController.DoCommand(new AICommand_ChangeGoal(new AIGoal_Attack()));
                break;
            case RequestReason.Waiting when _moveChance.Toss() > 0:
                Patrol();
                break;
        }
    }

    private void Patrol()
    {
        var place = AIManager.GenerateRandomPositionAround(Post, 0, AIManager.GuardMetres);
        aiController.DoCommand(new AICommand_Move(place));
    }
}
