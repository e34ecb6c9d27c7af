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
internal sealed class PlayerCrowd : IDisposable
{
    private const int PlayersPerRoom = 12, WorkerCount = 4, MaxParallelRequests = 16, StepMilliseconds = 8;
    private const double RequestIntervalSeconds = 20;
    public const string Password = "secret77";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-crowd-");
    private readonly ServerProgram _server;
    private readonly ServerPlayer[] _accounts;
    private readonly RoomPlayer[] _players;
    private readonly Thread[] _workers;
    private readonly ConcurrentBag<double> _responseTimes = [];
    private bool _isMeasured, _isStopping;
    private int _errorCount;

    /// <param name="roomCount">The number of rooms with twelve players each.</param>
    /// <param name="extraNicks">Names of additional players, who get accounts but are controlled by the caller.</param>
    public PlayerCrowd(int roomCount, params string[] extraNicks)
    {
        _server = new(_folder.FullName);
        string[] nicks = [.. Enumerable.Range(0, roomCount * PlayersPerRoom).Select(static index => $"Player{index}"), .. extraNicks];
        CreateAccounts(_folder, nicks).GetAwaiter().GetResult();
        _server.Start();
        var accounts = nicks.Chunk(MaxParallelRequests)
            .SelectMany(batch => Task.WhenAll(batch.Select(SignIn)).GetAwaiter().GetResult())
            .ToArray();
        _accounts = accounts[..^extraNicks.Length];
        ExtraPlayers = accounts[^extraNicks.Length..];
        _players = new RoomPlayer[_accounts.Length];
        _workers = [.. Enumerable.Range(0, WorkerCount).Select(worker => new Thread(() => RunPlayers(worker)))];
        foreach (var worker in _workers) worker.Start();
        while (!_players.All(static player => player is { IsReady: true })) Thread.Sleep(100);
    }

    public int Port => _server.Port;
    public ServerPlayer[] ExtraPlayers { get; }

    /// <summary>
    /// Creates the accounts directly in the database before the server starts, because the server limits how many accounts one address can
    /// create.
    /// </summary>
    public static async Task CreateAccounts(DirectoryInfo folder, string[] nicks)
    {
        await using var database = await Database.Open(Path.Combine(folder.FullName, "accounts.db"));
        var vault = new Vault(new byte[Vault.KeyBytes]); // an empty key is enough, because the benchmark encrypts nothing
        var accounts = new Accounts(database, vault, vault);
        await Task.WhenAll(nicks.Select(nick => accounts.CreateAccount(nick, Password, IPAddress.Loopback)));
    }

    private async Task<ServerPlayer> SignIn(string nick)
    {
        var player = await new ServerPlayer(Port, nick, Password).SignIn();
        await player.Ask(Endpoints.CompareProfile);
        return player;
    }

    /// <summary>Measures the server's load, and the players' delays and errors, for the given number of seconds.</summary>
    public void MeasureServer(Report report, string name, double seconds)
    {
        _responseTimes.Clear();
        foreach (var player in _players)
        {
            player.StateDelays.Clear();
            player.CallDelays.Clear();
        }
        var errorsBefore = _errorCount;
        var lossesBefore = _players.Sum(static player => player.ConnectionLosses);
        var processorBefore = _server.ProcessorSeconds;
        var stopwatch = Stopwatch.StartNew();
        Volatile.Write(ref _isMeasured, true);
        Thread.Sleep(TimeSpan.FromSeconds(seconds));
        Volatile.Write(ref _isMeasured, false);
        Thread.Sleep(StepMilliseconds * 10);
        report.Add($"{name}-processor", (_server.ProcessorSeconds - processorBefore) / stopwatch.Elapsed.TotalSeconds, "cores");
        report.Add($"{name}-memory", _server.MemoryBytes / 1024.0 / 1024, "MB");
        var newLosses = _players.Sum(static player => player.ConnectionLosses) - lossesBefore;
        report.Add($"{name}-errors", _errorCount - errorsBefore + newLosses, "errors");
        report.AddPercentiles($"{name}-state-delay", [.. _players.SelectMany(static player => player.StateDelays)], "ms");
        report.AddPercentiles($"{name}-request", [.. _responseTimes], "ms");
    }

    private void RunPlayers(int workerIndex)
    {
        var rooms = _accounts.Chunk(PlayersPerRoom).Index().Where(room => room.Index % WorkerCount == workerIndex).ToArray();
        foreach (var (room, accounts) in rooms)
            for (var i = 0; i < accounts.Length; i++)
                _players[room * PlayersPerRoom + i] = new(Port, room, i, isBattleRoom: true, accounts: accounts);
        var nextRequestTimes = new Dictionary<ServerPlayer, double>();
        foreach (var account in rooms.SelectMany(static room => room.Item))
            nextRequestTimes[account] = SimulatedRoomPlayer.CurrentTime + Random.Shared.NextDouble() * RequestIntervalSeconds;
        while (!Volatile.Read(ref _isStopping))
        {
            foreach (var (room, accounts) in rooms)
                for (var i = 0; i < accounts.Length; i++)
                {
                    _players[room * PlayersPerRoom + i].Step(Volatile.Read(ref _isMeasured));
                    if (SimulatedRoomPlayer.CurrentTime < nextRequestTimes[accounts[i]]) continue;
                    nextRequestTimes[accounts[i]] = SimulatedRoomPlayer.CurrentTime + RequestIntervalSeconds;
                    _ = SaveProfile(accounts[i]);
                }
            Thread.Sleep(StepMilliseconds);
        }
    }

    private async Task SaveProfile(ServerPlayer player)
    {
        var startTime = Stopwatch.GetTimestamp();
        try
        {
            var profile = new Dictionary<string, string>
            {
                [ProfileKeys.PlayerName] = player.Nick,
                [ProfileKeys.Coins] = $"{startTime % 100_000}",
            };
            var response = await player.SendRequest(Endpoints.UploadProfile, ("cs", JsonSerializer.Serialize(profile)));
            if (response != (200, "")) Interlocked.Increment(ref _errorCount);
        }
        catch (HttpRequestException) { Interlocked.Increment(ref _errorCount); }
        if (Volatile.Read(ref _isMeasured)) _responseTimes.Add(Stopwatch.GetElapsedTime(startTime).TotalMilliseconds);
    }

    public void Dispose()
    {
        _isStopping = true;
        foreach (var worker in _workers) worker.Join();
        foreach (var player in _players) player.Dispose();
        _server.Dispose();
        _folder.Delete(recursive: true);
    }
}
