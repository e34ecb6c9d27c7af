namespace Fenwaith.Game;

/// <summary>What can hold for a bot. Rules ask for these.</summary>
public enum AISituation
{
    IAmOnStart,
    IAmOnCheckPoint,

    /// <summary>Anybody of the other side, bot or player.</summary>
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

    /// <summary>Whom it sees and has chosen is a player.</summary>
    ISeeHumanEnemyUnit,
    INotSeeHumanEnemyUnit,

    /// <summary>Its guns can fire, or have to load first.</summary>
    IAmLoaded,
    IAmLoading,
    IAmBadlyHurt,
    IAmFit,

    // Its errand for flags and bases
    IHaveNoErrand,
    IAmSentToEnemyPortal,
    IAmNeededAtMyPortal,
}
