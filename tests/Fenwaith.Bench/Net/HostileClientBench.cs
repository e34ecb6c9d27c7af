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
    private const int Players = 8, OtherRooms = 100, HostileClients = 4, StrokesEachStep = 20, StepMilliseconds = 8;
    private const double Seconds = 4;

    public override void Run(Report report)
    {
        using var server = new ServerProcess(ServerProcess.Rooms);
        var battle = Enumerable.Range(0, Players)
            .Select(number => new RoomPlayer(server.Port, room: 0, number, Players))
            .ToArray();
        var others = Enumerable.Range(1, OtherRooms)
            .Select(room => new RoomPlayer(server.Port, room, Players + room, players: 1));
        RoomPlayer[] all = [.. battle, .. others];
        while (!all.All(static player => player.IsReady)) Step(all, isMeasured: false);
        Measure("warm");
        Measure("quiet");
        foreach (var (name, attack) in HostileClient.Attacks)
        {
            var isOver = false;
            var enemy = new Thread(() => Attack(server.Port, attack, ref isOver));
            enemy.Start();
            Measure(name);
            Volatile.Write(ref isOver, true);
            enemy.Join();
        }
        foreach (var player in all) player.Dispose();

        void Measure(string name)
        {
            var (before, clock) = (server.Used(), Stopwatch.StartNew());
            foreach (var player in battle)
            {
                player.StateDelays.Clear();
                player.CallDelays.Clear();
            }
            while (clock.Elapsed.TotalSeconds < Seconds) Step(all, isMeasured: true);
            report.Spread($"{name}-delay", [.. battle.SelectMany(static player => player.StateDelays)], "ms");
            var processorSeconds = server.Used().Processor - before.Processor;
            report.Add($"{name}-processor", processorSeconds / clock.Elapsed.TotalSeconds, "cores");
        }
    }

    private static void Step(RoomPlayer[] players, bool isMeasured)
    {
        foreach (var player in players) player.Step(isMeasured);
        Thread.Sleep(StepMilliseconds);
    }

    private static void Attack(int port, Action<HostileClient, int> attack, ref bool isOver)
    {
        var clients = Enumerable.Range(0, HostileClients)
            .Select(_ => new HostileClient(new UdpNet { IsManual = true }, port, "battle 0"))
            .ToArray();
        for (var stroke = 0; !Volatile.Read(ref isOver); Thread.Sleep(StepMilliseconds))
        {
            for (var i = 0; i < StrokesEachStep; i++, stroke++)
            {
                foreach (var client in clients) client.Step(LoadPlayer.Now, attack, stroke);
            }
        }
        foreach (var client in clients) client.Dispose();
    }
}
