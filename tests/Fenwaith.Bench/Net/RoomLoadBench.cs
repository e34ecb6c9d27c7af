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
    private const int RoomCount = 100, PlayersPerRoom = 12, WorkerCount = 4, StepMilliseconds = 8;
    private const double WarmUpSeconds = 5, MeasuredSeconds = 15;

    public override void Run(Report report)
    {
        var relayLoad = MeasureServerLoad(report, "relay", ServerProcess.RelayKind,
            static (port, room, _) => new RelayPlayer(port, room));
        var roomLoad = MeasureServerLoad(report, "rooms", ServerProcess.RoomServerKind,
            static (port, room, index) => new RoomPlayer(port, room, index));
        var battleLoad = MeasureServerLoad(report, "battles", ServerProcess.RoomServerKind,
            static (port, room, index) => new RoomPlayer(port, room, index, isBattleRoom: true));
        report.Add("processor-ratio-to-relay", roomLoad / relayLoad, "times");
        report.Add("processor-ratio-of-judging", battleLoad / roomLoad, "times");
    }

    private static double MeasureServerLoad(
        Report report, string name, string serverKind, Func<int, int, int, SimulatedRoomPlayer> createPlayer)
    {
        using var server = new ServerProcess(serverKind);
        var idleUsage = server.GetUsage();
        var players = new SimulatedRoomPlayer[RoomCount * PlayersPerRoom];
        var (isMeasured, isStopping) = (false, false);
        var workers = Enumerable.Range(0, WorkerCount).Select(workerIndex => new Thread(() => RunPlayers(workerIndex))).ToArray();
        foreach (var workerIndex in workers) workerIndex.Start();
        while (!players.All(static player => player is { IsReady: true })) Thread.Sleep(100);
        Thread.Sleep(TimeSpan.FromSeconds(WarmUpSeconds));

        var (usageBefore, stopwatch) = (server.GetUsage(), Stopwatch.StartNew());
        Volatile.Write(ref isMeasured, true);
        Thread.Sleep(TimeSpan.FromSeconds(MeasuredSeconds));
        Volatile.Write(ref isMeasured, false);
        var (usageAfter, seconds) = (server.GetUsage(), stopwatch.Elapsed.TotalSeconds);
        isStopping = true;
        foreach (var workerIndex in workers) workerIndex.Join();

        var processorLoad = (usageAfter.ProcessorSeconds - usageBefore.ProcessorSeconds) / seconds;
        report.Add($"{name}-processor-per-client", processorLoad / players.Length * 1e6, "us/s");
        report.Add($"{name}-processor", processorLoad, "cores");
        report.Add($"{name}-memory-per-client", (usageAfter.MemoryBytes - idleUsage.MemoryBytes) / players.Length / 1024, "KB");
        report.Add($"{name}-allocated", (usageAfter.AllocatedBytes - usageBefore.AllocatedBytes) / seconds / 1024, "KB/s");
        report.Add($"{name}-states-arrived", players.Sum(static player => player.StateDelays.Count) / seconds / players.Length, "1/s");
        report.AddPercentiles($"{name}-state-delay", [.. players.SelectMany(static player => player.StateDelays)], "ms");
        report.AddPercentiles($"{name}-call-delay", [.. players.SelectMany(static player => player.CallDelays)], "ms");
        foreach (var player in players) player.Dispose();
        return processorLoad;

        void RunPlayers(int workerIndex)
        {
            // Each room is handled by a single thread, on which its players join one after another.
            for (var room = workerIndex; room < RoomCount; room += WorkerCount)
            {
                for (var i = 0; i < PlayersPerRoom; i++) players[room * PlayersPerRoom + i] = createPlayer(server.Port, room, i);
            }
            while (!Volatile.Read(ref isStopping))
            {
                for (var room = workerIndex; room < RoomCount; room += WorkerCount)
                {
                    for (var i = 0; i < PlayersPerRoom; i++) players[room * PlayersPerRoom + i].Step(Volatile.Read(ref isMeasured));
                }
                Thread.Sleep(StepMilliseconds);
            }
        }
    }
}
