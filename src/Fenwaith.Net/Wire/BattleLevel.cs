namespace Fenwaith.Net;

/// <summary>
/// The most that anybody's vehicle has and does in battles of one level: fully upgraded, with the best boosters and weapons,
/// each shot into the weakest spot. Whoever does more than that cheats.
/// </summary>
/// <param name="LastTier">Of vehicles and cannons there: bots may be one above the players.</param>
/// <param name="HardestHit">In hit points, of one shell or rocket.</param>
/// <param name="HitPointsPerSecond">What it takes from others, firing all the time.</param>
public sealed record BattleLevel(int Id, int LastTier, int HitPoints, int HardestHit, int HitPointsPerSecond)
{
    /// <summary>Rockets that hit together.</summary>
    public const int Salvo = 4;

    /// <summary>Seconds of silence after which a game has given up its line. What was done until then comes all at once.</summary>
    internal const double LongestSilence = 6;

    private static readonly ImmutableArray<BattleLevel> _all =
    [
        //           last tier  hit points  hardest hit  a second
        new(Id: 9,   2,         2200,       140,         400),  // novices
        new(Id: 0,   4,         4200,       290,         660),
        new(Id: 1,   7,         10_000,     850,         1130),
        new(Id: 2,   10,        19_000,     1450,        2020), // veterans, and whoever has agreed to fight with any vehicles
    ];

    /// <summary>By tiers, the hit points of the weakest vehicle as it leaves the factory: no bot comes with less.</summary>
    private static readonly ImmutableArray<int> _leastOfBots = [690, 830, 1080, 1465, 1830, 2285, 3720, 4650, 5805, 7255];

    internal double SalvoSeconds => (double)Salvo * HardestHit / HitPointsPerSecond;

    /// <param name="id">As rooms name it.</param>
    public static BattleLevel Of(int id) => _all.FirstOrDefault(level => level.Id == id) ?? _all[^1];

    public static int LeastOfBot(int tier) => _leastOfBots[tier - 1];
}
