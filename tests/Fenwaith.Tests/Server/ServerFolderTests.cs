using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;
using Microsoft.Data.Sqlite;

namespace Fenwaith.Tests;

/// <summary>
/// Tests servers that start with a database of the previous version, with a shared or damaged database, or without their key.
/// </summary>
[Trait("Category", "Server")]
public sealed class ServerFolderTests : IDisposable
{
    private const string MasterKeyHex = "c365957d6e593f74b4829dda7268a0686f8a568a90f3aa9dd0ce899703e6a0ef";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-former-");
    private readonly TestDatabase _sharedDatabase = new();

    [Fact]
    public async Task Accounts_of_the_previous_version_are_kept()
    {
        var keyPath = Path.Combine(_folder.FullName, "master.key");
        await File.WriteAllBytesAsync(keyPath, Convert.FromHexString(MasterKeyHex), TestContext.Current.CancellationToken);
        var databasePath = Path.Combine(_folder.FullName, "accounts.db");
        using (var connection = new SqliteConnection($"Data Source={databasePath};Pooling=False"))
        using (var sqlReader = new StreamReader(typeof(ServerFolderTests).Assembly.GetManifestResourceStream("former.sql")!))
        {
            connection.Open();
            using var command = connection.CreateCommand();
            command.CommandText = await sqlReader.ReadToEndAsync(TestContext.Current.CancellationToken);
            command.ExecuteNonQuery();
        }
        using var server = StartServer("");
        await server.WhenReady;

        // Ann's game is from the previous version, which signs in with the password alone.
        var ann = new ServerPlayer(server.Port, "Ann", "secret77");
        Assert.Equal(Replies.VersionTooOld, await ann.Ask(Endpoints.LogIn, ("ver", "94")));
        Assert.Equal(Replies.WrongPassword, await ann.Ask(Endpoints.LogIn, ("ver", "94"), ("psw", "secret78")));
        Assert.EndsWith(" ann@example.org", await ann.Ask(Endpoints.LogIn, ("ver", "94"), ("psw", ann.Password)), StringComparison.Ordinal);
        ann = await ann.SignIn();
        var profile = Fenwaith.Server.Profile.FromJson(ann.Cipher.Decrypt(await ann.Ask(Endpoints.CompareProfile)));
        Assert.Equal(("1500000", "1"), (profile?[ProfileKeys.Coins], profile?["10206uiP"]));
        Assert.Equal("Iron Wolves*#%#*IW*#%#*0*%&%*Ann*#%#*2*%&%*Bob*#%#*1*%&%*", await ann.Ask(Endpoints.GetClanList));

        // In this old database, Eve has many clans, although she only paid for one. The server deletes all except the one that she belongs
        // to.
        var eve = await new ServerPlayer(server.Port, "Eve", "third333").SignIn();
        Assert.Equal("Foxes13[13]*%&%*", await eve.Ask(Endpoints.FindClan, ("findClan", "Foxes")));

        await using var database = await Database.Open(databasePath);
        Assert.True(await WaitHelper.WaitUntil(async () => await CountOldPasswords() == 0));
        await new ServerPlayer(server.Port, "Bob", "another1").SignIn(); // Bob's password was converted although he wasn't online

        Task<long> CountOldPasswords() =>
            database.Read(static transaction => transaction.QueryFirst<long>("SELECT COUNT(*) FROM account WHERE password <> ''"));
    }

    [Fact]
    public async Task Servers_with_a_shared_database_share_their_players()
    {
        var database = _sharedDatabase.ConnectionString ?? Path.Combine(_folder.FullName, "shared.db");
        using var firstServer = StartServer(database, "first");
        await firstServer.WhenReady;
        using var secondServer = StartServer(database, "second");
        var player = new ServerPlayer(firstServer.Port, "Hunter", "secret77");
        Assert.Equal(Replies.True, await player.Ask(Endpoints.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
        player = await player.SignIn();
        Assert.Equal(Replies.Ok, await (player with { Port = secondServer.Port }).Ask(Endpoints.LogIn, ("ver", "94")));
    }

    [Fact]
    public async Task Server_that_lost_its_key_still_accepts_the_devices_secrets()
    {
        ServerPlayer player;
        using (var server = StartServer(""))
        {
            player = new(server.Port, "Hunter", "secret77");
            Assert.Equal(Replies.True, await player.Ask(Endpoints.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
            player = await player.SignIn();
        }
        File.Delete(Path.Combine(_folder.FullName, "master.key"));
        using var restartedServer = StartServer("");
        player = player with { Port = restartedServer.Port };
        Assert.Equal(Replies.WrongPassword, await player.Ask(Endpoints.LogIn, ("ver", "94"), ("sid", player.Secret!.Name)));
        Assert.Equal(Replies.WrongPassword, await player.Ask(Endpoints.LogIn, ("ver", "94"), ("psw", DeviceSecret.Generate().Text)));
        player = await (player with { Password = player.Secret.Text }).SignIn(); // the game then sends its secret in place of the password
        Assert.Equal(Replies.Ok, await player.Ask(Endpoints.LogIn, ("ver", "94")));
    }

    [Fact]
    public async Task Server_starts_while_a_virus_scanner_locks_its_key()
    {
        using (var server = StartServer("")) await server.WhenReady;
        var keyPath = Path.Combine(_folder.FullName, "master.key");
        var scanner = new FileStream(keyPath, FileMode.Open, FileAccess.Read, FileShare.None);
        _ = Task.Delay(500, CancellationToken.None).ContinueWith(_ => scanner.Dispose(), TaskScheduler.Default);
        using var restartedServer = StartServer("");
        await restartedServer.WhenReady;
    }

    /// <summary>Only one page in the middle of the file is damaged, so the database can be opened, but nobody can sign in.</summary>
    [Fact]
    public async Task Built_in_server_replaces_a_damaged_account_database()
    {
        const int pageSize = 4096;
        var databasePath = Path.Combine(_folder.FullName, "accounts.db");
        var damagedPath = $"{databasePath}.damaged";
        using (var server = StartServer("")) await CreateAccount(server);
        var bytes = await File.ReadAllBytesAsync(databasePath, TestContext.Current.CancellationToken);
        bytes.AsSpan(bytes.AsSpan().IndexOf("Hunter"u8) / pageSize * pageSize, pageSize).Clear();
        await File.WriteAllBytesAsync(databasePath, bytes, TestContext.Current.CancellationToken);
        using (var server = StartServer("")) await server.WhenReady;
        Assert.False(File.Exists(damagedPath)); // on a public server, the operator has to decide

        using var builtInServer = new ServerHost(new() { DataFolder = _folder.FullName, AllowsAnyName = true });
        await CreateAccount(builtInServer);
        Assert.True(File.Exists(damagedPath));

        static async Task CreateAccount(ServerHost server)
        {
            var player = new ServerPlayer(server.Port, "Hunter", "secret77");
            Assert.Equal(Replies.True, await player.Ask(Endpoints.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
        }
    }

    private ServerHost StartServer(string database, string folder = "") =>
        new(new() { DataFolder = Path.Combine(_folder.FullName, folder), ConnectionString = database });

    public void Dispose()
    {
        _sharedDatabase.Dispose();
        _folder.Delete(recursive: true);
    }
}
