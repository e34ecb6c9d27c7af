namespace Fenwaith.Game;

/// <summary>Makes the bot escort a player on its team, and fire back at attackers.</summary>
public sealed class AIGoal_Wingman(VehicleController? humanTankController) : AIGoal
{
    private const float MaxPursuitMetres = 40; // how far a fight may lead the bot away from the player, in metres

    public override Vector3 ClampDestination(Vector3 destination) => humanTankController is { IsGone: false } player
        ? ClampDestination(destination, player.Node.Position, MaxPursuitMetres)
        : destination;

    protected override void Activated() => FollowPlayer();

    public override void RequestCommand(RequestReason reason)
    {
        if (reason == RequestReason.HitByEnemy) Bot.Perform(AIAction.FireToAgresor);
        else if (reason == RequestReason.Waiting) FollowPlayer();
    }

    private void FollowPlayer()
    {
        if (humanTankController is not { IsGone: false, IsDestroyed: false } player)
            Bot.Commands.Begin(new AICommand_ChangeGoal(new AIGoal_Guard()));
        else if (Bot.Commands.Find<AICommand_Follow>() == null)
            Bot.Commands.Begin(new AICommand_Follow(player));
    }
}
