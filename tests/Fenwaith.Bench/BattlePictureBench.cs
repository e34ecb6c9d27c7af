using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>Measures the frame time of a scene that shows a whole battle, at high and at low graphics quality.</summary>
public sealed class BattlePictureBench : Bench
{
    private const int Warm = 300, Frames = 600;

    public override void Run(Report report)
    {
        var clock = Stopwatch.StartNew();
        var platform = new RaylibPlatform { WindowSize = (1280, 720), HasNoFrameLimit = true, UsesAntiAliasing = false };
        using var game = GameHost.Start(new GameOptions { Platform = platform, Seed = 1, Content = [typeof(Desert).Assembly] });
        game.Advance(1 / 60.0);
        report.Add("first-empty-frame", clock.Elapsed.TotalMilliseconds, "ms");
        var scene = (BattlePictureScene)SceneList.Open("BattlePicture");
        game.Advance(1 / 60.0);
        scene.Photographer.Begin(scene.Play());
        game.Advance(1 / 60.0);
        report.Add("first-battle-frame", clock.Elapsed.TotalMilliseconds, "ms");

        List<double> times = [], coarse = [];
        for (var frame = 0; frame < Warm + Frames; frame++)
        {
            if (frame >= Warm && frame % 40 == 0)
                scene.Photographer.Begin(scene.Fight()); // keeps explosions on the screen all the time
            Scenes.MainCamera!.IsLowQuality = frame / 20 % 2 > 0; // alternates, so that both quality levels have the same load
            var start = Stopwatch.GetTimestamp();
            game.Advance(1 / 60.0);
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (frame >= Warm && frame % 20 > 1)
                (Scenes.MainCamera!.IsLowQuality ? coarse : times).Add(time);
        }
        report.Add("triangles", platform.DrawnTriangles, "triangles");
        report.Add("calls", platform.DrawCalls, "calls");
        report.Spread("frame", times, "ms");
        report.Spread("coarse-frame", coarse, "ms");
    }
}
