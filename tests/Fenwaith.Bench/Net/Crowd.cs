using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Net;
using System.Net.Http;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates the honest players of a whole server. All of them fight in rooms, and save their progress on the server from time to time.
/// </summary>
internal sealed class Crowd : IDisposable
{
    private const int PlayersOfRoom = 12, Drivers = 4, AtOnce = 16, StepMilliseconds = 8;
    private const double SecondsBetweenRequests = 20;
    public const string Password = "secret77";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-crowd-");
    private readonly ServerProgram _server;
    private readonly ServerPlayer[] _accounts;
    private readonly RoomPlayer[] _players;
    private readonly Thread[] _drivers;
    private readonly ConcurrentBag<double> _answerSeconds = [];
    private bool _isMeasured, _isStopping;
    private int _errors;

    /// <param name="rooms">The number of rooms with twelve players each.</param>
    /// <param name="others">Names of additional players, who get accounts but are controlled by the caller.</param>
    public Crowd(int rooms, params string[] others)
    {
        _server = new(_folder.FullName);
        string[] nicks = [.. Enumerable.Range(0, rooms * PlayersOfRoom).Select(static number => $"Player{number}"), .. others];
        CreateAccounts(_folder, nicks).GetAwaiter().GetResult();
        _server.Start();
        var accounts = nicks.Chunk(AtOnce)
            .SelectMany(batch => Task.WhenAll(batch.Select(SignIn)).GetAwaiter().GetResult())
            .ToArray();
        _accounts = accounts[..^others.Length];
        Others = accounts[^others.Length..];
        _players = new RoomPlayer[_accounts.Length];
        _drivers = [.. Enumerable.Range(0, Drivers).Select(driver => new Thread(() => Drive(driver)))];
        foreach (var driver in _drivers) driver.Start();
        while (!_players.All(static player => player is { IsReady: true })) Thread.Sleep(100);
    }

    public int Port => _server.Port;
    public ServerPlayer[] Others { get; }

    /// <summary>
    /// Creates the accounts directly in the database before the server starts, because the server limits how many accounts one address can
    /// create.
    /// </summary>
    public static async Task CreateAccounts(DirectoryInfo folder, string[] nicks)
    {
        await using var database = await Database.Open(Path.Combine(folder.FullName, "accounts.db"));
        var vault = new Vault(new byte[Vault.KeyBytes]); // nothing is encrypted with this key
        var accounts = new Accounts(database, vault, vault);
        await Task.WhenAll(nicks.Select(nick => accounts.Create(nick, Password, IPAddress.Loopback)));
    }

    private async Task<ServerPlayer> SignIn(string nick)
    {
        var player = await new ServerPlayer(Port, nick, Password).SignIn();
        await player.Ask(Scripts.IsBetterBackup);
        return player;
    }

    /// <summary>Measures the server's load, and the players' delays and errors, for the given number of seconds.</summary>
    public void Measure(Report report, string name, double seconds)
    {
        _answerSeconds.Clear();
        foreach (var player in _players)
        {
            player.StateDelays.Clear();
            player.CallDelays.Clear();
        }
        var errors = _errors;
        var losses = _players.Sum(static player => player.ConnectionLosses);
        var processor = _server.ProcessorSeconds;
        var clock = Stopwatch.StartNew();
        Volatile.Write(ref _isMeasured, true);
        Thread.Sleep(TimeSpan.FromSeconds(seconds));
        Volatile.Write(ref _isMeasured, false);
        Thread.Sleep(StepMilliseconds * 10);
        report.Add($"{name}-processor", (_server.ProcessorSeconds - processor) / clock.Elapsed.TotalSeconds, "cores");
        report.Add($"{name}-memory", _server.Memory / 1024.0 / 1024, "MB");
        var newLosses = _players.Sum(static player => player.ConnectionLosses) - losses;
        report.Add($"{name}-errors", _errors - errors + newLosses, "errors");
        report.Spread($"{name}-state-delay", [.. _players.SelectMany(static player => player.StateDelays)], "ms");
        report.Spread($"{name}-request", [.. _answerSeconds], "ms");
    }

    private void Drive(int driver)
    {
        var rooms = _accounts.Chunk(PlayersOfRoom).Index().Where(room => room.Index % Drivers == driver).ToArray();
        foreach (var (room, accounts) in rooms)
            for (var i = 0; i < accounts.Length; i++)
                _players[room * PlayersOfRoom + i] = new(Port, room, i, isJudged: true, accounts: accounts);
        var next = new Dictionary<ServerPlayer, double>();
        foreach (var account in rooms.SelectMany(static room => room.Item))
            next[account] = LoadPlayer.Now + Random.Shared.NextDouble() * SecondsBetweenRequests;
        while (!Volatile.Read(ref _isStopping))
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
            var profile = new Dictionary<string, string>
            {
                [ProfileKeys.PlayerName] = player.Nick,
                [ProfileKeys.Coins] = $"{since % 100_000}",
            };
            var answer = await player.Send(Scripts.UploadUserData, ("cs", JsonSerializer.Serialize(profile)));
            if (answer != (200, "")) Interlocked.Increment(ref _errors);
        }
        catch (HttpRequestException) { Interlocked.Increment(ref _errors); }
        if (Volatile.Read(ref _isMeasured)) _answerSeconds.Add(Stopwatch.GetElapsedTime(since).TotalMilliseconds);
    }

    public void Dispose()
    {
        _isStopping = true;
        foreach (var driver in _drivers) driver.Join();
        foreach (var player in _players) player.Dispose();
        _server.Dispose();
        _folder.Delete(recursive: true);
    }
}
