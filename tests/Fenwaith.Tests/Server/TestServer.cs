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
    private readonly TimeProvider _timeProvider;
    private readonly SignInProvider? _signInService;
    private readonly SignInProvider? _socialNetwork;
    private readonly Stopwatch _uptime = Stopwatch.StartNew();
    private ServerHost _host;

    /// <param name="signInService">The sign-in service that players can use, if any.</param>
    /// <param name="socialNetwork">The social network that players can sign in with, if any.</param>
    public TestServer(TimeProvider? timeProvider = null, SignInProvider? signInService = null, SignInProvider? socialNetwork = null)
    {
        _timeProvider = timeProvider ?? TimeProvider.System;
        _signInService = signInService;
        _socialNetwork = socialNetwork;
        _host = StartHost(Ports.FindFreePort());
    }

    public int Port => _host.Port;
    public string Status => _host.StatusText;
    public TimeSpan Uptime => _uptime.Elapsed;

    /// <summary>Starts another server that shares this server's database.</summary>
    public ServerHost StartSecondServer() => StartHost(port: 0);

    /// <summary>The emails sent to players, from oldest to newest.</summary>
    public string[] Emails => Directory.Exists(OutboxFolder) ? [.. Directory.GetFiles(OutboxFolder).Order().Select(File.ReadAllText)] : [];
    private string OutboxFolder => Path.Combine(_folder.FullName, "outbox");

    /// <summary>Reads or changes the server's database directly.</summary>
    public Task<T> RunTransaction<T>(Func<Transaction, Task<T>> runStatements) => UseDatabase(database => database.Write(runStatements));

    /// <summary>Raises the ids of new messages, as a server would that was started with a wrong system clock.</summary>
    public Task RaiseMessageIds(long minId) => UseDatabase(database => database.Write(transaction =>
        transaction.Execute(database.RaiseMessageIdsSql, new { least = minId, long.MaxValue })));

    private async Task<T> UseDatabase<T>(Func<Database, Task<T>> useDatabase)
    {
        await _host.WhenReady; // the server creates the tables before it is ready
        await using var database = await Database.Open(_database.ConnectionString ?? Path.Combine(_folder.FullName, "accounts.db"));
        return await useDatabase(database);
    }

    /// <summary>Runs one SQL statement that changes the server's database.</summary>
    public Task<int> Execute(string statement, object? values = null) =>
        RunTransaction(transaction => transaction.Execute(statement, values));

    /// <summary>Returns the first row of a query's result.</summary>
    public Task<T?> GetRow<T>(string query, object? values = null) =>
        RunTransaction(transaction => transaction.QueryFirst<T>(query, values));

    /// <summary>
    /// Returns the profile that is stored on the server. It is empty until the game has uploaded one. If a new profile is given, it is
    /// stored first, as if the player's game had uploaded it.
    /// </summary>
    public Task<Profile> GetProfile(ServerPlayer player, Profile? newProfile = null) => RunTransaction(async transaction =>
    {
        if (newProfile != null) await transaction.Execute("UPDATE account SET synced = 1 WHERE nick = @Nick", player);
        var account = (await AccountTable.FindByNick(transaction, player.Nick))!;
        if (newProfile != null) await Profiles.SaveProfile(transaction, account, newProfile);
        return await Profiles.LoadProfile(transaction, account) ?? new([]);
    });

    /// <summary>Makes a backup of all tables, as an operator would every day.</summary>
    public Task BackUp() => RunTransaction(static async transaction =>
    {
        foreach (var table in _tables) await transaction.Execute($"CREATE TABLE saved_{table} AS SELECT * FROM {table}");
        return true;
    });

    /// <summary>Restores the backup. This also works while players are connected.</summary>
    public Task RestoreBackup() => RunTransaction(static async transaction =>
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
        DataFolder = _folder.FullName,
        ConnectionString = _database.ConnectionString ?? "",
        Clock = _timeProvider,
        Log = HandleLogLine,
        SignInServices = CreateSignInServices(),
    });

    private Dictionary<int, SignInSettings> CreateSignInServices()
    {
        var services = new Dictionary<int, SignInSettings>();
        if (_signInService != null) services[1] = CreateSettings(_signInService);
        if (_socialNetwork != null) services[3] = CreateSettings(_socialNetwork);
        return services;

        static SignInSettings CreateSettings(SignInProvider provider) =>
            new(provider.Address, SignInProvider.ClientId, SignInProvider.ClientSecret);
    }

    /// <summary>
    /// Makes the test fail if the server logs an error. Missing handshakes don't count: on a busy machine, a game may take longer to open
    /// its menu than the room server waits.
    /// </summary>
    private static void HandleLogLine(string line)
    {
        if (!line.Contains("never sent a handshake", StringComparison.Ordinal)) LoggedErrorsFailAttribute.AddError(line);
    }

    public async Task<ServerPlayer> AddPlayer(string nick, string password = "secret77")
    {
        var player = new ServerPlayer(Port, nick, password);
        Assert.Equal(Replies.True, await player.Ask(Endpoints.CreateAccount, ("ni", nick), ("psw", password)));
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
