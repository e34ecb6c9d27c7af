using System.IO;
using System.Text.Json;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>
/// A server whose battle rooms exist in memory and use the simulation's clock. They check players against the server's account database.
/// </summary>
internal sealed class SimulatedServer : IAccounts, IDisposable
{
    public const int RoomPort = 7;

    /// <summary>How long the server has been running, in seconds.</summary>
    private const double UptimeSeconds = 1000;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-story-");
    private readonly ManualClock _clock = new();
    private readonly ServerHost _host;
    private readonly Database _database;
    private readonly Accounts _accounts;
    private readonly Dictionary<long, Dictionary<string, string>> _lastProfiles = [];
    private RoomServer? _rooms;

    public SimulatedServer(DateTime startTime)
    {
        _clock.Now = startTime;
        _host = new(new() { DataFolder = _folder.FullName, Port = Ports.FindFreePort(), Clock = _clock });
        _host.WhenReady.Wait(); // creates the tables
        _database = Database.Open(Path.Combine(_folder.FullName, "accounts.db")).Result;
        var key = new Vault(File.ReadAllBytes(Path.Combine(_folder.FullName, "master.key")));
        _accounts = new(_database, key, key);
        HasRooms = true;
    }

    public int Port => _host.Port;
    public MemoryNet Network { get; } = new(seed: 1) { Delay = 0.01 };

    public bool HasRooms
    {
        set
        {
            _rooms?.Dispose();
            _rooms = value ? new(Network.Listen(RoomPort), new() { Accounts = this, GenerateRoomName = Network.GenerateRoomName }) : null;
        }
    }

    public void Advance(double seconds)
    {
        Network.Now += seconds;
        _clock.Now += TimeSpan.FromSeconds(seconds);
        _rooms?.Step(UptimeSeconds + Network.Now);
    }

    /// <summary>Moves the server's clock forward.</summary>
    public void AdvanceClock(TimeSpan duration) => _clock.Now += duration;

    /// <summary>Runs an SQL statement that changes the server's database.</summary>
    public void ExecuteStatement(string statement, object values) =>
        _database.Write(transaction => transaction.Execute(statement, values)).Wait();

    /// <summary>Describes an account's state and progress, and how its profile has changed since the last call.</summary>
    public string DescribeAccount(long id) => _database.Read(async transaction =>
    {
        var account = (await transaction.QueryFirst(
            $"SELECT {Account.ColumnList} FROM account WHERE id = @id", new { id }, Account.ReadRow))!;
        var profile = await Profiles.LoadProfile(transaction, account);
        var values = profile == null ? [] : JsonSerializer.Deserialize<Dictionary<string, string>>(profile.ToJson())!;
        var changes = KnownSecrets.DescribeChanges(_lastProfiles.GetValueOrDefault(id, []), values);
        _lastProfiles[id] = values;
        var progress = await Profiles.LoadProgress(transaction, account);
        var state = account.Banned ? ", banned" : account.Login == null ? ", signed out" : account.Synced ? "" : ", not compared";
        return $"{account.Nick}{state}, {values.GetValueOrDefault(ProfileKeys.Coins)} coins, {progress} [{changes}]";
    }).Result;

    public string GetNick(long id) =>
        _database.Read(transaction => transaction.QueryFirst<string>("SELECT nick FROM account WHERE id = @id", new { id })).Result!;

    // ---- sign-in checks for the battle rooms ----

    public ValueTask<byte[]?> FindSecret(string login)
    {
        var account = _accounts.FindByLogin(login).Result;
        return ValueTask.FromResult(account == null ? null : _accounts.Logins.GetSecret(account)?.RoomServerKey);
    }

    public ValueTask<string?> CheckSignIn(SignIn signIn) =>
        ValueTask.FromResult(_accounts.FindByLogin(signIn.Login).Result is { Banned: false } account ? account.Nick : null);

    public ValueTask<IReadOnlySet<string>> GetRevokedLogins()
    {
        var revokedLogins = _database.Read(static transaction => Logins.FindInvalidLogins(transaction, startTime: 0)).Result;
        return ValueTask.FromResult<IReadOnlySet<string>>(revokedLogins.ToHashSet());
    }

    public void Dispose()
    {
        HasRooms = false;
        _database.DisposeAsync().AsTask().Wait();
        _host.Dispose();
        _folder.Delete(recursive: true);
    }
}
