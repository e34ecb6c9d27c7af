namespace Fenwaith.Game;

/// <summary>What rules have a bot do. Who is meant is whom it sees and has chosen; the aggressor is whoever has hit it.</summary>
public enum AIAction
{
    None,
    MoveToRandomCheckPoint,

    /// <summary>To the enemies' flag or base.</summary>
    MoveToEnemyPortal,

    /// <summary>To the own base, or to where the own flag is; home with a flag.</summary>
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

    /// <summary>To where the side has last seen an enemy.</summary>
    Search,

    /// <summary>To the enemy's flank.</summary>
    GoAround,
    TakeCover,
}
