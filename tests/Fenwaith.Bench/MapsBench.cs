using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how long every map takes to build, and how much is drawn when looking around from its centre and from both start positions.
/// </summary>
public sealed class MapsBench : Bench
{
    private const int DirectionCount = 8;
    private const int BuildCount = 5;
    private const float EyeHeight = 6;

    public override void Run(Report report)
    {
        var maps = MapScenes.Designs;
        Dictionary<string, List<double>> buildTimes = [];
        for (var round = 0; round <= BuildCount; round++) // the first round is a warm-up and isn't counted
            foreach (var map in maps)
            {
                using var game = StartGame(CreateWindow());
                var startTime = Stopwatch.GetTimestamp();
                map.BuildMap();
                var buildTime = Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
                if (round == 0) continue;
                if (!buildTimes.TryGetValue(map.GetType().Name, out var mapTimes)) buildTimes[map.GetType().Name] = mapTimes = [];
                mapTimes.Add(buildTime);
            }
        foreach (var (name, mapTimes) in buildTimes) report.AddPercentiles($"{name}-build", mapTimes, "ms");

        foreach (var map in maps)
        {
            var name = map.GetType().Name;
            var platform = CreateWindow();
            using var game = StartGame(platform);
            var mapNode = map.BuildMap();
            var camera = new Camera { IsMain = true, FieldOfView = 50 };
            var cameraNode = new Node("Camera") { camera };
            Scenes.Root.Add(mapNode);
            Scenes.Root.Add(cameraNode);
            game.Advance(1);

            List<double> triangles = [], drawCalls = [], frameTimes = [], lowQualityFrameTimes = [];
            var (teamAStart, teamBStart) = map.BattlePositions!.StartGroups[0];
            foreach (var startPosition in new[] { teamAStart, teamBStart, MapDesign.Centre + new Vector2(30, -40) })
                for (var i = 0; i < DirectionCount; i++)
                {
                    var cameraPosition = new Vector3(startPosition.X, 0, startPosition.Y);
                    cameraPosition.Y = Terrain.Active!.HeightAt(cameraPosition) + EyeHeight;
                    cameraNode.Place(cameraPosition, Rotations.FromAngles(new(4, i * 360f / DirectionCount, 0)));
                    lowQualityFrameTimes.Add(MeasureFrame(isLowQuality: true));
                    frameTimes.Add(MeasureFrame(isLowQuality: false));
                    triangles.Add(platform.DrawnTriangles);
                    drawCalls.Add(platform.DrawCalls);
                }
            report.AddPercentiles($"{name}-triangles", triangles, "triangles");
            report.AddPercentiles($"{name}-calls", drawCalls, "calls");
            report.AddPercentiles($"{name}-frame", frameTimes, "ms");
            report.AddPercentiles($"{name}-coarse-frame", lowQualityFrameTimes, "ms");

            double MeasureFrame(bool isLowQuality)
            {
                camera.IsLowQuality = isLowQuality;
                game.Advance(0.05); // loads the objects that have come into view
                var startTime = Stopwatch.GetTimestamp();
                game.Advance(1 / 60.0, 1 / 60.0);
                return Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
            }
        }
    }

    private static RaylibPlatform CreateWindow() => new() { WindowSize = (1280, 720), IsUnattended = true, UsesAntiAliasing = false };

    private static GameHost StartGame(RaylibPlatform platform) =>
        GameHost.Start(new() { Platform = platform, Seed = 1, Assemblies = [typeof(MapDesign).Assembly] });
}
