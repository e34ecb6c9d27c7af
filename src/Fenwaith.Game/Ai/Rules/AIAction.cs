namespace Fenwaith.Game;

/// <summary>Actions that rules can choose. In their names, "Enemy" is the bot's target, and "Agresor" the enemy that has hit it.</summary>
public enum AIAction
{
    None, MoveToRandomCheckPoint,

    /// <summary>Drive to the enemy flag or base.</summary>
    MoveToEnemyPortal,

    /// <summary>Drive to where the bot can defend its flag or base, or deliver the flag that it carries.</summary>
    MoveToMyPortal,
    MoveToEnemyUnit, MoveToTeleport, MoveBackToEnemyUnit, FireToEnemy, FireRocketToEnemy, Stop, LookToEnemyUnit, Wait,
    StopFire, StopFireRocket, Locked, Unlock, FireToAgresor, FireRocketToAgresor, StopMoveBack,
    FireToHumanEnemy, MoveToHumanEnemyUnit, FireRocketToHumanEnemy, MoveToAgresor, RotateBack,

    /// <summary>Drive to where the bot's team has recently seen an enemy, or else to where the bot hears one.</summary>
    Search,
    Flank, TakeCover,
}
