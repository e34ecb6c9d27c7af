using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A whole battle with its bots and shells, without drawing: a frame with its physics step.</summary>
public sealed class BattleBench : Bench
{
    private const int Warm = 1500, Steps = 4000;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1, Content = [typeof(Land).Assembly, typeof(StillToCome).Assembly] });
        Scenes.Load(AppConstant.SceneGames[0]);
        game.Advance(2);
        List<double> times = [];
        long bytes = 0;
        for (var step = 0; step < Warm + Steps; step++)
        {
            if (step == Warm) bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            game.Advance(0.02, frame: 0.02);
            if (step >= Warm) times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        report.Add("bytes-a-step", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Steps, "bytes");
        report.Spread("step-and-frame", times, "ms");
        report.Add("pooled", Scenes.Find("Temp")?.ChildCount ?? 0, "objects");
    }
}
