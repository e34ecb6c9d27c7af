using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;
using Microsoft.Data.Sqlite;

namespace Fenwaith.Tests;

/// <summary>What a server finds at its start: tables of the last version, another server's players, or no key.</summary>
[Trait("Category", "Server")]
public sealed class ServerFolderTests : IDisposable
{
    private const string Key = "c365957d6e593f74b4829dda7268a0686f8a568a90f3aa9dd0ce899703e6a0ef";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-former-");
    private readonly TestDatabase _shared = new();

    [Fact]
    public async Task Players_of_the_last_version_sign_in_and_have_lost_nothing()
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

        // Her game of the last version proves who she is by the password alone.
        var ann = new ServerPlayer(host.Port, "Ann", "secret77");
        Assert.Equal(Answers.TooOld, await ann.Ask(Scripts.LogIn, ("ver", "94")));
        Assert.Equal(Answers.WrongPassword, await ann.Ask(Scripts.LogIn, ("ver", "94"), ("psw", "secret78")));
        Assert.EndsWith(" ann@example.org", await ann.Ask(Scripts.LogIn, ("ver", "94"), ("psw", ann.Password)), StringComparison.Ordinal);
        ann = await ann.SignIn();
        var profile = Fenwaith.Server.Profile.Read(ann.Cipher.Decipher(await ann.Ask(Scripts.IsBetterBackup)));
        Assert.Equal(("1500000", "1"), (profile?[ProfileKeys.Coins], profile?["10206uiP"]));
        Assert.Equal("Iron Wolves*#%#*IW*#%#*0*%&%*Ann*#%#*2*%&%*Bob*#%#*1*%&%*", await ann.Ask(Scripts.GetClanList));

        // Eve has once founded many clans with one price. Those that she isn't in are gone.
        var eve = await new ServerPlayer(host.Port, "Eve", "third333").SignIn();
        Assert.Equal("Foxes13[13]*%&%*", await eve.Ask(Scripts.FindClan, ("findClan", "Foxes")));

        await using var database = await Database.Open(tables);
        Assert.True(await Patience.Until(async () => await Left() == 0));
        await new ServerPlayer(host.Port, "Bob", "another1").SignIn(); // what he signs in with has been carried over without him

        Task<long> Left() =>
            database.Read(static transaction => transaction.Row<long>("SELECT COUNT(*) FROM account WHERE password <> ''"));
    }

    [Fact]
    public async Task Servers_that_share_a_database_share_its_players()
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
    public async Task Without_its_key_a_server_knows_its_players_machines_by_their_secrets()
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
        Assert.Equal(Answers.WrongPassword, await player.Ask(Scripts.LogIn, ("ver", "94"), ("psw", MachineSecret.Draw().Text)));
        player = await (player with { Password = player.Secret.Text }).SignIn(); // so does the game, by itself
        Assert.Equal(Answers.Ok, await player.Ask(Scripts.LogIn, ("ver", "94")));
    }

    [Fact]
    public async Task A_server_starts_while_a_virus_scanner_holds_its_key()
    {
        using (var host = Open("")) await host.Ready;
        var key = Path.Combine(_folder.FullName, "master.key");
        var scanner = new FileStream(key, FileMode.Open, FileAccess.Read, FileShare.None);
        _ = Task.Delay(500, CancellationToken.None).ContinueWith(_ => scanner.Dispose(), TaskScheduler.Default);
        using var other = Open("");
        await other.Ready;
    }

    /// <summary>Only a page in the middle is damaged, so the file opens, and nobody can sign in.</summary>
    [Fact]
    public async Task A_game_s_own_server_sets_damaged_accounts_aside_and_makes_new_ones()
    {
        const int page = 4096;
        var accounts = Path.Combine(_folder.FullName, "accounts.db");
        var aside = $"{accounts}.damaged";
        using (var host = Open("")) await Join(host);
        var bytes = await File.ReadAllBytesAsync(accounts, TestContext.Current.CancellationToken);
        bytes.AsSpan(bytes.AsSpan().IndexOf("Hunter"u8) / page * page, page).Clear();
        await File.WriteAllBytesAsync(accounts, bytes, TestContext.Current.CancellationToken);
        using (var host = Open("")) await host.Ready;
        Assert.False(File.Exists(aside)); // who hosts for others decides for himself

        using var own = new ServerHost(new() { Folder = _folder.FullName, BelievesGuests = true });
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
