namespace Fenwaith.Game;

/// <summary>Conditions that rules can check. In their names, "EnemyUnit" is any enemy, and "HumanEnemyUnit" a player.</summary>
public enum AISituation
{
    IAmOnStart, IAmOnCheckPoint, ISeeEnemyUnit, IAmNearToEnemyUnit, EnemyUnitHitMe, EnemyUnitHitMyTeamUnit,
    Wait, Move, MoveToCheckPoint, Fire, INotSeeEnemyUnit, FireRocket, IHaveRocket, Unlock, Locked, Locking,
    IsCollision, EnemyUnitNotHitMe, MoveBack, IsNotCollision, NotFire, ISeeHumanEnemyUnit, INotSeeHumanEnemyUnit,

    // Whether the cannon is ready to fire
    IAmLoaded, IAmLoading,
    IAmBadlyDamaged, IAmHealthy,

    // The bot's current task concerning flags and bases
    IHaveNoObjective, IAmSentToEnemyPortal, IAmNeededAtMyPortal,
}
