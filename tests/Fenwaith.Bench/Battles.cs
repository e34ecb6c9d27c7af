using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Which battles a measurement plays: BATTLES=100 so many, FIRST=21 from that one on,
/// so that several programs can share the work.
/// </summary>
internal static class Battles
{
    private static readonly Tank[] _players =
    [
        Tanks.Mosquito, Tanks.Hawker, Tanks.Stinger, Tanks.Gremlin, Tanks.Gadfly,
        Tanks.Hornet, Tanks.Gecko, Tanks.Firefly, Tanks.Rapier, Tanks.Triton,
    ];

    public static IEnumerable<int> Seeds => Enumerable.Range(Bench.Setting("FIRST", 1), Bench.Setting("BATTLES", 20));

    /// <summary>One of each tier, who changes after the starting places and sides have.</summary>
    public static Tank PlayerOf(int seed) => _players[seed / 4 % _players.Length];
}
