using System.Diagnostics;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>What open pages and windows cost: lists, a chat and a form on screen against an empty one.</summary>
public sealed class WindowBench : Bench
{
    private const int Warm = 200, Frames = 600;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Platform = new RaylibPlatform { WindowSize = (1280, 720), IsHurried = true, IsSmooth = false }, Seed = 1 });
        Measure(game, report, "nothing");
        var scene = SceneList.Open("ListsAndWindows");
        game.Advance(1 / 60.0);
        Measure(game, report, "page");
        scene.Photographer.Begin(scene.Play());
        game.Advance(20);
        Scenes.Root.Find("Question")!.IsOn = true;
        Measure(game, report, "page-and-window");
    }

    private static void Measure(GameHost game, Report report, string name)
    {
        game.Advance(Warm / 60.0);
        List<double> frames = [], layouts = [];
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < Frames; frame++)
        {
            var start = Stopwatch.GetTimestamp();
            game.Advance(1 / 60.0);
            frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        report.Add($"{name}-allocated", (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames, "bytes-a-frame");
        for (var i = 0; i < Frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Widgets.Arrange();
            layouts.Add(Stopwatch.GetElapsedTime(start).TotalMicroseconds);
        }
        report.Spread($"{name}-frame", frames, "ms");
        report.Spread($"{name}-layout", layouts, "us");
        foreach (var layer in Widgets.Layers) Unsettle(layer.Node);
        var whole = Stopwatch.GetTimestamp();
        Widgets.Arrange();
        report.Add($"{name}-whole-layout", Stopwatch.GetElapsedTime(whole).TotalMicroseconds, "us");
    }

    /// <summary>As if everything had just been made.</summary>
    private static void Unsettle(Node node)
    {
        node.Unsettle();
        for (var i = 0; i < node.ChildCount; i++) Unsettle(node.Child(i));
    }
}
