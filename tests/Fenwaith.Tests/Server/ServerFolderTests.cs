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
    private const string Key = "c365957d6e593f74b4829dda7268a0686f8a568a90f3aa9dd0ce899703e6a0ef";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-former-");
    private readonly TestDatabase _shared = new();

    [Fact]
    public async Task Accounts_of_the_previous_version_are_kept()
    {
        var key = Path.Combine(_folder.FullName, "master.key");
        await File.WriteAllBytesAsync(key, Convert.FromHexString(Key), TestContext.Current.CancellationToken);
        var tables = Path.Combine(_folder.FullName, "accounts.db");
        using (var connection = new SqliteConnection($"Data Source={tables};Pooling=False"))
        using (var former = new StreamReader(typeof(ServerFolderTests).Assembly.GetManifestResourceStream("former.sql")!))
        {
            connection.Open();
            using var command = connection.CreateCommand();
            command.CommandText = await former.ReadToEndAsync(TestContext.Current.CancellationToken);
            command.ExecuteNonQuery();
        }
        using var host = Open("");
        await host.Ready;

        // Ann's game is from the previous version, which signs in with the password alone.
        var ann = new ServerPlayer(host.Port, "Ann", "secret77");
        Assert.Equal(Answers.VersionTooOld, await ann.Ask(Scripts.LogIn, ("ver", "94")));
        Assert.Equal(Answers.WrongPassword, await ann.Ask(Scripts.LogIn, ("ver", "94"), ("psw", "secret78")));
        Assert.EndsWith(" ann@example.org", await ann.Ask(Scripts.LogIn, ("ver", "94"), ("psw", ann.Password)), StringComparison.Ordinal);
        ann = await ann.SignIn();
        var profile = Fenwaith.Server.Profile.Read(ann.Cipher.Decrypt(await ann.Ask(Scripts.IsBetterBackup)));
        Assert.Equal(("1500000", "1"), (profile?[ProfileKeys.Coins], profile?["10206uiP"]));
        Assert.Equal("Iron Wolves*#%#*IW*#%#*0*%&%*Ann*#%#*2*%&%*Bob*#%#*1*%&%*", await ann.Ask(Scripts.GetClanList));

        // Eve once created many clans for the price of one. The server has deleted all of them except the one that she belongs to.
        var eve = await new ServerPlayer(host.Port, "Eve", "third333").SignIn();
        Assert.Equal("Foxes13[13]*%&%*", await eve.Ask(Scripts.FindClan, ("findClan", "Foxes")));

        await using var database = await Database.Open(tables);
        Assert.True(await LongWait.Until(async () => await Left() == 0));
        await new ServerPlayer(host.Port, "Bob", "another1").SignIn(); // Bob's password was converted although he wasn't online

        Task<long> Left() =>
            database.Read(static transaction => transaction.QueryFirst<long>("SELECT COUNT(*) FROM account WHERE password <> ''"));
    }

    [Fact]
    public async Task Servers_with_a_shared_database_share_their_players()
    {
        var place = _shared.Place ?? Path.Combine(_folder.FullName, "shared.db");
        using var first = Open(place, "first");
        await first.Ready;
        using var second = Open(place, "second");
        var player = new ServerPlayer(first.Port, "Hunter", "secret77");
        Assert.Equal(Answers.True, await player.Ask(Scripts.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
        player = await player.SignIn();
        Assert.Equal(Answers.Ok, await (player with { Port = second.Port }).Ask(Scripts.LogIn, ("ver", "94")));
    }

    [Fact]
    public async Task Server_that_lost_its_key_still_accepts_the_devices_secrets()
    {
        ServerPlayer player;
        using (var host = Open(""))
        {
            player = new(host.Port, "Hunter", "secret77");
            Assert.Equal(Answers.True, await player.Ask(Scripts.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
            player = await player.SignIn();
        }
        File.Delete(Path.Combine(_folder.FullName, "master.key"));
        using var other = Open("");
        player = player with { Port = other.Port };
        Assert.Equal(Answers.WrongPassword, await player.Ask(Scripts.LogIn, ("ver", "94"), ("sid", player.Secret!.Name)));
        Assert.Equal(Answers.WrongPassword, await player.Ask(Scripts.LogIn, ("ver", "94"), ("psw", DeviceSecret.Draw().Text)));
        player = await (player with { Password = player.Secret.Text }).SignIn(); // the game does this automatically
        Assert.Equal(Answers.Ok, await player.Ask(Scripts.LogIn, ("ver", "94")));
    }

    [Fact]
    public async Task Server_starts_while_a_virus_scanner_locks_its_key()
    {
        using (var host = Open("")) await host.Ready;
        var key = Path.Combine(_folder.FullName, "master.key");
        var scanner = new FileStream(key, FileMode.Open, FileAccess.Read, FileShare.None);
        _ = Task.Delay(500, CancellationToken.None).ContinueWith(_ => scanner.Dispose(), TaskScheduler.Default);
        using var other = Open("");
        await other.Ready;
    }

    /// <summary>Only one page in the middle of the file is damaged, so the database can be opened, but nobody can sign in.</summary>
    [Fact]
    public async Task Built_in_server_replaces_a_damaged_account_database()
    {
        const int page = 4096;
        var accounts = Path.Combine(_folder.FullName, "accounts.db");
        var aside = $"{accounts}.damaged";
        using (var host = Open("")) await Join(host);
        var bytes = await File.ReadAllBytesAsync(accounts, TestContext.Current.CancellationToken);
        bytes.AsSpan(bytes.AsSpan().IndexOf("Hunter"u8) / page * page, page).Clear();
        await File.WriteAllBytesAsync(accounts, bytes, TestContext.Current.CancellationToken);
        using (var host = Open("")) await host.Ready;
        Assert.False(File.Exists(aside)); // on a public server, the operator has to decide

        using var own = new ServerHost(new() { Folder = _folder.FullName, AllowsAnyName = true });
        await Join(own);
        Assert.True(File.Exists(aside));

        static async Task Join(ServerHost host)
        {
            var player = new ServerPlayer(host.Port, "Hunter", "secret77");
            Assert.Equal(Answers.True, await player.Ask(Scripts.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
        }
    }

    private ServerHost Open(string database, string folder = "") =>
        new(new() { Folder = Path.Combine(_folder.FullName, folder), Database = database });

    public void Dispose()
    {
        _shared.Dispose();
        _folder.Delete(recursive: true);
    }
}
