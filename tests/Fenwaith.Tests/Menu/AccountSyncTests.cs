using System.IO;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using Fenwaith.Server;
using static Fenwaith.Tests.SignedInGame;

namespace Fenwaith.Tests;

/// <summary>Tests which messages players get about their accounts, and that private data stays private.</summary>
[Trait("Category", "Server")]
[ExpectsErrors("was rejected")] // logged when a player is banned or renamed while connecting to a room
[Trait("Category", "Slow")]
public sealed class AccountSyncTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-account-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public async Task Player_whose_name_is_taken_gets_another_and_can_claim_the_first()
    {
        await using var server = new TestServer();
        var nameOwner = await server.AddPlayer("Kestrel");
        using var game = await StartGame(server, static () =>
        {
            StoreCredentials("Kestrel", "another1");
            UserSettings.Instance.XP = 700;
        });
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.NameTaken));
        Assert.NotEqual(nameOwner.Nick, Nick);
        game.FillInWindow("wrong123");
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.NameTaken) && !BackEndManager.Instance!.IsChangeUser);
        game.FillInWindow(nameOwner.Password);
        await game.AdvanceUntil(() => Nick == nameOwner.Nick && IsSignedIn);
        Assert.Equal(700, UserSettings.Instance.XP);
    }

    [Fact]
    public async Task Failed_name_claim_is_offered_again_until_the_player_declines()
    {
        await using var server = new TestServer();
        await server.AddPlayer("Kestrel");
        using var game = await StartGame(server, static () =>
        {
            StoreCredentials("Kestrel", "another1");
            UserSettings.Instance.XP = 700;
        });
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.NameTaken));
        Window!.Show(SystemMessages.TooManyTries);
        Window.OnClickYes();
        Scenes.Load(AppConstant.SceneMainMenu);
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.NameTaken));
        Window!.OnClickNo();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Host.Advance(1);
        Assert.Equal("nothing", WindowText);
    }

    [Fact]
    public async Task Player_stays_signed_in_when_the_server_has_lost_its_key()
    {
        await using var server = new TestServer();
        using var game = await StartGame(server);
        var ownNick = Nick;
        var previousAccountId = BackEndManager.GetAccountId();
        var unreadableSecret = new Vault(new byte[Vault.KeyBytes]).Encrypt("");
        await server.Execute("UPDATE account SET secret = @closed", new { closed = unreadableSecret });
        BackEndManager.Instance!.Battles.CheckBan();
        await game.AdvanceUntil(() => BackEndManager.GetAccountId() != previousAccountId && IsSignedIn);
        Assert.Equal((ownNick, ownNick), (Nick, UserSettings.Instance.PlayerName));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Renamed_player_keeps_their_account_after_the_server_was_restored_from_a_backup(bool isNameTaken)
    {
        await using var server = new TestServer();
        string ownNick;
        using (var game = await StartGame(server, dataFolder: _folder.FullName))
        {
            ownNick = Nick;
            await server.BackUp();
            BackEndManager.Instance!.Accounts.ChangeNickForFree("Kestrel");
            await game.AdvanceUntil(static () => Nick == "Kestrel");
            BackEndManager.Instance.Accounts.ChangePassword("another1");
            await game.AdvanceUntil(static () => BackEndManager.Session.Login.HasOwnPassword && IsSignedIn);
        }
        await server.RestoreBackup();
        if (isNameTaken) await server.AddPlayer("Kestrel");
        using (await StartGame(server, dataFolder: _folder.FullName)) Assert.Equal(isNameTaken ? ownNick : "Kestrel", Nick);
        Assert.Equal(isNameTaken ? 2 : 1, await server.GetRow<long>("SELECT COUNT(*) FROM account"));
    }

    [Fact]
    public async Task Messages_are_marked_as_read_with_one_request()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        const string messageValues = $"(0, 'Note', '{NoteCodes.Private}', 1, 1, 'hello', '')";
        await server.Execute("INSERT INTO message (time, kind, code, from_id, to_id, text, extra) VALUES "
            + string.Join(", ", Enumerable.Repeat(messageValues, 200)));
        using var proxy = new LossyProxy(server.Port, Endpoints.MarkNotesViewed, ConnectionFault.None);
        using var game = await SignedInGame.StartGame(server, () => StoreCredentials(player.Nick, player.Password), port: proxy.Port);
        Social.Instance.Inbox.Load();
        await game.AdvanceUntil(static () => Social.Instance.ChatTabs.GetUnreadCount(ActualChatPanel.Notification) == 200);
        var previousRequestCount = proxy.RequestCount;
        Social.Instance.ChatTabs.MarkAsRead(ActualChatPanel.Notification);
        Assert.True(await WaitHelper.WaitUntil(game.Host, () => proxy.RequestCount > previousRequestCount));
        Assert.True(
            await WaitHelper.WaitUntil(async () => await server.GetRow<long>("SELECT COUNT(*) FROM message WHERE is_viewed = 0") == 0));
        Assert.InRange(proxy.RequestCount - previousRequestCount, 1, 20); // meanwhile, the game also sends requests for other purposes
    }

    [Fact]
    public async Task Late_response_from_before_a_sign_in_on_another_device_does_not_overwrite_progress()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        await UploadProgress(player, 1000);
        using var proxy = new LossyProxy(server.Port, Endpoints.CompareProfile, ConnectionFault.DelayedReply);
        using var game = await SignedInGame.StartGame(
            server, () => StoreCredentials(player.Nick, player.Password), waitsForSignIn: false, port: proxy.Port);
        await game.AdvanceUntil(() => proxy.IsHoldingReply);

        await UploadProgress(await (player with { Device = "couch" }).SignIn(), 9000);
        BackEndManager.Instance!.Battles.CheckBan();
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.PlayingElsewhere));
        Window!.OnClickYes();
        await game.AdvanceUntil(static () => IsSignedIn);
        Assert.Equal(9000, UserSettings.Instance.Coins);
        proxy.Resume();
        for (var i = 0; i < 20; i++)
        {
            game.Host.Advance(0.1);
            await Task.Delay(20, TestContext.Current.CancellationToken);
        }
        Assert.Equal(9000, UserSettings.Instance.Coins);

        async Task UploadProgress(ServerPlayer device, int coins)
        {
            await device.Ask(Endpoints.CompareProfile);
            await server.GetProfile(device, newProfile: new(new()
            {
                [ProfileKeys.PlayerName] = device.Nick,
                [ProfileKeys.XP] = "100",
                [ProfileKeys.Coins] = $"{coins}",
            }));
        }
    }

    [Fact]
    public async Task Player_banned_during_a_battle_is_told_when_they_return()
    {
        await using var server = new TestServer();
        using var game = await StartGame(server);
        BottomPanelController.GoPlay();
        await game.AdvanceUntil(static () => LobbyManageruUI.Instance != null && GameNetwork.GetJoinedRoomName() != "");
        await server.Execute("UPDATE account SET banned = 1");
        GameNetwork.DisconnectFromServer();
        GameScenes.LoadMenu();
        await game.AdvanceUntil(static () => MenuManager.Instance != null && IsMessageShown(SystemMessages.IsBanned));
    }

    [Fact]
    [ExpectsErrors("certificate is not trusted")]
    public async Task Server_with_an_untrusted_certificate_is_reported_as_unknown()
    {
        using var server = new ServerHost(new() { DataFolder = _folder.FullName, ListenAddress = "0.0.0.0" });
        using var game = GameHost.Start(new GameOptions
        {
            Options = { ["server"] = string.Create(CultureInfo.InvariantCulture, $"127.0.0.2:{server.Port}") },
            Assemblies = GameAssemblies.Content,
        });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        await WaitHelper.WaitUntil(game, static () => IsMessageShown(SystemMessages.UnknownServer));
        game.Advance(20);
        Assert.Equal(UiText.ServerNotTrusted, Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.Text.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Email_address_is_shown_only_on_the_server_where_it_was_entered(bool isFromPreviousVersion)
    {
        await using var firstServer = new TestServer();
        await using var otherServer = new TestServer();
        using (var game = await StartGame(firstServer, dataFolder: _folder.FullName))
        {
            BackEndManager.Instance!.Accounts.AddMail("hunter@example.org");
            await game.AdvanceUntil(static () => BackEndManager.Session.Login.Mail != "");
            if (isFromPreviousVersion) // the previous version stored one email address for all servers
            {
                Preferences.Delete("mail " + GameServer.CredentialName);
                Preferences.Set(ProfileKeys.Mail, "hunter@example.org");
            }
        }
        using (await StartGame(otherServer, dataFolder: _folder.FullName)) Assert.Equal("", BackEndManager.Session.Login.Mail);
        using (await StartGame(firstServer, dataFolder: _folder.FullName)) Assert.Equal("hunter@example.org", BackEndManager.Session.Login.Mail);
    }

    [Fact]
    [ExpectsErrors("LogIn.php")] // caused by the damaged password hash
    public async Task Log_contains_no_passwords_or_secrets()
    {
        await using var server = new TestServer();
        await server.AddPlayer("Hunter");
        var secrets = new List<string> { "secret77", "wrong123", "another1" };
        using (var game = await StartGame(server, static () => StoreCredentials("Hunter", "secret77"), _folder.FullName))
        {
            RememberSecret();
            await server.Execute("UPDATE account SET nick = 'Hawk', nick_key = 'HAWK'");
            await server.Execute("INSERT INTO former_nick (nick_key, account_id) SELECT 'HUNTER', id FROM account");
            BackEndManager.Instance!.SignIn.AskWhyRefused(); // the game also makes this request at its next sign-in
            await game.AdvanceUntil(static () => Nick == "Hawk" && IsSignedIn);
            BackEndManager.Instance!.Accounts.ChangePassword("another1");
            game.Host.Advance(0.1);
            await game.AdvanceUntil(static () => !BackEndManager.Instance!.IsChangeUser && IsSignedIn && BackEndManager.Session.Login.Password == "");
            RememberSecret();

            BackEndManager.Instance.Accounts.SignIn("Hawk", "wrong123");
            await game.AdvanceUntil(static () => !BackEndManager.Instance!.IsChangeUser);
            await server.Execute("UPDATE account SET password_print = 'damaged'");
            BackEndManager.Instance.Accounts.SignIn("Hawk", "another1");
            await game.AdvanceUntil(static () => !BackEndManager.Instance!.IsChangeUser);
        }

        var log = await File.ReadAllTextAsync(Path.Combine(_folder.FullName, LogFile.FileName), TestContext.Current.CancellationToken);
        Assert.Contains("Hawk", log);
        Assert.DoesNotContain(secrets, log.Contains);

        void RememberSecret() => secrets.Add(BackEndManager.Session.Login.Secret!.Text);
    }
}
