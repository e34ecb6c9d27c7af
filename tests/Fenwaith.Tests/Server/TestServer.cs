using System.Diagnostics;
using System.IO;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>A complete server with its own folder and database, for simulated players who connect to it without running the game.</summary>
internal sealed class TestServer : IAsyncDisposable
{
    /// <summary>The names of the tables. Each table comes after those that it refers to.</summary>
    private static readonly ImmutableArray<string> _tables =
        ["account", "profile", "former_nick", "ended_login", "clan", "message"];

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-server-");
    private readonly TestDatabase _database = new();
    private readonly TimeProvider _clock;
    private readonly SignInProvider? _service;
    private readonly SignInProvider? _network;
    private readonly Stopwatch _uptime = Stopwatch.StartNew();
    private ServerHost _host;

    /// <param name="service">The sign-in service that players can use, if any.</param>
    /// <param name="network">The social network that players can sign in with, if any.</param>
    public TestServer(TimeProvider? calendar = null, SignInProvider? service = null, SignInProvider? network = null)
    {
        _clock = calendar ?? TimeProvider.System;
        _service = service;
        _network = network;
        _host = StartHost(Ports.Free());
    }

    public int Port => _host.Port;
    public string Status => _host.Status;
    public TimeSpan Uptime => _uptime.Elapsed;

    /// <summary>Starts another server that shares this server's database.</summary>
    public ServerHost StartSecondServer() => StartHost(port: 0);

    /// <summary>The emails sent to players, from oldest to newest.</summary>
    public string[] Emails => Directory.Exists(Outbox) ? [.. Directory.GetFiles(Outbox).Order().Select(File.ReadAllText)] : [];
    private string Outbox => Path.Combine(_folder.FullName, "outbox");

    /// <summary>Reads or changes the server's database directly.</summary>
    public Task<T> Open<T>(Func<Transaction, Task<T>> work) => UseDatabase(database => database.Write(work));

    /// <summary>Raises the ids of new messages, as a server would that was started with a wrong system clock.</summary>
    public Task RaiseMessageIds(long least) => UseDatabase(database => database.Write(transaction =>
        transaction.Execute(database.RaiseMessageIds, new { least, long.MaxValue })));

    private async Task<T> UseDatabase<T>(Func<Database, Task<T>> work)
    {
        await _host.Ready; // the server creates the tables before it is ready
        await using var database = await Database.Open(_database.Place ?? Path.Combine(_folder.FullName, "accounts.db"));
        return await work(database);
    }

    /// <summary>Runs one SQL statement that changes the server's database.</summary>
    public Task<int> Do(string statement, object? values = null) => Open(transaction => transaction.Execute(statement, values));

    /// <summary>Returns the first row of a query's result.</summary>
    public Task<T?> Row<T>(string question, object? values = null) => Open(transaction => transaction.QueryFirst<T>(question, values));

    /// <summary>
    /// Returns the profile that is stored on the server. It is empty until the game has uploaded one. If a new profile is given, it is
    /// stored first, as if the player's game had uploaded it.
    /// </summary>
    public Task<Profile> ProfileOf(ServerPlayer player, Profile? put = null) => Open(async transaction =>
    {
        if (put != null) await transaction.Execute("UPDATE account SET synced = 1 WHERE nick = @Nick", player);
        var account = (await Accounts.Find(transaction, player.Nick))!;
        if (put != null) await Profiles.Save(transaction, account, put);
        return await Profiles.Load(transaction, account) ?? new([]);
    });

    /// <summary>Makes a backup of all tables, as an operator would every day.</summary>
    public Task Save() => Open(static async transaction =>
    {
        foreach (var table in _tables) await transaction.Execute($"CREATE TABLE saved_{table} AS SELECT * FROM {table}");
        return true;
    });

    /// <summary>Restores the backup. This also works while players are connected.</summary>
    public Task Restore() => Open(static async transaction =>
    {
        foreach (var table in _tables.Reverse()) await transaction.Execute($"DELETE FROM {table}");
        foreach (var table in _tables) await transaction.Execute($"INSERT INTO {table} SELECT * FROM saved_{table}");
        return true;
    });

    /// <summary>Restarts the server at the same port.</summary>
    public void Restart()
    {
        var port = Port;
        _host.Dispose();
        _host = StartHost(port);
    }

    private ServerHost StartHost(int port) => new(new()
    {
        Port = port,
        Folder = _folder.FullName,
        Database = _database.Place ?? "",
        Clock = _clock,
        Log = HandleLogLine,
        Services = Services(),
    });

    private Dictionary<int, SignInSettings> Services()
    {
        var services = new Dictionary<int, SignInSettings>();
        if (_service != null) services[1] = Settings(_service);
        if (_network != null) services[3] = Settings(_network);
        return services;

        static SignInSettings Settings(SignInProvider provider) =>
            new(provider.Address, SignInProvider.Client, SignInProvider.Secret);
    }

    /// <summary>
    /// Makes the test fail if the server logs an error. Missing handshakes don't count: on a busy machine, a game may take longer to open
    /// its menu than the room server waits.
    /// </summary>
    private static void HandleLogLine(string line)
    {
        if (!line.Contains("never sent a handshake", StringComparison.Ordinal)) LoggedErrorsFailAttribute.AddError(line);
    }

    public async Task<ServerPlayer> Join(string nick, string password = "secret77")
    {
        var player = new ServerPlayer(Port, nick, password);
        Assert.Equal(Answers.True, await player.Ask(Scripts.CreateAccount, ("ni", nick), ("psw", password)));
        return await player.SignIn();
    }

    public ValueTask DisposeAsync()
    {
        _host.Dispose();
        _database.Dispose();
        _folder.Delete(recursive: true);
        return ValueTask.CompletedTask;
    }
}
