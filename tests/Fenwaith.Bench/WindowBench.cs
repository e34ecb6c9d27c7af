using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how long widgets take to arrange and draw: on an empty screen, on a page with lists, a chat and a form, and on the same page
/// with a window above it.
/// </summary>
public sealed class WindowBench : Bench
{
    private const int WarmUpFrames = 60, MeasuredFrames = 300;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Platform = new TimedWindow(), Seed = 1 });
        MeasureWidgets(game, report, "nothing");
        SceneList.OpenScene("ListsAndWindows");
        game.Advance(1 / 60.0);
        MeasureWidgets(game, report, "page");
        Fade.Show(Scenes.Root.Find("Question")!);
        MeasureWidgets(game, report, "page-and-window");
    }

    private static void MeasureWidgets(GameHost game, Report report, string name)
    {
        game.Advance(WarmUpFrames / 60.0);
        List<double> drawingTimes = new(MeasuredFrames), waitingTimes = new(MeasuredFrames),
            layoutTimes = new(MeasuredFrames), fullLayoutTimes = new(MeasuredFrames);
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < MeasuredFrames; frame++)
        {
            game.Advance(1 / 60.0);
            drawingTimes.Add(TimedWindow.DrawingMilliseconds);
            waitingTimes.Add(TimedWindow.WaitingMilliseconds);
        }
        report.Add($"{name}-allocated", (GC.GetAllocatedBytesForCurrentThread() - bytesBefore) / (double)MeasuredFrames, "bytes-a-frame");
        for (var i = 0; i < MeasuredFrames; i++)
        {
            layoutTimes.Add(MeasureLayout());
            foreach (var layer in Widgets.Current.Layers) InvalidateAllLayouts(layer.Node);
            fullLayoutTimes.Add(MeasureLayout());
        }
        report.AddPercentiles($"{name}-drawing", drawingTimes, "ms");
        report.AddPercentiles($"{name}-waiting", waitingTimes, "ms");
        report.AddPercentiles($"{name}-layout", layoutTimes, "us");
        report.AddPercentiles($"{name}-whole-layout", fullLayoutTimes, "us");
    }

    private static double MeasureLayout()
    {
        var startTime = Stopwatch.GetTimestamp();
        Widgets.Current.Arrange();
        return Stopwatch.GetElapsedTime(startTime).TotalMicroseconds;
    }

    /// <summary>Marks all widgets as changed, so that their layout is computed again.</summary>
    private static void InvalidateAllLayouts(Node node)
    {
        node.InvalidateLayout();
        for (var i = 0; i < node.ChildCount; i++) InvalidateAllLayouts(node.Child(i));
    }
}
