using static Fenwaith.Game.AIAction;
using static Fenwaith.Game.AISituation;

namespace Fenwaith.Game;

/// <summary>
/// What bots do, and how well. Of several rules that hold each bot takes one by chance, so some of a side stand and fire while others go
/// around; a rule that stands here twice is taken twice as often.
/// </summary>
public static class BotRules
{
    public static readonly ImmutableArray<Rule> All =
    [
        // Nobody in sight
        new([INotSeeEnemyUnit, IAmOnStart], MoveToRandomCheckPoint),
        new([INotSeeEnemyUnit, AISituation.Wait, IHaveNoErrand], Search),
        new([INotSeeEnemyUnit, AISituation.Wait, IHaveNoErrand], Search),
        new([INotSeeEnemyUnit, AISituation.Wait, IHaveNoErrand], MoveToRandomCheckPoint),
        new([INotSeeEnemyUnit, Move]), // it goes on
        new([INotSeeEnemyUnit, IAmSentToEnemyPortal], MoveToEnemyPortal),
        new([INotSeeEnemyUnit, IAmNeededAtMyPortal], MoveToMyPortal),

        // In a fight
        new([ISeeEnemyUnit, IAmFit, IAmLoaded, EnemyUnitNotHitMe], FireToEnemy, Stop), // who is hit had better move
        new([ISeeEnemyUnit, IAmFit, IAmLoaded], FireToEnemy, MoveToEnemyUnit),
        new([ISeeEnemyUnit, IAmFit, IAmLoaded], FireToEnemy, GoAround),
        new([ISeeEnemyUnit, IAmFit, IAmLoaded, IHaveRocket], FireRocketToEnemy, GoAround),
        new([ISeeEnemyUnit, IAmSentToEnemyPortal], FireToEnemy, MoveToEnemyPortal),
        new([ISeeEnemyUnit, IAmSentToEnemyPortal], FireToEnemy, MoveToEnemyPortal),
        new([ISeeEnemyUnit, IAmNeededAtMyPortal], FireToEnemy, MoveToMyPortal),
        new([ISeeEnemyUnit, IAmNeededAtMyPortal], FireToEnemy, MoveToMyPortal),
        new([ISeeEnemyUnit, IAmLoading], TakeCover),
        new([ISeeEnemyUnit, IAmBadlyHurt], FireToEnemy, TakeCover),
    ];

    /// <summary>A column for each league of the players.</summary>
    internal static ImmutableArray<BotParameter> NewParameters() =>
    [
        //                                        novices   1      2      3
        new(ParameterType.Agresivity,             0.25f,   0.8f,  1,     1.4f),  // 2: a player draws fire like a bot at half the distance
        new(ParameterType.ScatteringOfShotting,   0.33f,   0.47f, 0.56f, 0.68f), // share of exact shots at a near vehicle that stands
        new(ParameterType.SecondsToReact,         1.2f,    0.8f,  0.5f,  0.3f),  // from the first sight of an enemy
        new(ParameterType.SecondsToPause,         6,       4,     2.5f,  1.2f),  // at most, between two bursts of fire
        new(ParameterType.SecondsToHalt,          3,       2,     1.5f,  1),     // to fire from where it stands, before it drives on
        new(ParameterType.DegreesInSight,         50,      55,    60,    70),    // to each side of where it looks
        new(ParameterType.RocketChance,           0.1f,    0.2f,  0.35f, 0.5f),  // to fire rockets that it has locked
        new(ParameterType.ShieldChance,           0.1f,    0.3f,  0.5f,  0.8f),  // to raise the shield against a rocket
        new(ParameterType.CoverChance,            0.3f,    0.6f,  0.8f,  1),     // to look for cover when it should
        new(ParameterType.SecondsToRaid,          300,     150,   75,    75),    // from the start, before anybody goes for flags and bases
        new(ParameterType.EnemiesByBot,           0,       0.7f,  0.7f,  0.7f),  // that one destroys in a player's place
        new(ParameterType.LeaguesForEnemy,        10.5f,   20,    13,    9),     // that all bots make up for an enemy destroyed more
    ];
}
