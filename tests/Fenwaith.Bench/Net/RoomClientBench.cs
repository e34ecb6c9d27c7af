using System.Diagnostics;
using System.Threading;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Measures how much time the client of a battle room needs per frame while twelve players fight.</summary>
public sealed class RoomClientBench : Bench
{
    private const int Warm = 300, Frames = 1200;

    public override void Run(Report report)
    {
        using var host = new RoomHost(static _ => { }, new UncheckedAccounts());
        var players = Enumerable.Range(0, 12).Select(number => new RoomPlayer(host.Port, room: 0, number)).ToArray();
        List<double> times = [];
        for (var frame = 0; frame < Warm + Frames; frame++)
        {
            foreach (var other in players.Skip(1)) other.Step(isMeasured: false);
            var start = Stopwatch.GetTimestamp();
            players[0].Step(isMeasured: false);
            if (frame >= Warm) times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Thread.Sleep(15);
        }
        report.Spread("frame", times, "ms");
        foreach (var player in players) player.Dispose();
    }
}
