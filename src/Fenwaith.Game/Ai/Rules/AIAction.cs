namespace Fenwaith.Game;

/// <summary>
/// What rules can make a bot do. In these names, an "enemy" is the bot's target, a "human enemy" a target that is a player, an "agresor"
/// the enemy who has hit the bot, and a "portal" a flag or base.
/// </summary>
public enum AIAction
{
    None, MoveToRandomCheckPoint, MoveToEnemyPortal,
    MoveToMyPortal, // to defend the bot's flag or base, or to deliver the flag that it carries
    MoveToEnemyUnit, // to a good distance for a fight
    MoveToTeleport, // ignored
    MoveBackToEnemyUnit, // reverse for a moment
    FireToEnemy, FireRocketToEnemy,
    Stop, // for a moment, to aim better
    LookToEnemyUnit, Wait, // ignored
    StopFire, StopFireRocket,
    Locked, Unlock, // lock rockets on to the target, or end the lock
    FireToAgresor, FireRocketToAgresor, StopMoveBack,
    FireToHumanEnemy, MoveToHumanEnemyUnit, FireRocketToHumanEnemy, MoveToAgresor,
    RotateBack, // turn round
    Search, // drive to an enemy that the team has recently seen, or else to one that the bot hears
    Flank, TakeCover,
}
