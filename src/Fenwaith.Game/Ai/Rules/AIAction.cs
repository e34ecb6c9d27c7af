namespace Fenwaith.Game;

/// <summary>What a rule makes a bot do. "Enemy" is the bot's target, and "Agresor" the enemy that has hit it.</summary>
public enum AIAction
{
    None,
    MoveToRandomCheckPoint,

    /// <summary>Drive to the enemies' flag or base.</summary>
    MoveToEnemyPortal,

    /// <summary>Drive to its own base, or to its own flag wherever that is. With a flag on board, drive home.</summary>
    MoveToMyPortal,
    MoveToEnemyUnit,
    MoveToTeleport,
    MoveBackToEnemyUnit,
    FireToEnemy,
    FireRocketToEnemy,
    Stop,
    LookToEnemyUnit,
    Wait,
    StopFire,
    StopFireRocket,
    Locked,
    Unlock,
    FireToAgresor,
    FireRocketToAgresor,
    StopMoveBack,
    FireToHumanEnemy,
    MoveToHumanEnemyUnit,
    FireRocketToHumanEnemy,
    MoveToAgresor,
    RotateBack,

    /// <summary>Drive to where its side has last seen an enemy.</summary>
    Search,

    /// <summary>Drive to the enemy's flank.</summary>
    GoAround,
    TakeCover,
}
