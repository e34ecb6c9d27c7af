using System.Diagnostics;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Sends a million invalid messages to a room server. Measures how long each takes, and how much memory remains in use.</summary>
public sealed class RoomNonsenseBench : Bench
{
    private const int MessageCount = 1_000_000, Port = 1;

    public override void Run(Report report)
    {
        var net = new MemoryNet(seed: 1) { Delay = 0.01 };
        var removedCount = 0;
        using var server = new RoomServer(net.Listen(Port), new() { Accounts = new UncheckedAccounts(), Log = _ => removedCount++ });
        var clients = new FuzzingClients(net, Port, seed: 1, clientCount: 20);
        var (busyTime, memoryAtHalfTime) = (0L, 0L);
        while (clients.SentMessageCount < MessageCount)
        {
            if (memoryAtHalfTime == 0 && clients.SentMessageCount > MessageCount / 2)
                memoryAtHalfTime = GC.GetTotalMemory(forceFullCollection: true);
            clients.SendMessages(messagesPerClient: 20);
            net.Now += 1 / 60.0;
            var startTime = Stopwatch.GetTimestamp();
            server.Step(net.Now);
            busyTime += Stopwatch.GetTimestamp() - startTime;
        }
        report.Add("messages", clients.SentMessageCount, "messages");
        report.Add("turned-out", removedCount, "clients");
        report.Add("time-per-message", busyTime / (double)Stopwatch.Frequency / clients.SentMessageCount * 1e6, "us");
        report.Add("memory-at-half", memoryAtHalfTime / 1024.0, "KB");
        report.Add("memory-at-end", GC.GetTotalMemory(forceFullCollection: true) / 1024.0, "KB");
    }
}
