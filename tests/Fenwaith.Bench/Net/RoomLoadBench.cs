using System.Diagnostics;
using System.Threading;

namespace Fenwaith.Tests;

/// <summary>
/// Measures the load of a server with 100 full battles, in which every client sends its state 5 times and a shot 10 times per second. The
/// same packets also go through a simple relay as a baseline, because only the ratio between the two can be compared with that of other
/// machines.
/// </summary>
public sealed class RoomLoadBench : Bench
{
    private const int Rooms = 100, Players = 12, Drivers = 4, StepMilliseconds = 8;
    private const double WarmSeconds = 5, Seconds = 15;

    public override void Run(Report report)
    {
        var relay = Measure(report, "relay", ServerProcess.Relay,
            static (port, room, _) => new RelayPlayer(port, room));
        var rooms = Measure(report, "rooms", ServerProcess.Rooms,
            static (port, room, number) => new RoomPlayer(port, room, number));
        var battles = Measure(report, "battles", ServerProcess.Rooms,
            static (port, room, number) => new RoomPlayer(port, room, number, isJudged: true));
        report.Add("processor-ratio-to-relay", rooms / relay, "times");
        report.Add("processor-ratio-of-judging", battles / rooms, "times");
    }

    private static double Measure(Report report, string name, string kind, Func<int, int, int, LoadPlayer> make)
    {
        using var server = new ServerProcess(kind);
        var empty = server.Used();
        var players = new LoadPlayer[Rooms * Players];
        var (isMeasured, mustEnd) = (false, false);
        var drivers = Enumerable.Range(0, Drivers).Select(driver => new Thread(() => Drive(driver))).ToArray();
        foreach (var driver in drivers) driver.Start();
        while (!players.All(static player => player is { IsReady: true })) Thread.Sleep(100);
        Thread.Sleep(TimeSpan.FromSeconds(WarmSeconds));

        var (before, clock) = (server.Used(), Stopwatch.StartNew());
        Volatile.Write(ref isMeasured, true);
        Thread.Sleep(TimeSpan.FromSeconds(Seconds));
        Volatile.Write(ref isMeasured, false);
        var (after, seconds) = (server.Used(), clock.Elapsed.TotalSeconds);
        mustEnd = true;
        foreach (var driver in drivers) driver.Join();

        var processor = (after.Processor - before.Processor) / seconds;
        report.Add($"{name}-processor-per-client", processor / players.Length * 1e6, "us/s");
        report.Add($"{name}-processor", processor, "cores");
        report.Add($"{name}-memory-per-client", (after.Memory - empty.Memory) / players.Length / 1024, "KB");
        report.Add($"{name}-allocated", (after.Allocated - before.Allocated) / seconds / 1024, "KB/s");
        report.Add($"{name}-states-arrived", players.Sum(static player => player.StateDelays.Count) / seconds / players.Length, "1/s");
        report.Spread($"{name}-state-delay", [.. players.SelectMany(static player => player.StateDelays)], "ms");
        report.Spread($"{name}-call-delay", [.. players.SelectMany(static player => player.CallDelays)], "ms");
        foreach (var player in players) player.Dispose();
        return processor;

        void Drive(int driver)
        {
            // All players of a room join one after another on the same thread.
            for (var room = driver; room < Rooms; room += Drivers)
            {
                for (var i = 0; i < Players; i++) players[room * Players + i] = make(server.Port, room, i);
            }
            while (!Volatile.Read(ref mustEnd))
            {
                for (var room = driver; room < Rooms; room += Drivers)
                {
                    for (var i = 0; i < Players; i++) players[room * Players + i].Step(Volatile.Read(ref isMeasured));
                }
                Thread.Sleep(StepMilliseconds);
            }
        }
    }
}
