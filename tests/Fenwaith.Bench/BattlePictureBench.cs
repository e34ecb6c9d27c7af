using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>Measures the frame time of a scene that shows a whole battle, at high and at low graphics quality.</summary>
public sealed class BattlePictureBench : Bench
{
    private const int WarmUpFrames = 300, MeasuredFrames = 600;

    public override void Run(Report report)
    {
        var stopwatch = Stopwatch.StartNew();
        var platform = new RaylibPlatform { WindowSize = (1280, 720), IsUnattended = true, UsesAntiAliasing = false };
        using var game = GameHost.Start(new GameOptions { Platform = platform, Seed = 1, Assemblies = [typeof(Desert).Assembly] });
        game.Advance(1 / 60.0);
        report.Add("first-empty-frame", stopwatch.Elapsed.TotalMilliseconds, "ms");
        var scene = (BattlePictureScene)SceneList.OpenScene("BattlePicture");
        game.Advance(1 / 60.0);
        scene.SceneRecorder.Begin(scene.Play());
        game.Advance(1 / 60.0);
        report.Add("first-battle-frame", stopwatch.Elapsed.TotalMilliseconds, "ms");

        List<double> frameTimes = [], lowQualityFrameTimes = [];
        for (var frame = 0; frame < WarmUpFrames + MeasuredFrames; frame++)
        {
            if (frame >= WarmUpFrames && frame % 40 == 0)
                scene.SceneRecorder.Begin(scene.ShowAttack()); // keeps explosions on the screen all the time
            // Switches between both quality levels all the time, so that they are measured under the same load.
            Scenes.MainCamera!.IsLowQuality = frame / 20 % 2 > 0;
            var startTime = Stopwatch.GetTimestamp();
            game.Advance(1 / 60.0);
            var frameTime = Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
            if (frame >= WarmUpFrames && frame % 20 > 1)
                (Scenes.MainCamera!.IsLowQuality ? lowQualityFrameTimes : frameTimes).Add(frameTime);
        }
        report.Add("triangles", platform.DrawnTriangles, "triangles");
        report.Add("calls", platform.DrawCalls, "calls");
        report.AddPercentiles("frame", frameTimes, "ms");
        report.AddPercentiles("coarse-frame", lowQualityFrameTimes, "ms");
    }
}
