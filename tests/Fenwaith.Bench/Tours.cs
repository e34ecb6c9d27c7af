using System.Collections.Concurrent;
using System.Threading;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Plays whole battles in which a simulated player drives and looks around, with five kinds of vehicles on all maps. BATTLES=1 plays one
/// battle per kind and map, MINUTES=1 shortens the battles, and MAP=2 and KIND=3 select one map or kind, counted from 1.
/// </summary>
internal static class Tours
{
    private const int MaxThreads = 4;

    /// <summary>A small and a large vehicle of each kind.</summary>
    private static readonly (Tank Small, Tank Large)[] _kinds =
    [
        (Tanks.Mosquito, Tanks.Trident), (Tanks.Hawker, Tanks.FatMary), (Tanks.Gremlin, Tanks.Triton),
        (Tanks.Stinger, Tanks.Draco), (Tanks.Gadfly, Tanks.Lucipher),
    ];

    /// <param name="take">Plays one battle and returns its results. It has to be a static method, because several games run it at
    /// once.</param>
    /// <param name="hasWindow">Whether the battles need a window. They run one after another then, because there is only one
    /// window.</param>
    public static List<(int Map, T Found)> All<T>(Func<(int Map, int Vehicle, int Seed), T> take, bool hasWindow = false)
    {
        ConcurrentQueue<(int Map, int Vehicle, int Seed)> tours = new(
            from seed in Enumerable.Range(0, Bench.Setting("BATTLES", 2))
            from map in Chosen("MAP", AppConstant.SceneGames.Length)
            from kind in Chosen("KIND", _kinds.Length)
            let vehicle = (seed + map + kind) % 2 == 0 ? _kinds[kind].Small : _kinds[kind].Large
            select (map, vehicle.GetTankID(), seed + 1));
        ConcurrentBag<(int Map, T Found)> taken = [];
        if (hasWindow)
        {
            while (tours.TryDequeue(out var tour)) taken.Add((tour.Map, take(tour)));
            return [.. taken];
        }
        var workers = Enumerable.Range(0, Math.Min(MaxThreads, Environment.ProcessorCount)).Select(_ => new Thread(Work)).ToArray();
        foreach (var worker in workers) worker.Start();
        foreach (var worker in workers) worker.Join();
        return [.. taken];

        void Work()
        {
            using var game = new IsolatedGame();
            while (tours.TryDequeue(out var tour)) taken.Add((tour.Map, game.Ask(take, tour)));
        }
    }

    private static IEnumerable<int> Chosen(string name, int count) =>
        Bench.Setting(name, 0) is > 0 and var one ? [one - 1] : Enumerable.Range(0, count);

    /// <summary>Plays one battle in a new game.</summary>
    /// <param name="look">Called after each frame with the player's vehicle.</param>
    /// <returns>The number of errors that the game has logged.</returns>
    public static int Drive(
        (int Map, int Vehicle, int Seed) tour, double frame, IPlatform? platform = null,
        Action<VehicleController>? look = null)
    {
        using var world = new RoomBattle(
            seed: tour.Seed, map: AppConstant.SceneGames[tour.Map], vehicle: tour.Vehicle, platform: platform);
        world.Until(RoomBattle.IsFighting, atMost: 60);
        var own = RoomBattle.Battle.GetMyTankController()!;
        own.HitAbsorption = 100; // otherwise the vehicle would soon be destroyed, which turns the player into a spectator
        var player = new ScriptedPlayer(world.Game);
        for (var end = Clock.Now + 60 * Bench.Setting("MINUTES", 4); Clock.Now < end && !RoomBattle.Battle.IsGameOver;)
        {
            player.Tour();
            world.Advance(frame, frame);
            look?.Invoke(own);
        }
        return world.Errors.Count;
    }
}
