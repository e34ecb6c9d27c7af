using System.IO;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using Fenwaith.Server;
using static Fenwaith.Tests.AccountGame;

namespace Fenwaith.Tests;

/// <summary>What a player is told about his account, and what nobody is told.</summary>
[Trait("Category", "Server")]
[ExpectsErrors("is not let in")] // who was banned or renamed while he was on his way to a room
[Trait("Category", "Slow")]
public sealed class AccountNewsTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-account-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public async Task Whose_name_is_taken_goes_on_under_another_and_can_claim_it()
    {
        await using var server = new TestServer();
        var taken = await server.Join("Kestrel");
        using var game = await Enter(server, static () =>
        {
            KnowPassword("Kestrel", "another1");
            UserSettings.Instance.XP = 700;
        });
        await game.Until(static () => Says(SystemMessages.NameTaken));
        Assert.NotEqual(taken.Nick, Nick);
        game.Answer("wrong123");
        await game.Until(static () => Says(SystemMessages.NameTaken) && !BackEndManager.Instance!.IsChangeUser);
        game.Answer(taken.Password);
        await game.Until(() => Nick == taken.Nick && IsSignedIn);
        Assert.Equal(700, UserSettings.Instance.XP);
    }

    [Fact]
    public async Task Whoever_could_not_claim_his_name_is_asked_again_until_he_gives_it_up()
    {
        await using var server = new TestServer();
        await server.Join("Kestrel");
        using var game = await Enter(server, static () =>
        {
            KnowPassword("Kestrel", "another1");
            UserSettings.Instance.XP = 700;
        });
        await game.Until(static () => Says(SystemMessages.NameTaken));
        Window!.SetLabelTooManyTries();
        Window.OnClickYes();
        Scenes.Load(AppConstant.SceneMainMenu);
        await game.Until(static () => Says(SystemMessages.NameTaken));
        Window!.OnClickNo();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Host.Advance(1);
        Assert.Equal("nothing", WindowText);
    }

    [Fact]
    public async Task A_server_that_has_lost_its_key_knows_the_player_again()
    {
        await using var server = new TestServer();
        using var game = await Enter(server);
        var own = Nick;
        var before = BackEndManager.GetAccountId();
        var closed = new Vault(new byte[Vault.KeyBytes]).Close("");
        await server.Do("UPDATE account SET secret = @closed", new { closed });
        BackEndManager.Instance!.IsUserBanned();
        await game.Until(() => BackEndManager.GetAccountId() != before && IsSignedIn);
        Assert.Equal((own, own), (Nick, UserSettings.Instance.PlayerName));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Whoever_was_renamed_after_the_backup_that_comes_back_keeps_his_account(bool isNameTaken)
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
        await server.GoBack();
        if (isNameTaken) await server.Join("Kestrel");
        using (await Enter(server, folder: _folder.FullName)) Assert.Equal(isNameTaken ? own : "Kestrel", Nick);
        Assert.Equal(isNameTaken ? 2 : 1, await server.Row<long>("SELECT COUNT(*) FROM account"));
    }

    [Fact]
    public async Task However_many_new_letters_an_inbox_has_the_game_says_once_that_the_player_has_seen_them()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        const string letter = $"(0, 'Note', '{NoteCodes.Private}', 1, 1, 'hello', '')";
        await server.Do("INSERT INTO message (time, kind, code, from_id, to_id, text, extra) VALUES "
            + string.Join(", ", Enumerable.Repeat(letter, 200)));
        using var line = new LossyLine(server.Port, Scripts.MessageIsViewed, Loss.None);
        using var game = await AccountGame.Enter(server, () => KnowPassword(player.Nick, player.Password), port: line.Port);
        NotificationController.GetNotification();
        await game.Until(static () => NotificationController.NewsOf(ActualChatPanel.Notification) == 200);
        var before = line.Requests;
        NotificationController.SetAsEmpty(ActualChatPanel.Notification);
        Assert.True(await Patience.Until(game.Host, () => line.Requests > before));
        Assert.True(await Patience.Until(async () => await server.Row<long>("SELECT COUNT(*) FROM message WHERE is_viewed = 0") == 0));
        Assert.InRange(line.Requests - before, 1, 20); // some are about other things
    }

    [Fact]
    public async Task An_answer_from_before_the_player_was_elsewhere_takes_nothing_that_he_has_earned_there()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        await Earn(player, 1000);
        using var line = new LossyLine(server.Port, Scripts.IsBetterBackup, Loss.Time);
        using var game = await AccountGame.Enter(server, () => KnowPassword(player.Nick, player.Password), waits: false, port: line.Port);
        await game.Until(() => line.IsHolding);

        await Earn(await (player with { Device = "couch" }).SignIn(), 9000);
        BackEndManager.Instance!.IsUserBanned();
        await game.Until(static () => Says(SystemMessages.PlaysElsewhere));
        Window!.OnClickYes();
        await game.Until(static () => IsSignedIn);
        Assert.Equal(9000, UserSettings.Instance.Coins);
        line.GoOn();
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
    public async Task Who_was_banned_in_a_battle_reads_it_when_he_comes_back()
    {
        await using var server = new TestServer();
        using var game = await Enter(server);
        BottomPanelController.GoPlay();
        await game.Until(static () => LobbyManageruUI.Instance != null && GameNetwork.GetJoinedRoomName() != "");
        await server.Do("UPDATE account SET banned = 1");
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuScene();
        await game.Until(static () => MenuManager.Instance != null && Says(SystemMessages.IsBanned));
    }

    [Fact]
    [ExpectsErrors("certificate is not trusted")]
    public async Task A_server_that_cant_prove_who_it_is_is_called_that()
    {
        using var server = new ServerHost(new() { Folder = _folder.FullName, Address = "0.0.0.0" });
        using var game = GameHost.Start(new GameOptions
        {
            Options = { ["server"] = string.Create(CultureInfo.InvariantCulture, $"127.0.0.2:{server.Port}") },
            Content = WholeGame.Content,
        });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        await Patience.Until(game, static () => Says(SystemMessages.UnknownServer));
        game.Advance(20);
        Assert.Equal(Words.ServerIsUnknown, Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.Text.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task An_address_is_known_to_the_server_that_was_told_it_and_to_no_other(bool isOfLastVersion)
    {
        await using var home = new TestServer();
        await using var other = new TestServer();
        using (var game = await Enter(home, folder: _folder.FullName))
        {
            BackEndManager.Instance!.SendUserInfo("hunter@example.org");
            await game.Until(static () => ServerLogin.Mail != "");
            if (isOfLastVersion) // its files had one address for all servers
            {
                Preferences.Delete("mail " + GameServer.Identity);
                Preferences.Set(ProfileKeys.Mail, "hunter@example.org");
            }
        }
        using (await Enter(other, folder: _folder.FullName)) Assert.Equal("", ServerLogin.Mail);
        using (await Enter(home, folder: _folder.FullName)) Assert.Equal("hunter@example.org", ServerLogin.Mail);
    }

    [Fact]
    [ExpectsErrors("LogIn.php")] // the damaged print
    public async Task No_password_and_no_secret_stands_in_the_log()
    {
        await using var server = new TestServer();
        await server.Join("Hunter");
        var secrets = new List<string> { "secret77", "wrong123", "another1" };
        using (var game = await Enter(server, static () => KnowPassword("Hunter", "secret77"), _folder.FullName))
        {
            Remember();
            await server.Do("UPDATE account SET nick = 'Hawk', nick_key = 'HAWK'");
            await server.Do("INSERT INTO former_nick (nick_key, account_id) SELECT 'HUNTER', id FROM account");
            BackEndManager.Instance!.AskWhyRefused(); // as at the next login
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
