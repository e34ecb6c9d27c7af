using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Selects the battles that a benchmark plays. The environment variable BATTLES sets how many there are, and FIRST the number of the first
/// one, so that several processes can share the work.
/// </summary>
internal static class BenchmarkBattles
{
    private static readonly Tank[] _playerVehicles =
    [
        Tanks.Mosquito, Tanks.Hawker, Tanks.Stinger, Tanks.Gremlin, Tanks.Gadfly,
        Tanks.Hornet, Tanks.Gecko, Tanks.Firefly, Tanks.Rapier, Tanks.Triton,
    ];

    public static IEnumerable<int> Seeds => Enumerable.Range(Bench.GetSetting("FIRST", 1), Bench.GetSetting("BATTLES", 20));

    /// <summary>
    /// The player's vehicle in a battle. It changes every four battles, after each combination of start positions and sides has been
    /// played.
    /// </summary>
    public static Tank GetPlayerVehicle(int seed) => _playerVehicles[seed / 4 % _playerVehicles.Length];
}
