using System.Net.Http;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Measures how each of several attacks on a server affects its honest players, compared with times without an attack.</summary>
public sealed class ServerAttackBench : Bench
{
    private const int RoomCount = 18, ParallelRequests = 64;
    private const double MeasuredSeconds = 8;

    private static readonly Dictionary<string, Func<ServerPlayer, Task>> _requestAttacks = new()
    {
        ["endless-forms"] = static player => SendEndlessForm(player.Port),
        ["long-names"] = static player => player.Ask(Endpoints.CheckNick, ("nick", new('\u0301', 40_000))),
        ["records"] = static player => player.Ask(Endpoints.LogBattleEvent, ("text", new('x', 300)), ("rona", "room")),
        ["new-accounts"] = static player =>
            player.Ask(Endpoints.CreateAccount, ("ni", $"Crowd{Random.Shared.Next(1_000_000)}"), ("psw", "secret77")),
        ["guesses"] = static player =>
            player.Ask(Endpoints.LogIn, ("ver", "94"), ("ni", "Player1"), ("psw", $"guess{Random.Shared.Next(100_000)}")),
        ["searches"] = static player => player.Ask(Endpoints.FindUser, ("findNick", "9x9")),
        ["full-inboxes"] = static player =>
            player.Ask(Endpoints.SendNote, ("nickto", "Player1"), ("msgId", NoteCodes.Private), ("msg", new('x', 300))),
        ["refused-requests"] = static player => player.Post(Endpoints.SaveCoins, [("nick", "Player1"), ("nickcr", "%%%")]),
    };

    public override void Run(Report report)
    {
        using var crowd = new PlayerCrowd(RoomCount, "Eve", "Mallory");
        var attackers = crowd.ExtraPlayers;
        crowd.MeasureServer(report, "warm", MeasuredSeconds);
        crowd.MeasureServer(report, "quiet", MeasuredSeconds);
        foreach (var (name, attack) in _requestAttacks) MeasureAttack(name, isOver => SendRequests(isOver, () => attack(attackers[0])));
        foreach (var (name, attack) in HostileClient.Attacks)
        {
            MeasureAttack(name, isOver =>
                RunAttack(isOver, new(new UdpNet { IsUpdatedManually = true }, crowd.Port, "siege", attackers[1]), attack));
        }
        crowd.MeasureServer(report, "quiet-again", MeasuredSeconds);

        void MeasureAttack(string name, Action<Func<bool>> attack)
        {
            var isOver = false;
            var attackThread = new Thread(() => attack(() => Volatile.Read(ref isOver)));
            attackThread.Start();
            crowd.MeasureServer(report, name, MeasuredSeconds);
            Volatile.Write(ref isOver, true);
            attackThread.Join();
        }
    }

    private static void SendRequests(Func<bool> isOver, Func<Task> request)
    {
        Task.WhenAll(Enumerable.Range(0, ParallelRequests).Select(async _ =>
        {
            while (!isOver())
            {
                try { await request(); }
                catch (Exception error) when (error is HttpRequestException or SocketException or System.IO.IOException) { }
            }
        })).GetAwaiter().GetResult();
    }

    /// <summary>Announces an upload of one megabyte, but stops before its end and keeps the connection open for a while.</summary>
    private static async Task SendEndlessForm(int port)
    {
        using var client = new TcpClient("127.0.0.1", port);
        await using var stream = client.GetStream();
        const string headers = "Host: s\r\nContent-Type: application/x-www-form-urlencoded\r\nContent-Length: 1000000\r\n\r\nni=";
        await stream.WriteAsync(Encoding.ASCII.GetBytes($"POST /{Endpoints.Folder}{Endpoints.LogIn.FileName} HTTP/1.1\r\n{headers}"));
        await stream.WriteAsync(new byte[900_000]);
        await Task.Delay(500);
    }

    private static void RunAttack(Func<bool> isOver, HostileClient client, Action<HostileClient, int> attack)
    {
        for (var attackIndex = 0; !isOver(); Thread.Sleep(8))
            for (var i = 0; i < 20; i++, attackIndex++) client.UpdateAndAttack(SimulatedRoomPlayer.CurrentTime, attack, attackIndex);
        client.Dispose();
    }
}
