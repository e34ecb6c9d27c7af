using System.IO;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using Fenwaith.Server;
using static Fenwaith.Tests.AccountGame;

namespace Fenwaith.Tests;

/// <summary>Tests which messages players get about their accounts, and that private data stays private.</summary>
[Trait("Category", "Server")]
[ExpectsErrors("was rejected")] // happens when a player is banned or renamed while connecting to a room
[Trait("Category", "Slow")]
public sealed class AccountSyncTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-account-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public async Task Player_whose_name_is_taken_gets_another_and_can_claim_the_first()
    {
        await using var server = new TestServer();
        var taken = await server.Join("Kestrel");
        using var game = await Enter(server, static () =>
        {
            StoreCredentials("Kestrel", "another1");
            UserSettings.Instance.XP = 700;
        });
        await game.Until(static () => IsMessageShown(SystemMessages.NameTaken));
        Assert.NotEqual(taken.Nick, Nick);
        game.FillInWindow("wrong123");
        await game.Until(static () => IsMessageShown(SystemMessages.NameTaken) && !BackEndManager.Instance!.IsChangeUser);
        game.FillInWindow(taken.Password);
        await game.Until(() => Nick == taken.Nick && IsSignedIn);
        Assert.Equal(700, UserSettings.Instance.XP);
    }

    [Fact]
    public async Task Failed_name_claim_is_offered_again_until_the_player_declines()
    {
        await using var server = new TestServer();
        await server.Join("Kestrel");
        using var game = await Enter(server, static () =>
        {
            StoreCredentials("Kestrel", "another1");
            UserSettings.Instance.XP = 700;
        });
        await game.Until(static () => IsMessageShown(SystemMessages.NameTaken));
        Window!.SetLabelTooManyTries();
        Window.OnClickYes();
        Scenes.Load(AppConstant.SceneMainMenu);
        await game.Until(static () => IsMessageShown(SystemMessages.NameTaken));
        Window!.OnClickNo();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Host.Advance(1);
        Assert.Equal("nothing", WindowText);
    }

    [Fact]
    public async Task Player_stays_signed_in_when_the_server_has_lost_its_key()
    {
        await using var server = new TestServer();
        using var game = await Enter(server);
        var own = Nick;
        var before = BackEndManager.GetAccountId();
        var closed = new Vault(new byte[Vault.KeyBytes]).Encrypt("");
        await server.Do("UPDATE account SET secret = @closed", new { closed });
        BackEndManager.Instance!.IsUserBanned();
        await game.Until(() => BackEndManager.GetAccountId() != before && IsSignedIn);
        Assert.Equal((own, own), (Nick, UserSettings.Instance.PlayerName));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Renamed_player_keeps_their_account_after_the_server_was_restored_from_a_backup(bool isNameTaken)
    {
        await using var server = new TestServer();
        string own;
        using (var game = await Enter(server, folder: _folder.FullName))
        {
            own = Nick;
            await server.Save();
            BackEndManager.Instance!.ChangeNickFirst("Kestrel");
            await game.Until(static () => Nick == "Kestrel");
            BackEndManager.Instance.ChangePassword("another1");
            await game.Until(static () => ServerLogin.HasOwnPassword && IsSignedIn);
        }
        await server.Restore();
        if (isNameTaken) await server.Join("Kestrel");
        using (await Enter(server, folder: _folder.FullName)) Assert.Equal(isNameTaken ? own : "Kestrel", Nick);
        Assert.Equal(isNameTaken ? 2 : 1, await server.Row<long>("SELECT COUNT(*) FROM account"));
    }

    [Fact]
    public async Task Messages_are_marked_as_read_with_one_request()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        const string letter = $"(0, 'Note', '{NoteCodes.Private}', 1, 1, 'hello', '')";
        await server.Do("INSERT INTO message (time, kind, code, from_id, to_id, text, extra) VALUES "
            + string.Join(", ", Enumerable.Repeat(letter, 200)));
        using var line = new LossyProxy(server.Port, Scripts.MessageIsViewed, Loss.None);
        using var game = await AccountGame.Enter(server, () => StoreCredentials(player.Nick, player.Password), port: line.Port);
        NotificationController.GetNotification();
        await game.Until(static () => NotificationController.GetUnreadCount(ActualChatPanel.Notification) == 200);
        var before = line.Requests;
        NotificationController.SetAsEmpty(ActualChatPanel.Notification);
        Assert.True(await LongWait.Until(game.Host, () => line.Requests > before));
        Assert.True(
            await LongWait.Until(async () => await server.Row<long>("SELECT COUNT(*) FROM message WHERE is_viewed = 0") == 0));
        Assert.InRange(line.Requests - before, 1, 20); // some of the requests have other purposes
    }

    [Fact]
    public async Task Late_response_from_before_a_sign_in_on_another_device_does_not_overwrite_progress()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        await Earn(player, 1000);
        using var line = new LossyProxy(server.Port, Scripts.IsBetterBackup, Loss.Time);
        using var game = await AccountGame.Enter(
            server, () => StoreCredentials(player.Nick, player.Password), waits: false, port: line.Port);
        await game.Until(() => line.IsDelaying);

        await Earn(await (player with { Device = "couch" }).SignIn(), 9000);
        BackEndManager.Instance!.IsUserBanned();
        await game.Until(static () => IsMessageShown(SystemMessages.PlaysElsewhere));
        Window!.OnClickYes();
        await game.Until(static () => IsSignedIn);
        Assert.Equal(9000, UserSettings.Instance.Coins);
        line.Resume();
        for (var i = 0; i < 20; i++)
        {
            game.Host.Advance(0.1);
            await Task.Delay(20, TestContext.Current.CancellationToken);
        }
        Assert.Equal(9000, UserSettings.Instance.Coins);

        async Task Earn(ServerPlayer machine, int coins)
        {
            await machine.Ask(Scripts.IsBetterBackup);
            await server.ProfileOf(machine, put: new(new()
            {
                [ProfileKeys.PlayerName] = machine.Nick,
                [ProfileKeys.XP] = "100",
                [ProfileKeys.Coins] = $"{coins}",
            }));
        }
    }

    [Fact]
    public async Task Player_banned_during_a_battle_is_told_when_they_return()
    {
        await using var server = new TestServer();
        using var game = await Enter(server);
        BottomPanelController.GoPlay();
        await game.Until(static () => LobbyManageruUI.Instance != null && GameNetwork.GetJoinedRoomName() != "");
        await server.Do("UPDATE account SET banned = 1");
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuScene();
        await game.Until(static () => MenuManager.Instance != null && IsMessageShown(SystemMessages.IsBanned));
    }

    [Fact]
    [ExpectsErrors("certificate is not trusted")]
    public async Task Server_with_an_untrusted_certificate_is_reported_as_unknown()
    {
        using var server = new ServerHost(new() { Folder = _folder.FullName, Address = "0.0.0.0" });
        using var game = GameHost.Start(new GameOptions
        {
            Options = { ["server"] = string.Create(CultureInfo.InvariantCulture, $"127.0.0.2:{server.Port}") },
            Content = WholeGame.Content,
        });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        await LongWait.Until(game, static () => IsMessageShown(SystemMessages.UnknownServer));
        game.Advance(20);
        Assert.Equal(Words.ServerNotTrusted, Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.Text.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Email_address_is_shown_only_on_the_server_where_it_was_entered(bool isOfLastVersion)
    {
        await using var home = new TestServer();
        await using var other = new TestServer();
        using (var game = await Enter(home, folder: _folder.FullName))
        {
            BackEndManager.Instance!.SendUserInfo("hunter@example.org");
            await game.Until(static () => ServerLogin.Mail != "");
            if (isOfLastVersion) // the previous version stored one address for all servers
            {
                Preferences.Delete("mail " + GameServer.Identity);
                Preferences.Set(ProfileKeys.Mail, "hunter@example.org");
            }
        }
        using (await Enter(other, folder: _folder.FullName)) Assert.Equal("", ServerLogin.Mail);
        using (await Enter(home, folder: _folder.FullName)) Assert.Equal("hunter@example.org", ServerLogin.Mail);
    }

    [Fact]
    [ExpectsErrors("LogIn.php")] // caused by the damaged password hash
    public async Task Log_contains_no_passwords_or_secrets()
    {
        await using var server = new TestServer();
        await server.Join("Hunter");
        var secrets = new List<string> { "secret77", "wrong123", "another1" };
        using (var game = await Enter(server, static () => StoreCredentials("Hunter", "secret77"), _folder.FullName))
        {
            Remember();
            await server.Do("UPDATE account SET nick = 'Hawk', nick_key = 'HAWK'");
            await server.Do("INSERT INTO former_nick (nick_key, account_id) SELECT 'HUNTER', id FROM account");
            BackEndManager.Instance!.RequestRefusalReason(); // the game also calls this at the next sign-in
            await game.Until(static () => Nick == "Hawk" && IsSignedIn);
            BackEndManager.Instance!.ChangePassword("another1");
            game.Host.Advance(0.1);
            await game.Until(static () => !BackEndManager.Instance!.IsChangeUser && IsSignedIn && ServerLogin.Password == "");
            Remember();

            BackEndManager.Instance.ChangeUser("Hawk", "wrong123");
            await game.Until(static () => !BackEndManager.Instance!.IsChangeUser);
            await server.Do("UPDATE account SET password_print = 'damaged'");
            BackEndManager.Instance.ChangeUser("Hawk", "another1");
            await game.Until(static () => !BackEndManager.Instance!.IsChangeUser);
        }

        var log = await File.ReadAllTextAsync(Path.Combine(_folder.FullName, LogFile.Name), TestContext.Current.CancellationToken);
        Assert.Contains("Hawk", log);
        Assert.DoesNotContain(secrets, log.Contains);

        void Remember() => secrets.Add(ServerLogin.Secret!.Text);
    }
}
