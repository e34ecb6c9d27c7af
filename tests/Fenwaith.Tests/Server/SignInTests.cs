using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Signs complete games in to a real server, one after another.</summary>
[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class SignInTests
{
    private static UserSettings Settings => UserSettings.Instance;
    private static string Nick => Preferences.GetText(ProfileKeys.AccountName);

    [Fact]
    public async Task Progress_moves_to_another_device_and_the_better_profile_wins()
    {
        await using var server = new TestServer();
        const string nick = "Hunter", password = "secret77";
        using (var firstGame = await StartGame(server.Port, ChooseName))
        {
            Assert.Equal(("Hunter", "Hunter"), (nick, Settings.PlayerName));
            Settings.XP = 900;
            UserManager.Instance.Wallet.SetStartBalance(77000, 36);
            new TankUpgrades(10206).PurchaseTank();
            await UploadProfile(firstGame, server, nick, static profile => profile[ProfileKeys.XP] == "900");
        }

        using (var secondGame = await StartGame(server.Port, () => SignInAs(nick, password)))
        {
            await WaitUntil(secondGame, static () => Settings.XP == 900);
            Assert.Equal(77000, Settings.Coins);
            Assert.True(UserSettings.Instance.OwnedVehicles.Contains(10206));
            Assert.Equal(("Hunter", "Hunter"), (Nick, Settings.PlayerName));
            Settings.XP = 1500;
            await UploadProfile(secondGame, server, nick, static profile => profile[ProfileKeys.XP] == "1500");
        }

        using var thirdGame = await StartGame(server.Port, () =>
        {
            SignInAs(nick, password);
            Settings.XP = 900; // the first device doesn't know the progress made on the second one
            UserManager.Instance.Wallet.SetStartBalance(99999, 36);
        });
        await WaitUntil(thirdGame, static () => Settings.XP == 1500);
        Assert.Equal((1500, 77000), (Settings.XP, Settings.Coins));

        static void ChooseName()
        {
            Settings.PlayerName = nick;
            Secrets.Set(ProfileKeys.Password, password);
        }
    }

    [Fact]
    public async Task Progress_made_offline_or_on_another_server_is_kept()
    {
        await using var server = new TestServer();
        var existingPlayer = await server.AddPlayer("Kestrel");

        // This server has no account with the player's name.
        using (var firstGame = await StartGame(server.Port, static () => SignInAs("Wanderer", "secret77"), static () => Settings.XP = 500))
            Assert.Equal(("Wanderer", 500), (Nick, Settings.XP));

        // On this server, the name belongs to somebody else.
        using var secondGame = await StartGame(
            server.Port, () => SignInAs(existingPlayer.Nick, "another1"), static () => Settings.XP = 700);
        Assert.NotEqual(existingPlayer.Nick, Nick);
        Assert.Equal((Nick, 700), (Settings.PlayerName, Settings.XP));
    }

    [Fact]
    public async Task Region_uses_the_room_server_from_the_servers_settings()
    {
        await using var server = new TestServer();
        await server.Execute("INSERT INTO setting (scope, name, value) VALUES ('room server', 'eu', 'rooms.example:4242')");
        var network = new MemoryNet(seed: 1);
        using var roomLink = network.Listen(4242);
        using var game = await StartGame(server.Port, () => GameNetwork.Net = network);
        await WaitUntil(game, static () => GamePropertiesManager.Current.GetServer("eu", usesLocalServer: false).Address == "rooms.example");
        GameNetwork.ConnectToServer();
        Assert.Equal(LinkEvent.Opened, roomLink.TakeEvent(out _, out _));
    }

    private static void SignInAs(string nick, string password)
    {
        Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        Settings.PlayerName = nick;
    }

    private static async Task<GameHost> StartGame(int port, params Action[] preparations)
    {
        var game = GameHost.Start(new() { Options = { ["server"] = Ports.GetAddress(port) } });
        foreach (var prepare in preparations) prepare();
        var backEnd = new BackEndManager();
        Scenes.Root.Add(new Node("BackEndManager") { backEnd });
        game.Advance(0.1);
        backEnd.SignIn.Start();
        await WaitUntil(game, () => UserAccount.Instance.IsLogin && backEnd.IsBestBackupUploaded);
        return game;
    }

    private static async Task UploadProfile(
        GameHost game, TestServer server, string nick, Func<Fenwaith.Server.Profile, bool> isExpectedProfile)
    {
        BackEndManager.Instance!.Profiles.Backup();
        var player = new ServerPlayer(server.Port, nick, Password: "");
        var hasArrived = await WaitHelper.WaitUntil(
            async () => isExpectedProfile(await server.GetProfile(player)), () => game.Advance(0.1));
        Assert.True(hasArrived, "The profile hasn't reached the server.");
    }

    private static async Task WaitUntil(GameHost game, Func<bool> condition) => Assert.True(await WaitHelper.WaitUntil(game, condition));
}
