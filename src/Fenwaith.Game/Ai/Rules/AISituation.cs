namespace Fenwaith.Game;

/// <summary>Conditions that rules can check.</summary>
public enum AISituation
{
    IAmOnStart,
    IAmOnCheckPoint,

    /// <summary>The bot can see an enemy, which may be another bot or a player.</summary>
    ISeeEnemyUnit,
    IAmNearToEnemyUnit,
    EnemyUnitHitMe,
    EnemyUnitHitMyTeamUnit,
    Wait,
    Move,
    MoveToCheckPoint,
    Fire,
    INotSeeEnemyUnit,
    FireRocket,
    IHaveRocket,
    Unlock,
    Locked,
    Locking,
    IsCollision,
    EnemyUnitNotHitMe,
    MoveBack,
    IsNotCollision,
    NotFire,

    /// <summary>The bot can see an enemy player.</summary>
    ISeeHumanEnemyUnit,
    INotSeeHumanEnemyUnit,

    /// <summary>The cannon is ready to fire.</summary>
    IAmLoaded,
    IAmLoading,
    IAmBadlyDamaged,
    IAmHealthy,

    // The bot's current task concerning flags and bases
    IHaveNoObjective,
    IAmSentToEnemyPortal,
    IAmNeededAtMyPortal,
}
