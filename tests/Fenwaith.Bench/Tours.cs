using System.Collections.Concurrent;
using System.Threading;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// A player drives round in whole battles and looks about, with vehicles of five kinds on all maps. BATTLES=1 plays one with each kind
/// on each map, MINUTES=1 ends them early, MAP=2 and KIND=3 choose among them, from 1.
/// </summary>
internal static class Tours
{
    private const int Workers = 4;

    /// <summary>A small and a large one of each kind.</summary>
    private static readonly (Tank Small, Tank Large)[] _kinds =
    [
        (Tanks.Mosquito, Tanks.Trident), (Tanks.Hawker, Tanks.FatMary), (Tanks.Gremlin, Tanks.Triton),
        (Tanks.Stinger, Tanks.Draco), (Tanks.Gadfly, Tanks.Lucipher),
    ];

    /// <param name="take">A static method: it runs in several games at once.</param>
    /// <param name="hasWindow">There is only one, so the tours come one after another.</param>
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
        var workers = Enumerable.Range(0, Math.Min(Workers, Environment.ProcessorCount)).Select(_ => new Thread(Work)).ToArray();
        foreach (var worker in workers) worker.Start();
        foreach (var worker in workers) worker.Join();
        return [.. taken];

        void Work()
        {
            using var game = new GameCopy();
            while (tours.TryDequeue(out var tour)) taken.Add((tour.Map, game.Ask(take, tour)));
        }
    }

    private static IEnumerable<int> Chosen(string name, int count) =>
        Bench.Setting(name, 0) is > 0 and var one ? [one - 1] : Enumerable.Range(0, count);

    /// <summary>One battle, in a game of its own.</summary>
    /// <param name="look">Called after each frame, with the own vehicle.</param>
    /// <returns>How many errors the game has logged.</returns>
    public static int Drive(
        (int Map, int Vehicle, int Seed) tour, double frame, IPlatform? platform = null, Action<VehicleController>? look = null)
    {
        using var world = new RoomBattle(
            seed: tour.Seed, map: AppConstant.SceneGames[tour.Map], vehicle: tour.Vehicle, platform: platform);
        world.Until(RoomBattle.IsFighting, atMost: 60);
        var own = RoomBattle.Battle.GetMyTankController()!;
        own.HitAbsorption = 100; // or he would soon have to watch others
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
