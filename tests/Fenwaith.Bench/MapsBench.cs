using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how long every map takes to build, and how much is drawn when looking around from its centre and from both start positions.
/// </summary>
public sealed class MapsBench : Bench
{
    private const int Directions = 8;
    private const int Builds = 5;
    private const float EyeHeight = 6;

    public override void Run(Report report)
    {
        var lands = MapScenes.Designs;
        Dictionary<string, List<double>> builds = [];
        for (var round = 0; round <= Builds; round++) // the first round is a warm-up and isn't counted
            foreach (var land in lands)
            {
                using var game = Open(Window());
                var start = Stopwatch.GetTimestamp();
                land.Build();
                var buildTime = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                if (round == 0) continue;
                if (!builds.TryGetValue(land.GetType().Name, out var mapTimes)) builds[land.GetType().Name] = mapTimes = [];
                mapTimes.Add(buildTime);
            }
        foreach (var (name, mapTimes) in builds) report.Spread($"{name}-build", mapTimes, "ms");

        foreach (var land in lands)
        {
            var name = land.GetType().Name;
            var platform = Window();
            using var game = Open(platform);
            var mapNode = land.Build();
            var camera = new Camera { IsMain = true, FieldOfView = 50 };
            var eye = new Node("Camera") { camera };
            Scenes.Root.Add(mapNode);
            Scenes.Root.Add(eye);
            game.Advance(1);

            List<double> triangles = [], calls = [], times = [], coarse = [];
            var (sideA, sideB) = land.Places!.Groups[0];
            foreach (var place in new[] { sideA, sideB, MapDesign.Middle + new Vector2(30, -40) })
                for (var i = 0; i < Directions; i++)
                {
                    var at = new Vector3(place.X, 0, place.Y);
                    at.Y = Terrain.Active!.HeightAt(at) + EyeHeight;
                    eye.Place(at, Rotations.FromAngles(new(4, i * 360f / Directions, 0)));
                    coarse.Add(Look(isCoarse: true));
                    times.Add(Look(isCoarse: false));
                    triangles.Add(platform.DrawnTriangles);
                    calls.Add(platform.DrawCalls);
                }
            report.Spread($"{name}-triangles", triangles, "triangles");
            report.Spread($"{name}-calls", calls, "calls");
            report.Spread($"{name}-frame", times, "ms");
            report.Spread($"{name}-coarse-frame", coarse, "ms");

            double Look(bool isCoarse)
            {
                camera.IsLowQuality = isCoarse;
                game.Advance(0.05); // loads the objects that have come into view
                var start = Stopwatch.GetTimestamp();
                game.Advance(1 / 60.0, 1 / 60.0);
                return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }
        }
    }

    private static RaylibPlatform Window() => new() { WindowSize = (1280, 720), HasNoFrameLimit = true, UsesAntiAliasing = false };

    private static GameHost Open(RaylibPlatform platform) =>
        GameHost.Start(new() { Platform = platform, Seed = 1, Content = [typeof(MapDesign).Assembly] });
}
