namespace Fenwaith.Game;

/// <summary>Carries out the actions that a bot's rules choose.</summary>
internal sealed class BotActions(AIController bot)
{
    private const float ReverseSeconds = 1;

    public void Perform(AIAction action)
    {
        switch (action)
        {
            case AIAction.FireToEnemy: FireAt(bot.Vision.Target); break;
            case AIAction.FireToHumanEnemy: FireAt(bot.Vision.TargetedPlayer); break;
            case AIAction.FireToAgresor: FireAt(bot.Vision.Aggressor); break;
            case AIAction.FireRocketToEnemy or AIAction.Locked: LockRockets(bot.Vision.Target); break;
            case AIAction.FireRocketToHumanEnemy: LockRockets(bot.Vision.TargetedPlayer); break;
            case AIAction.FireRocketToAgresor: LockRockets(bot.Vision.Aggressor); break;
            case AIAction.StopFire: bot.Commands.Finish<AICommand_FireAt>(); break;
            case AIAction.StopFireRocket or AIAction.Unlock: bot.Commands.Finish<AICommand_RocketLocking>(); break;
            case AIAction.MoveBackToEnemyUnit: bot.Commands.Begin(new AICommand_MoveBack(ReverseSeconds)); break;
            case AIAction.StopMoveBack: bot.Commands.Finish<AICommand_MoveBack>(); break;
            case AIAction.Stop when !bot.Mission.IsCommitted: Halt(); break;
            case AIAction.None or AIAction.Wait or AIAction.LookToEnemyUnit or AIAction.MoveToTeleport: break; // bots ignore these actions
            default: bot.Trips.Begin(action); break;
        }
    }

    /// <summary>Stops for a moment, to aim better.</summary>
    private void Halt()
    {
        bot.Driver.Stop();
        bot.DecideAfter(bot.GetAbility(ParameterType.SecondsToHalt) * Dice.NextFloat(0.5f, 1.5f));
    }

    private void FireAt(VehicleController? enemy)
    {
        if (enemy == null || bot.Commands.Find<AICommand_FireAt>()?.Target == enemy) return;
        bot.Commands.Finish<AICommand_FireAt>();
        bot.Commands.Begin(new AICommand_FireAt(enemy));
    }

    private void LockRockets(VehicleController? enemy)
    {
        if (enemy == null || bot.Vehicle?.RocketLocking == null) return;
        if (bot.Commands.Find<AICommand_RocketLocking>() != null || bot.Commands.Find<AICommand_FireRocketAt>() != null)
            return;
        var isClose = bot.DistanceTo(enemy) < BotSituation.CloseRangeMetres;
        bot.Commands.Begin(isClose ? new AICommand_FireRocketAt(enemy) : new AICommand_RocketLocking(enemy));
    }
}
