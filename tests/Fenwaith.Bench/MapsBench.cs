using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>What every map costs: the time to build it, and what a look around from both starts and from the middle draws.</summary>
public sealed class MapsBench : Bench
{
    private const int Directions = 8;
    private const float EyeHeight = 6;

    public override void Run(Report report)
    {
        foreach (var land in new Land[] { new Arctic(), new Aztecs(), new Desert(), new Volcano(), new Mining() }) // the time of the first one includes the start of the program
        {
            var name = land.GetType().Name;
            var platform = new RaylibPlatform { WindowSize = (1280, 720), IsHurried = true, IsSmooth = false };
            using var game = GameHost.Start(new GameOptions { Platform = platform, Seed = 1, Content = [typeof(Land).Assembly] });
            var start = Stopwatch.GetTimestamp();
            var map = land.Build();
            report.Add($"{name}-build", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");
            var eye = new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 } };
            Scenes.Root.Add(map);
            Scenes.Root.Add(eye);
            game.Advance(1);

            List<double> triangles = [], calls = [], times = [];
            var (sideA, sideB) = land.Places!.Groups[0];
            foreach (var place in new[] { sideA, sideB, Land.Middle + new Vector2(30, -40) })
                for (var i = 0; i < Directions; i++)
                {
                    eye.Place(new(place.X, Terrain.Active!.HeightAt(new(place.X, 0, place.Y)) + EyeHeight, place.Y), Turns.FromAngles(new(4, i * 360f / Directions, 0)));
                    game.Advance(0.05); // once to load what comes into view
                    start = Stopwatch.GetTimestamp();
                    game.Advance(1 / 60.0, 1 / 60.0);
                    times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                    triangles.Add(platform.DrawnTriangles);
                    calls.Add(platform.DrawCalls);
                }
            report.Spread($"{name}-triangles", triangles, "triangles");
            report.Spread($"{name}-calls", calls, "calls");
            report.Spread($"{name}-frame", times, "ms");
        }
    }
}
