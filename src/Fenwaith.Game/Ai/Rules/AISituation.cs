namespace Fenwaith.Game;

/// <summary>
/// What can be true of a bot, which is "I" in these names. Its rules ask for it, and <see cref="BotSituation"/> answers. An "enemy unit" is
/// any enemy, and a "human enemy unit" a player.
/// </summary>
public enum AISituation
{
    IAmOnStart, // before the bot's first decision
    IAmOnCheckPoint, // has arrived at a random place
    ISeeEnemyUnit, IAmNearToEnemyUnit, EnemyUnitHitMe,
    EnemyUnitHitMyTeamUnit, // or the team has seen an enemy
    Wait, Move, // standing or driving
    MoveToCheckPoint, // driving to a random place
    Fire, INotSeeEnemyUnit,
    FireRocket, // waiting for the rockets to lock on, or firing them
    IHaveRocket, // loaded
    Unlock, Locked, Locking, // the state of the rockets' lock
    IsCollision, // freeing itself after it got stuck
    EnemyUnitNotHitMe, // or only a new player on whom the bot goes easy
    MoveBack, IsNotCollision, NotFire, ISeeHumanEnemyUnit, INotSeeHumanEnemyUnit,
    IAmLoaded, IAmLoading, // the cannon
    IAmBadlyDamaged, IAmHealthy, // whether the bot has to hide

    // The bot's task concerning flags and bases, which are called portals
    IHaveNoObjective, IAmSentToEnemyPortal, IAmNeededAtMyPortal,
}
