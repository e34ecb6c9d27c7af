using System.Diagnostics;
using System.Threading;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how much the messages of a battle are delayed while four of its twelve players attack the server, compared with their delay
/// before the attacks. The attackers reconnect whenever they are removed. A hundred other rooms exist, because some attacks search through
/// all rooms.
/// </summary>
public sealed class HostileClientBench : Bench
{
    private const int HonestPlayerCount = 8, OtherRoomCount = 100, HostileClientCount = 4, AttacksPerStep = 20, StepMilliseconds = 8;
    private const double MeasuredSeconds = 4;

    public override void Run(Report report)
    {
        using var server = new ServerProcess(ServerProcess.RoomServerKind);
        var battlePlayers = Enumerable.Range(0, HonestPlayerCount)
            .Select(index => new RoomPlayer(server.Port, roomIndex: 0, index, HonestPlayerCount))
            .ToArray();
        var otherPlayers = Enumerable.Range(1, OtherRoomCount)
            .Select(room => new RoomPlayer(server.Port, room, HonestPlayerCount + room, playerCount: 1));
        RoomPlayer[] allPlayers = [.. battlePlayers, .. otherPlayers];
        while (!allPlayers.All(static player => player.IsReady)) Step(allPlayers, isMeasured: false);
        Measure("warm");
        Measure("quiet");
        foreach (var (name, attack) in HostileClient.Attacks)
        {
            var isOver = false;
            var attackThread = new Thread(() => RunAttack(server.Port, attack, ref isOver));
            attackThread.Start();
            Measure(name);
            Volatile.Write(ref isOver, true);
            attackThread.Join();
        }
        foreach (var player in allPlayers) player.Dispose();

        void Measure(string name)
        {
            var (usageBefore, stopwatch) = (server.GetUsage(), Stopwatch.StartNew());
            foreach (var player in battlePlayers)
            {
                player.StateDelays.Clear();
                player.CallDelays.Clear();
            }
            while (stopwatch.Elapsed.TotalSeconds < MeasuredSeconds) Step(allPlayers, isMeasured: true);
            report.AddPercentiles($"{name}-delay", [.. battlePlayers.SelectMany(static player => player.StateDelays)], "ms");
            var processorSeconds = server.GetUsage().ProcessorSeconds - usageBefore.ProcessorSeconds;
            report.Add($"{name}-processor", processorSeconds / stopwatch.Elapsed.TotalSeconds, "cores");
        }
    }

    private static void Step(RoomPlayer[] players, bool isMeasured)
    {
        foreach (var player in players) player.Step(isMeasured);
        Thread.Sleep(StepMilliseconds);
    }

    private static void RunAttack(int port, Action<HostileClient, int> attack, ref bool isOver)
    {
        var clients = Enumerable.Range(0, HostileClientCount)
            .Select(_ => new HostileClient(new UdpNet { IsUpdatedManually = true }, port, "battle 0"))
            .ToArray();
        for (var attackIndex = 0; !Volatile.Read(ref isOver); Thread.Sleep(StepMilliseconds))
        {
            for (var i = 0; i < AttacksPerStep; i++, attackIndex++)
            {
                foreach (var client in clients) client.UpdateAndAttack(SimulatedRoomPlayer.CurrentTime, attack, attackIndex);
            }
        }
        foreach (var client in clients) client.Dispose();
    }
}
