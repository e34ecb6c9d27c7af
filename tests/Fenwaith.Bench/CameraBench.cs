using System.Collections.Concurrent;
using System.IO;
using System.Threading;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Vehicles of five kinds are driven through whole battles on all maps: how often the battle's camera shows less than half of the own
/// one, and how often the eye leaps. The log tells where. BATTLES=1 plays one with each kind on each map, MINUTES=1 ends them early,
/// MAP=2 and KIND=3 choose among them, from 1. PHOTOS=DIR saves a picture of every second.
/// </summary>
public sealed class CameraBench : Bench
{
    private const int Workers = 4;

    /// <summary>A small and a large one of each kind.</summary>
    private static readonly (Tank Small, Tank Large)[] _kinds =
    [
        (Tanks.Mosquito, Tanks.Trident), (Tanks.Hawker, Tanks.FatMary), (Tanks.Gremlin, Tanks.Triton),
        (Tanks.Stinger, Tanks.Draco), (Tanks.Gadfly, Tanks.Lucipher),
    ];

    private static readonly string? _photos = Environment.GetEnvironmentVariable("PHOTOS");
    private readonly int _battles = Setting("BATTLES", 2), _minutes = Setting("MINUTES", 4);

    public override void Run(Report report)
    {
        ConcurrentQueue<(int Map, int Vehicle, int Seed, int Minutes)> drives = new(
            from seed in Enumerable.Range(0, _battles)
            from map in Chosen("MAP", AppConstant.SceneGames.Length)
            from kind in Chosen("KIND", _kinds.Length)
            let vehicle = (seed + map + kind) % 2 == 0 ? _kinds[kind].Small : _kinds[kind].Large
            select (map, vehicle.GetTankID(), seed + 1, _minutes));
        ConcurrentBag<(int Map, double[] Figures)> driven = [];
        if (_photos != null) // there is only one window
        {
            while (drives.TryDequeue(out var drive)) driven.Add((drive.Map, Drive(drive)));
        }
        else
        {
            var workers = Enumerable.Range(0, Math.Min(Workers, Environment.ProcessorCount)).Select(_ => new Thread(Work)).ToArray();
            foreach (var worker in workers) worker.Start();
            foreach (var worker in workers) worker.Join();
        }
        foreach (var map in driven.GroupBy(static drive => drive.Map).OrderBy(static map => map.Key))
            Tell(report, AppConstant.SceneGames[map.Key].Split('_')[^1], [.. map.Select(static drive => drive.Figures)]);
        Tell(report, "all", [.. driven.Select(static drive => drive.Figures)]);

        void Work()
        {
            using var game = new GameCopy();
            while (drives.TryDequeue(out var drive)) driven.Add((drive.Map, game.Ask(Drive, drive)));
        }
    }

    private static IEnumerable<int> Chosen(string name, int count) =>
        Setting(name, 0) is > 0 and var one ? [one - 1] : Enumerable.Range(0, count);

    private static void Tell(Report report, string name, double[][] drives)
    {
        var hours = drives.Sum(static drive => drive[0]) / 3600;
        report.Add($"{name}-driven", hours * 60, "minutes");
        report.Add($"{name}-hidden", 100 * drives.Sum(static drive => drive[2]) / drives.Sum(static drive => drive[1]), "% of the frames");
        report.Add($"{name}-leaps", drives.Sum(static drive => drive[3]) / hours, "an hour");
        report.Add($"{name}-longest-leap", drives.Max(static drive => drive[4]), "m");
        report.Add($"{name}-errors", drives.Sum(static drive => drive[5]), "lines");
    }

    /// <summary>One battle, in a game of its own.</summary>
    /// <returns>Seconds, looks at the vehicle, those that hardly saw it, leaps, the longest one in metres, and errors.</returns>
    private static double[] Drive((int Map, int Vehicle, int Seed, int Minutes) drive)
    {
        const double frame = 1 / 60.0;
        var map = AppConstant.SceneGames[drive.Map];
        var album = _photos == null ? null : new Album(Path.Combine(_photos, $"{map}-{drive.Vehicle}-{drive.Seed}"));
        using var world = new RoomBattle(seed: drive.Seed, map: map, vehicle: drive.Vehicle, platform: album);
        world.Until(RoomBattle.IsFighting, atMost: 60);
        var own = RoomBattle.Battle.GetMyTankController()!;
        own.HitAbsorption = 100; // or he would soon have to watch others
        var player = new ScriptedPlayer(world.Game);
        var watch = new CameraWatch(own);
        for (var end = Clock.Now + 60 * drive.Minutes; Clock.Now < end && !RoomBattle.Battle.IsGameOver;)
        {
            player.Tour();
            world.Advance(frame, frame);
            watch.Look();
        }
        return [watch.Seconds, watch.Looks, watch.Hidden, watch.Leaps, watch.LongestLeap, world.Errors.Count];
    }
}
