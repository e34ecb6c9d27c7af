using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how long widgets take to arrange and draw: on an empty screen, on a page with lists, a chat and a form, and on the same page
/// with a window above it.
/// </summary>
public sealed class WindowBench : Bench
{
    private const int Warm = 60, Frames = 300;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Platform = new TimedPlatform(), Seed = 1 });
        Measure(game, report, "nothing");
        SceneList.Open("ListsAndWindows");
        game.Advance(1 / 60.0);
        Measure(game, report, "page");
        Fade.Show(Scenes.Root.Find("Question")!);
        Measure(game, report, "page-and-window");
    }

    private static void Measure(GameHost game, Report report, string name)
    {
        game.Advance(Warm / 60.0);
        List<double> drawing = new(Frames), waiting = new(Frames), layout = new(Frames), whole = new(Frames);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < Frames; frame++)
        {
            game.Advance(1 / 60.0);
            drawing.Add(TimedPlatform.Drawing);
            waiting.Add(TimedPlatform.Waiting);
        }
        report.Add($"{name}-allocated", (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames, "bytes-a-frame");
        for (var i = 0; i < Frames; i++)
        {
            layout.Add(Arrange());
            foreach (var layer in Widgets.Layers) InvalidateAllLayouts(layer.Node);
            whole.Add(Arrange());
        }
        report.Spread($"{name}-drawing", drawing, "ms");
        report.Spread($"{name}-waiting", waiting, "ms");
        report.Spread($"{name}-layout", layout, "us");
        report.Spread($"{name}-whole-layout", whole, "us");
    }

    private static double Arrange()
    {
        var start = Stopwatch.GetTimestamp();
        Widgets.Arrange();
        return Stopwatch.GetElapsedTime(start).TotalMicroseconds;
    }

    /// <summary>Marks all widgets as changed, so that their layout is computed again.</summary>
    private static void InvalidateAllLayouts(Node node)
    {
        node.InvalidateLayout();
        for (var i = 0; i < node.ChildCount; i++) InvalidateAllLayouts(node.Child(i));
    }
}
