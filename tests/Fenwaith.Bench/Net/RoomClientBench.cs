using System.Diagnostics;
using System.Threading;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Measures how much time the client of a battle room needs per frame while twelve players fight.</summary>
public sealed class RoomClientBench : Bench
{
    private const int WarmUpFrames = 300, MeasuredFrames = 1200;

    public override void Run(Report report)
    {
        using var host = new RoomHost(static _ => { }, new UncheckedAccounts());
        var players = Enumerable.Range(0, 12).Select(index => new RoomPlayer(host.Port, roomIndex: 0, index)).ToArray();
        List<double> frameTimes = [];
        for (var frame = 0; frame < WarmUpFrames + MeasuredFrames; frame++)
        {
            foreach (var otherClient in players.Skip(1)) otherClient.Step(isMeasured: false);
            var startTime = Stopwatch.GetTimestamp();
            players[0].Step(isMeasured: false);
            if (frame >= WarmUpFrames) frameTimes.Add(Stopwatch.GetElapsedTime(startTime).TotalMilliseconds);
            Thread.Sleep(15);
        }
        report.AddPercentiles("frame", frameTimes, "ms");
        foreach (var player in players) player.Dispose();
    }
}
