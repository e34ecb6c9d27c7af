namespace Fenwaith.Net;

/// <summary>Limits for a vehicle with the best equipment in battles of one matchmaking level. Anything above is cheating.</summary>
/// <param name="MaxTier">The highest tier of vehicles and cannons. Bots may be one tier above the players.</param>
/// <param name="MaxHitDamage">Maximum damage that one shell or rocket can do, in hit points.</param>
public sealed record BattleLevel(int Id, int MaxTier, int HitPoints, int MaxHitDamage, int HitPointsPerSecond)
{
    public const int MaxSalvoRockets = 4; // maximum number of rockets that can hit at the same moment

    /// <summary>The longest lag in seconds after which a client's hits can still arrive. After that, it has given up.</summary>
    internal const double MaxLagSeconds = 6;

    private static readonly ImmutableArray<BattleLevel> _levels =
    [
        //           max tier   hit points  max damage   damage per second
        new(Id: 9,   2,         2200,       140,         400), // for novices
        new(Id: 0,   4,         4200,       290,         660),
        new(Id: 1,   7,         10_000,     850,         1130),
        new(Id: 2,   10,        19_000,     1450,        2020), // for veterans
    ];

    /// <summary>The level with the highest limits. Unlike players in random battles, clans bring any vehicles to their wars.</summary>
    internal static BattleLevel Highest => _levels[^1];

    /// <summary>Hit points of the weakest vehicle of each tier without upgrades. No bot has fewer.</summary>
    private static readonly ImmutableArray<int> _minBotHitPoints = [690, 830, 1080, 1465, 1830, 2285, 3720, 4650, 5805, 7255];

    /// <summary>Seconds of continuous fire that do as much damage as one salvo of rockets.</summary>
    internal double SalvoSeconds => (double)MaxSalvoRockets * MaxHitDamage / HitPointsPerSecond;

    /// <param name="id">The value of the room's <see cref="RoomKeys.Level"/> property. Unknown values are treated as the highest
    /// level.</param>
    public static BattleLevel GetById(int id) => _levels.FirstOrDefault(level => level.Id == id) ?? Highest;

    public static int GetMinBotHitPoints(int tier) => _minBotHitPoints[tier - 1];
}
