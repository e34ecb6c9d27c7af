using System.IO;
using System.Text.Json;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>
/// A server whose battle rooms exist in memory and use the simulation's clock. They check players against the same account database as real
/// rooms, but synchronously.
/// </summary>
internal sealed class SimulatedServer : IAccounts, IDisposable
{
    public const int RoomPort = 7;

    /// <summary>How long the server has been running, in seconds.</summary>
    private const double Uptime = 1000;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-story-");
    private readonly ManualClock _clock = new();
    private readonly ServerHost _host;
    private readonly Database _database;
    private readonly Accounts _accounts;
    private readonly Dictionary<long, Dictionary<string, string>> _profiles = [];
    private RoomServer? _rooms;

    public SimulatedServer(DateTime start)
    {
        _clock.Now = start;
        _host = new(new() { Folder = _folder.FullName, Port = Ports.Free(), Clock = _clock });
        _host.Ready.Wait(); // creates the tables
        _database = Database.Open(Path.Combine(_folder.FullName, "accounts.db")).Result;
        var key = new Vault(File.ReadAllBytes(Path.Combine(_folder.FullName, "master.key")));
        _accounts = new(_database, key, key);
        HasRooms = true;
    }

    public int Port => _host.Port;
    public MemoryNet Net { get; } = new(seed: 1) { Delay = 0.01 };

    public bool HasRooms
    {
        set
        {
            _rooms?.Dispose();
            _rooms = value ? new(Net.Listen(RoomPort), new() { Accounts = this, NewRoomName = Net.NewRoomName }) : null;
        }
    }

    public void Step(double seconds)
    {
        Net.Now += seconds;
        _clock.Now += TimeSpan.FromSeconds(seconds);
        _rooms?.Step(Uptime + Net.Now);
    }

    /// <summary>Moves the server's clock forward.</summary>
    public void Wait(TimeSpan time) => _clock.Now += time;

    /// <summary>Runs an SQL statement that changes the server's database.</summary>
    public void Do(string statement, object values) =>
        _database.Write(transaction => transaction.Execute(statement, values)).Wait();

    /// <summary>Describes an account's state and progress, and how its profile has changed since the last call.</summary>
    public string Tell(long id) => _database.Read(async transaction =>
    {
        var account = (await transaction.QueryFirst($"SELECT {Account.Columns} FROM account WHERE id = @id", new { id }, Account.Read))!;
        var profile = await Profiles.Load(transaction, account);
        var values = profile == null ? [] : JsonSerializer.Deserialize<Dictionary<string, string>>(profile.ToJson())!;
        var news = KnownSecrets.Changes(_profiles.GetValueOrDefault(id, []), values);
        _profiles[id] = values;
        var standing = await Profiles.LoadProgress(transaction, account);
        var state = account.Banned ? ", banned" : account.Login == null ? ", signed out" : account.Synced ? "" : ", not compared";
        return $"{account.Nick}{state}, {values.GetValueOrDefault(ProfileKeys.Coins)} coins, {standing} [{news}]";
    }).Result;

    public string NickOf(long id) =>
        _database.Read(transaction => transaction.QueryFirst<string>("SELECT nick FROM account WHERE id = @id", new { id })).Result!;

    // ---- sign-in checks for the battle rooms ----

    public ValueTask<byte[]?> FindSecret(string login)
    {
        var account = _accounts.FindByLogin(login).Result;
        return ValueTask.FromResult(account == null ? null : _accounts.Logins.GetSecret(account)?.RoomKey);
    }

    public ValueTask<string?> CheckSignIn(SignIn signIn) =>
        ValueTask.FromResult(_accounts.FindByLogin(signIn.Login).Result is { Banned: false } account ? account.Nick : null);

    public ValueTask<IReadOnlySet<string>> GetEndedLogins()
    {
        var ended = _database.Read(static transaction => Logins.GetEndedSince(transaction, time: 0)).Result;
        return ValueTask.FromResult<IReadOnlySet<string>>(ended.ToHashSet());
    }

    public void Dispose()
    {
        HasRooms = false;
        _database.DisposeAsync().AsTask().Wait();
        _host.Dispose();
        _folder.Delete(recursive: true);
    }
}
