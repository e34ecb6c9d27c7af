using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Measures the cost of track marks and footprints: twelve vehicles of all kinds drive in circles in front of the camera, alternately with
/// and without marks on the ground.
/// </summary>
public sealed class GroundMarksBench : Bench
{
    private const int Warm = 400, Turns = 20, FramesATurn = 120;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Platform = new TimedPlatform(), Seed = 1, Content = WholeGame.Content });
        var land = new Desert();
        Scenes.Root.Add(land.Build());
        Scenes.Root.Add(BattleEffects.Managers());
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() });
        var middle = land.Places!.Groups[0].SideA;
        var eye = On(middle - new Vector2(0, 45)) + new Vector3(0, 14, 0);
        Scenes.Root.Add(new Node("Camera", at: eye, turn: new(16, 0, 0))
        {
            new Camera { IsMain = true, FieldOfView = 50 },
        });
        Tank[] models = [Tanks.Trident, Tanks.Gecko, Tanks.Seth, Tanks.Shadow, Tanks.Draco, Tanks.Hunter];
        var drivers = Enumerable.Range(0, 12).Select(Bring).ToArray();
        game.Advance(0.1);
        foreach (var driver in drivers) GameManager.Instance!.AddTankToPools(driver.Vehicle);
        GameManager.Instance!.StartTheGame();
        foreach (var driver in drivers)
        {
            driver.Accel = 0.6f;
            driver.Steer = 0.5f;
        }

        List<TrackTrail> trails = [];
        Scenes.Root.GetBelow(trails);
        var managers = new[] { TrackTrailRenderer.Instance!.Node, FootPrintManager.Instance!.Node };
        List<double>[] step = [[], []], drawing = [[], []];
        var bytes = new long[2];
        for (var frame = 0; frame < Warm + Turns * FramesATurn; frame++)
        {
            var hasMarks = frame < Warm || frame / FramesATurn % 2 == 0;
            foreach (var manager in managers) manager.IsOn = hasMarks;
            foreach (var trail in trails) trail.IsEnabled = hasMarks;
            var before = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            game.Advance(1 / 60.0, 1 / 60.0);
            if (frame < Warm) continue;
            var kind = hasMarks ? 1 : 0;
            var whole = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            step[kind].Add(whole - TimedPlatform.Drawing - TimedPlatform.Waiting);
            drawing[kind].Add(TimedPlatform.Drawing + TimedPlatform.Waiting);
            bytes[kind] += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        for (var kind = 0; kind < 2; kind++)
        {
            var name = kind == 1 ? "with" : "without";
            report.Add($"{name}-bytes-a-frame", bytes[kind] / (double)step[kind].Count, "bytes");
            report.Spread($"{name}-step", step[kind], "ms");
            report.Spread($"{name}-drawing", drawing[kind], "ms");
        }

        ScriptedDriver Bring(int number)
        {
            var place = middle + new Vector2(number % 4 - 1.5f, number / 4 - 1) * 14;
            return ScriptedDriver.Make(models[number % models.Length], On(place), isTeamA: true);
        }
    }

    private static Vector3 On(Vector2 place) =>
        new(place.X, Terrain.Active!.HeightAt(new(place.X, 0, place.Y)) + 0.3f, place.Y);
}
