using System.Diagnostics;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Sends a million invalid messages to a room server. Measures how long each takes, and how much memory remains in use.</summary>
public sealed class RoomNonsenseBench : Bench
{
    private const int Messages = 1_000_000, Port = 1;

    public override void Run(Report report)
    {
        var net = new MemoryNet(seed: 1) { Delay = 0.01 };
        var turnedOut = 0;
        using var server = new RoomServer(net.Listen(Port), new() { Accounts = new UncheckedAccounts(), Log = _ => turnedOut++ });
        var vandals = new FuzzingClients(net, Port, seed: 1, count: 20);
        var (busy, half) = (0L, 0L);
        while (vandals.Sent < Messages)
        {
            if (half == 0 && vandals.Sent > Messages / 2)
                half = GC.GetTotalMemory(forceFullCollection: true);
            vandals.Step(messages: 20);
            net.Now += 1 / 60.0;
            var start = Stopwatch.GetTimestamp();
            server.Step(net.Now);
            busy += Stopwatch.GetTimestamp() - start;
        }
        report.Add("messages", vandals.Sent, "messages");
        report.Add("turned-out", turnedOut, "clients");
        report.Add("time-per-message", busy / (double)Stopwatch.Frequency / vandals.Sent * 1e6, "us");
        report.Add("memory-at-half", half / 1024.0, "KB");
        report.Add("memory-at-end", GC.GetTotalMemory(forceFullCollection: true) / 1024.0, "KB");
    }
}
