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
    private const int WarmUpFrames = 400, PhaseCount = 20, FramesPerPhase = 120;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Platform = new TimedWindow(), Seed = 1, Assemblies = GameAssemblies.Content });
        var map = new Desert();
        Scenes.Root.Add(map.BuildMap());
        Scenes.Root.Add(BattleEffects.BuildManagers());
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() });
        var centre = map.BattlePositions!.StartGroups[0].TeamA;
        var cameraPosition = GetGroundPosition(centre - new Vector2(0, 45)) + new Vector3(0, 14, 0);
        Scenes.Root.Add(new Node("Camera", position: cameraPosition, rotation: new(16, 0, 0))
        {
            new Camera { IsMain = true, FieldOfView = 50 },
        });
        Tank[] models = [Tanks.Trident, Tanks.Gecko, Tanks.Seth, Tanks.Shadow, Tanks.Draco, Tanks.Hunter];
        var drivers = Enumerable.Range(0, 12).Select(CreateDriver).ToArray();
        game.Advance(0.1);
        foreach (var driver in drivers) GameManager.Instance!.Vehicles.Add(driver.Vehicle);
        GameManager.Instance!.StartTheGame();
        foreach (var driver in drivers)
        {
            driver.Throttle = 0.6f;
            driver.Steering = 0.5f;
        }

        List<TrackTrail> trails = [];
        Scenes.Root.GetBelow(trails);
        var markManagers = new[] { TrackTrailRenderer.Instance!.Node, FootPrintManager.Instance!.Node };
        List<double>[] updateTimes = [[], []], drawingTimes = [[], []];
        var allocatedBytes = new long[2];
        for (var frame = 0; frame < WarmUpFrames + PhaseCount * FramesPerPhase; frame++)
        {
            var hasMarks = frame < WarmUpFrames || frame / FramesPerPhase % 2 == 0;
            foreach (var manager in markManagers) manager.IsOn = hasMarks;
            foreach (var trail in trails) trail.IsEnabled = hasMarks;
            var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            var startTime = Stopwatch.GetTimestamp();
            game.Advance(1 / 60.0, 1 / 60.0);
            if (frame < WarmUpFrames) continue;
            var modeIndex = hasMarks ? 1 : 0;
            var frameTime = Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
            updateTimes[modeIndex].Add(frameTime - TimedWindow.DrawingMilliseconds - TimedWindow.WaitingMilliseconds);
            drawingTimes[modeIndex].Add(TimedWindow.DrawingMilliseconds + TimedWindow.WaitingMilliseconds);
            allocatedBytes[modeIndex] += GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
        }
        for (var modeIndex = 0; modeIndex < 2; modeIndex++)
        {
            var name = modeIndex == 1 ? "with" : "without";
            report.Add($"{name}-bytes-a-frame", allocatedBytes[modeIndex] / (double)updateTimes[modeIndex].Count, "bytes");
            report.AddPercentiles($"{name}-step", updateTimes[modeIndex], "ms");
            report.AddPercentiles($"{name}-drawing", drawingTimes[modeIndex], "ms");
        }

        ScriptedDriver CreateDriver(int index)
        {
            var position = centre + new Vector2(index % 4 - 1.5f, index / 4 - 1) * 14;
            return ScriptedDriver.CreateVehicle(models[index % models.Length], GetGroundPosition(position), isTeamA: true);
        }
    }

    private static Vector3 GetGroundPosition(Vector2 position) =>
        new(position.X, Terrain.Active!.HeightAt(new(position.X, 0, position.Y)) + 0.3f, position.Y);
}
