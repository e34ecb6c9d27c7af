using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Selects the battles that a benchmark plays. The environment variable BATTLES sets the number of battles, and FIRST the number of the
/// first battle, so that several processes can share the work.
/// </summary>
internal static class BenchmarkBattles
{
    private static readonly Tank[] _playerVehicles =
    [
        Tanks.Mosquito, Tanks.Hawker, Tanks.Stinger, Tanks.Gremlin, Tanks.Gadfly,
        Tanks.Hornet, Tanks.Gecko, Tanks.Firefly, Tanks.Rapier, Tanks.Triton,
    ];

    public static IEnumerable<int> Seeds => Enumerable.Range(Bench.GetSetting("FIRST", 1), Bench.GetSetting("BATTLES", 20));

    /// <summary>Returns the player's vehicle for the battle with this number. The vehicle changes every four battles.</summary>
    public static Tank GetPlayerVehicle(int seed) => _playerVehicles[seed / 4 % _playerVehicles.Length];
}
