using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Net.Http;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Honest players of a whole server: all fight in rooms, and each tells the server now and then how he gets on.</summary>
internal sealed class Crowd : IDisposable
{
    private const int PlayersOfRoom = 12, Drivers = 4, AtOnce = 16, StepMilliseconds = 8;
    private const double SecondsBetweenRequests = 20;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-crowd-");
    private readonly ServerProgram _server;
    private readonly ServerPlayer[] _accounts;
    private readonly RoomPlayer[] _players;
    private readonly Thread[] _drivers;
    private readonly ConcurrentBag<double> _waits = [];
    private bool _isMeasured, _mustEnd;
    private int _errors;

    /// <param name="rooms">Twelve players each.</param>
    public Crowd(int rooms)
    {
        _server = new(_folder.FullName);
        _server.Start();
        _accounts = Join(Enumerable.Range(0, rooms * PlayersOfRoom).Select(static number => $"Player{number}"));
        _players = new RoomPlayer[_accounts.Length];
        _drivers = [.. Enumerable.Range(0, Drivers).Select(driver => new Thread(() => Drive(driver)))];
        foreach (var driver in _drivers) driver.Start();
        while (!_players.All(static player => player is { IsReady: true })) Thread.Sleep(100);
    }

    public int Port => _server.Port;

    /// <summary>Accounts cost the server much processor time, so they are made a few at a time.</summary>
    public ServerPlayer[] Join(IEnumerable<string> nicks) => [.. nicks.Chunk(AtOnce).SelectMany(batch => Task.WhenAll(batch.Select(Join)).GetAwaiter().GetResult())];

    private async Task<ServerPlayer> Join(string nick)
    {
        var player = new ServerPlayer(Port, nick, "secret77");
        while ((await player.Send(Scripts.CreateAccount, ("ni", nick), ("psw", player.Password))).Status == 429) await Task.Delay(1000);
        player = await player.SignIn();
        await player.Ask(Scripts.IsBetterBackup);
        return player;
    }

    /// <summary>What players notice meanwhile, and what it costs the server.</summary>
    public void Measure(Report report, string name, double seconds)
    {
        _waits.Clear();
        foreach (var player in _players)
        {
            player.StateDelays.Clear();
            player.CallDelays.Clear();
        }
        var (errors, losses, processor, clock) = (_errors, _players.Sum(static player => player.Losses), _server.Processor, Stopwatch.StartNew());
        Volatile.Write(ref _isMeasured, true);
        Thread.Sleep(TimeSpan.FromSeconds(seconds));
        Volatile.Write(ref _isMeasured, false);
        Thread.Sleep(StepMilliseconds * 10);
        report.Add($"{name}-processor", (_server.Processor - processor) / clock.Elapsed.TotalSeconds, "cores");
        report.Add($"{name}-memory", _server.Memory / 1024.0 / 1024, "MB");
        report.Add($"{name}-errors", _errors - errors + _players.Sum(static player => player.Losses) - losses, "errors");
        report.Spread($"{name}-state-delay", [.. _players.SelectMany(static player => player.StateDelays)], "ms");
        report.Spread($"{name}-request", [.. _waits], "ms");
    }

    private void Drive(int driver)
    {
        var rooms = _accounts.Chunk(PlayersOfRoom).Index().Where(room => room.Index % Drivers == driver).ToArray();
        foreach (var (room, accounts) in rooms)
            for (var i = 0; i < accounts.Length; i++) _players[room * PlayersOfRoom + i] = new(Port, room, i, isJudged: true, accounts: accounts);
        var next = rooms.SelectMany(static room => room.Item).ToDictionary(static account => account, static _ => LoadPlayer.Now + Random.Shared.NextDouble() * SecondsBetweenRequests);
        while (!Volatile.Read(ref _mustEnd))
        {
            foreach (var (room, accounts) in rooms)
                for (var i = 0; i < accounts.Length; i++)
                {
                    _players[room * PlayersOfRoom + i].Step(Volatile.Read(ref _isMeasured));
                    if (LoadPlayer.Now < next[accounts[i]]) continue;
                    next[accounts[i]] = LoadPlayer.Now + SecondsBetweenRequests;
                    _ = Tell(accounts[i]);
                }
            Thread.Sleep(StepMilliseconds);
        }
    }

    private async Task Tell(ServerPlayer player)
    {
        var since = Stopwatch.GetTimestamp();
        try
        {
            var profile = JsonSerializer.Serialize(new Dictionary<string, string> { [ProfileKeys.PlayerName] = player.Nick, [ProfileKeys.Coins] = $"{since % 100_000}" });
            if (await player.Send(Scripts.UploadUserData, ("cs", profile)) != (200, "")) Interlocked.Increment(ref _errors);
        }
        catch (HttpRequestException) { Interlocked.Increment(ref _errors); }
        if (Volatile.Read(ref _isMeasured)) _waits.Add(Stopwatch.GetElapsedTime(since).TotalMilliseconds);
    }

    public void Dispose()
    {
        _mustEnd = true;
        foreach (var driver in _drivers) driver.Join();
        foreach (var player in _players) player.Dispose();
        _server.Dispose();
        _folder.Delete(recursive: true);
    }
}
