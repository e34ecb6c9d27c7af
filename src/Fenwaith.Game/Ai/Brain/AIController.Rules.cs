namespace Fenwaith.Game;

// Evaluates the conditions of the bots' rules, and carries out the actions that the rules choose.
public sealed partial class AIController
{
    private const float CloseRangeMetres = 25, ReverseSeconds = 1;

    public bool IsSituationTrue(AISituation situation) => situation switch
    {
        AISituation.IAmOnStart => _hasJustStarted,
        AISituation.IAmOnCheckPoint => !IsUnderWay && _driver.LastAction == AIAction.MoveToRandomCheckPoint,
        AISituation.MoveToCheckPoint => IsUnderWay && _driver.LastAction == AIAction.MoveToRandomCheckPoint,
        AISituation.Move => IsUnderWay,
        AISituation.Wait => !IsUnderWay,
        AISituation.MoveBack => GetActiveCommand<AICommand_MoveBack>() != null,
        AISituation.IsCollision => _driver.IsStuck,
        AISituation.IsNotCollision => !_driver.IsStuck,
        AISituation.ISeeEnemyUnit => VisibleTank != null,
        AISituation.INotSeeEnemyUnit => VisibleTank == null,
        AISituation.ISeeHumanEnemyUnit => VisiblePlayer != null,
        AISituation.INotSeeHumanEnemyUnit => VisiblePlayer == null,
        AISituation.IAmNearToEnemyUnit => VisibleTank is { } enemy && DistanceTo(enemy) < CloseRangeMetres,
        AISituation.EnemyUnitHitMe => Aggressor != null,
        // Bots ignore hits by players they go easy on. A bot that isn't under attack may stop to fire, which makes it an easier target.
        AISituation.EnemyUnitNotHitMe => Aggressor is not { } aggressor || GetLeniency(aggressor) > 0,
        AISituation.EnemyUnitHitMyTeamUnit => AIManager.Instance?.FindNearestSighting(this) != null,
        AISituation.Fire => GetActiveCommand<AICommand_FireAt>() != null,
        AISituation.NotFire => GetActiveCommand<AICommand_FireAt>() == null,
        AISituation.FireRocket => GetActiveCommand<AICommand_RocketLocking>() != null,
        AISituation.IHaveRocket => HasRocket,
        AISituation.Locked => tankController?.rocketLocking?.lockState == LockState.locked,
        AISituation.Locking => tankController?.rocketLocking?.lockState == LockState.locking,
        AISituation.Unlock => tankController?.rocketLocking?.lockState == LockState.unlock,
        AISituation.IAmLoaded => tankController?.Weapons.PrimaryWeapon?.IsReloadingShell() != true,
        AISituation.IAmLoading => tankController?.Weapons.PrimaryWeapon?.IsReloadingShell() == true,
        AISituation.IHaveNoObjective => Objective == BotObjective.None,
        AISituation.IAmSentToEnemyPortal => Objective == BotObjective.Raid,
        AISituation.IAmNeededAtMyPortal => Objective is not (BotObjective.None or BotObjective.Raid),
        AISituation.IAmBadlyDamaged => IsBadlyDamaged,
        AISituation.IAmHealthy => !IsBadlyDamaged,
        _ => throw new ArgumentOutOfRangeException(nameof(situation), situation, message: null),
    };

    private bool HasRocket => tankController is { rocketLocking: not null } vehicle
        && vehicle.Weapons.SecondaryWeapon is { Capacity: > 0 } launcher
        && !launcher.IsReloadingShell();

    public void SetCommand(AIAction action)
    {
        switch (action)
        {
            case AIAction.FireToEnemy: FireAt(VisibleTank); break;
            case AIAction.FireToHumanEnemy: FireAt(VisiblePlayer); break;
            case AIAction.FireToAgresor: FireAt(Aggressor); break;
            case AIAction.FireRocketToEnemy or AIAction.Locked: LockRockets(VisibleTank); break;
            case AIAction.FireRocketToHumanEnemy: LockRockets(VisiblePlayer); break;
            case AIAction.FireRocketToAgresor: LockRockets(Aggressor); break;
            case AIAction.StopFire: FinishActiveCommand<AICommand_FireAt>(); break;
            case AIAction.StopFireRocket or AIAction.Unlock: FinishActiveCommand<AICommand_RocketLocking>(); break;
            case AIAction.MoveBackToEnemyUnit: DoCommand(new AICommand_MoveBack(ReverseSeconds)); break;
            case AIAction.StopMoveBack: FinishActiveCommand<AICommand_MoveBack>(); break;
            case AIAction.Stop when !Mission.IsCommitted:
                _driver.Stop();
                _nextDecisionTime = Clock.Now + GetParameter(ParameterType.SecondsToHalt) * Dice.NextFloat(0.5f, 1.5f);
                break;
            case AIAction.None or AIAction.Wait or AIAction.LookToEnemyUnit or AIAction.MoveToTeleport: break; // bots ignore these actions
            default: _driver.DriveFor(action); break;
        }
    }

    private void FireAt(VehicleController? enemy)
    {
        if (enemy == null || GetActiveCommand<AICommand_FireAt>()?.Target == enemy) return;
        FinishActiveCommand<AICommand_FireAt>();
        DoCommand(new AICommand_FireAt(enemy));
    }

    private void LockRockets(VehicleController? enemy)
    {
        if (enemy == null || tankController?.rocketLocking == null) return;
        if (GetActiveCommand<AICommand_RocketLocking>() != null || GetActiveCommand<AICommand_FireRocketAt>() != null) return;
        DoCommand(DistanceTo(enemy) < CloseRangeMetres ? new AICommand_FireRocketAt(enemy) : new AICommand_RocketLocking(enemy));
    }
}
