using static Fenwaith.Game.AIAction;
using static Fenwaith.Game.AISituation;

namespace Fenwaith.Game;

/// <summary>Behaviour and skill of bots. They choose at random among the best fitting rules, and more often one listed twice.</summary>
public static class BotRules
{
    public static readonly ImmutableArray<BotRule> All =
    [
        // Rules for bots without an enemy in sight
        new([INotSeeEnemyUnit, IAmOnStart], MoveToRandomCheckPoint),
        new([INotSeeEnemyUnit, AISituation.Wait, IHaveNoObjective], Search),
        new([INotSeeEnemyUnit, AISituation.Wait, IHaveNoObjective], Search),
        new([INotSeeEnemyUnit, AISituation.Wait, IHaveNoObjective], MoveToRandomCheckPoint),
        new([INotSeeEnemyUnit, Move]), // no action, so the bot keeps driving
        new([INotSeeEnemyUnit, IAmSentToEnemyPortal], MoveToEnemyPortal),
        new([INotSeeEnemyUnit, IAmNeededAtMyPortal], MoveToMyPortal),

        // Rules for bots in a fight
        new([ISeeEnemyUnit, IAmHealthy, IAmLoaded, EnemyUnitNotHitMe], FireToEnemy, Stop), // a bot under fire should keep moving
        new([ISeeEnemyUnit, IAmHealthy, IAmLoaded], FireToEnemy, MoveToEnemyUnit),
        new([ISeeEnemyUnit, IAmHealthy, IAmLoaded], FireToEnemy, Flank),
        new([ISeeEnemyUnit, IAmHealthy, IAmLoaded, IHaveRocket], FireRocketToEnemy, Flank),
        new([ISeeEnemyUnit, IAmSentToEnemyPortal], FireToEnemy, MoveToEnemyPortal),
        new([ISeeEnemyUnit, IAmSentToEnemyPortal], FireToEnemy, MoveToEnemyPortal),
        new([ISeeEnemyUnit, IAmNeededAtMyPortal], FireToEnemy, MoveToMyPortal),
        new([ISeeEnemyUnit, IAmNeededAtMyPortal], FireToEnemy, MoveToMyPortal),
        new([ISeeEnemyUnit, IAmLoading], TakeCover),
        new([ISeeEnemyUnit, IAmBadlyDamaged], FireToEnemy, TakeCover),
    ];

    /// <summary>Creates the table of the bots' abilities. The first column is for novices, and the others are for leagues 1 to 3.</summary>
    internal static ImmutableArray<BotParameter> CreateParameters() =>
    [
        new(ParameterType.Agresivity,             0.25f,   0.8f,  1,     1.4f),  // how strongly bots prefer players to bots as targets
        new(ParameterType.ScatteringOfShotting,   0.33f,   0.47f, 0.56f, 0.68f), // fraction of accurate shots at a close, stationary target
        new(ParameterType.SecondsToReact,         1.2f,    0.8f,  0.5f,  0.3f),  // reaction time after seeing an enemy
        new(ParameterType.SecondsToPause,         6,       4,     2.5f,  1.2f),  // longest pause between two bursts of fire
        new(ParameterType.SecondsToHalt,          3,       2,     1.5f,  1),     // average time for which a bot stops to fire
        new(ParameterType.DegreesInSight,         50,      55,    60,    70),    // field of view to each side of the gun
        new(ParameterType.RocketChance,           0.1f,    0.2f,  0.35f, 0.5f),  // chance to fire rockets once they have locked on
        new(ParameterType.ShieldChance,           0.1f,    0.3f,  0.5f,  0.8f),  // chance to raise the shield against a rocket
        new(ParameterType.CoverChance,            0.3f,    0.6f,  0.8f,  1),     // chance to take cover when a rule says so
        new(ParameterType.SecondsToRaid,          300,     150,   75,    75),    // seconds before bots may go for flags and bases
        new(ParameterType.AverageKills,           0,       0.7f,  0.7f,  0.7f),  // average kills that a bot would get in a player's place
        new(ParameterType.HandicapPerKill,        10.5f,   20,    13,    9),     // total handicap in leagues per expected extra kill
    ];
}
