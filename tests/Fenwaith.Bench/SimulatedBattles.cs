using System.Collections.Concurrent;
using System.Threading;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Plays whole battles in which a simulated player drives and looks around, with five kinds of vehicles on all maps. BATTLES=1 plays one
/// battle per kind and map, MINUTES=1 shortens the battles, and MAP=2 and KIND=3 select one map or kind, counted from 1.
/// </summary>
internal static class SimulatedBattles
{
    private const int MaxThreads = 4;

    /// <summary>A small and a large vehicle of each kind.</summary>
    private static readonly (Tank Small, Tank Large)[] _vehiclesByKind =
    [
        (Tanks.Mosquito, Tanks.Trident), (Tanks.Hawker, Tanks.FatMary), (Tanks.Gremlin, Tanks.Triton),
        (Tanks.Stinger, Tanks.Draco), (Tanks.Gadfly, Tanks.Lucipher),
    ];

    /// <param name="playBattle">Plays one battle and returns its results. Must be static, because it runs in several games at once.</param>
    /// <param name="hasWindow">Whether the battles need a window. If so, they run one after another.</param>
    public static List<(int MapIndex, T Result)> PlayAll<T>(
        Func<(int MapIndex, int VehicleId, int Seed), T> playBattle, bool hasWindow = false)
    {
        ConcurrentQueue<(int MapIndex, int VehicleId, int Seed)> battles = new(
            from seed in Enumerable.Range(0, Bench.GetSetting("BATTLES", 2))
            from mapIndex in GetSelectedIndices("MAP", AppConstant.SceneGames.Length)
            from kindIndex in GetSelectedIndices("KIND", _vehiclesByKind.Length)
            let tank = (seed + mapIndex + kindIndex) % 2 == 0 ? _vehiclesByKind[kindIndex].Small : _vehiclesByKind[kindIndex].Large
            select (mapIndex, tank.GetTankID(), seed + 1));
        ConcurrentBag<(int MapIndex, T Result)> results = [];
        if (hasWindow)
        {
            while (battles.TryDequeue(out var battle)) results.Add((battle.MapIndex, playBattle(battle)));
            return [.. results];
        }
        var workers = Enumerable.Range(0, Math.Min(MaxThreads, Environment.ProcessorCount)).Select(_ => new Thread(PlayBattles)).ToArray();
        foreach (var worker in workers) worker.Start();
        foreach (var worker in workers) worker.Join();
        return [.. results];

        void PlayBattles()
        {
            using var game = new IsolatedGame();
            while (battles.TryDequeue(out var battle)) results.Add((battle.MapIndex, game.Evaluate(playBattle, battle)));
        }
    }

    private static IEnumerable<int> GetSelectedIndices(string name, int count) =>
        Bench.GetSetting(name, 0) is > 0 and var selectedNumber ? [selectedNumber - 1] : Enumerable.Range(0, count);

    /// <summary>Plays one battle in a new game.</summary>
    /// <param name="afterFrame">Called after each frame with the player's vehicle.</param>
    /// <returns>The number of errors that the game has logged.</returns>
    public static int PlayBattle(
        (int MapIndex, int VehicleId, int Seed) battle, double frameDuration, IPlatform? platform = null,
        Action<VehicleController>? afterFrame = null)
    {
        using var world = new RoomBattle(
            seed: battle.Seed, map: AppConstant.SceneGames[battle.MapIndex], vehicleId: battle.VehicleId, platform: platform);
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 60);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        ownVehicle.Stats.Armour = 100; // otherwise the vehicle would soon be destroyed, which turns the player into a spectator
        var player = new ScriptedPlayer(world.Game);
        for (var endTime = Clock.Now + 60 * Bench.GetSetting("MINUTES", 4); Clock.Now < endTime && !RoomBattle.Battle.IsGameOver;)
        {
            player.ExploreMap();
            world.Advance(frameDuration, frameDuration);
            afterFrame?.Invoke(ownVehicle);
        }
        return world.Errors.Count;
    }
}
