using System.Net;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Tests games whose session has ended on the server, or only seems to have ended.</summary>
[Trait("Category", "Server")]
[ExpectsErrors("Incorrect GameProperties")] // the test server sends no game properties, and the game may log that
public sealed class EndedSessionTests
{
    /// <summary>
    /// An attacker between the game and the room server can refuse connections, but can't forge a reply from the account server.
    /// </summary>
    [Fact]
    public async Task Game_refused_by_the_room_server_stays_signed_in_unless_the_account_server_confirms()
    {
        await using var server = new TestServer();
        var network = new MemoryNet(seed: 1);
        using var maliciousServer = new RoomServer(network.Listen(server.Port), new() { Accounts = new NoAccounts() });
        using var game = StartGame(server, network);
        var refusalCount = 0;
        GameNetwork.Client.ConnectFailed += cause => refusalCount += cause == ConnectionError.SignInRefused ? 1 : 0;
        await WaitUntil(() => refusalCount > 2 && BackEndManager.Instance!.IsBestBackupUploaded);
        var secret = BackEndManager.Session.Login.Secret!.Text;
        refusalCount = 0;
        await WaitUntil(() => refusalCount > 2);
        Assert.Equal((true, secret), (UserAccount.Instance.IsLogin, BackEndManager.Session.Login.Secret!.Text));

        await new ServerPlayer(server.Port, BackEndManager.Session.Login.Nick, secret).SignIn();
        await WaitUntil(static () => UserAccount.Instance.loginState == LoginState.SignedInElsewhere);

        Task WaitUntil(Func<bool> condition) => AdvanceUntil(game, condition, () =>
        {
            network.Now = Clock.RealTime;
            maliciousServer.Step(network.Now);
        });
    }

    [Fact]
    public async Task Signing_in_again_keeps_the_room_connection_open()
    {
        await using var server = new TestServer();
        using var game = StartGame(server, new UdpNet());
        var losses = new List<ConnectionError>();
        GameNetwork.Client.ConnectionLost += losses.Add;
        await AdvanceUntil(
            game, static () => ChatManager.Instance is { IsOffline: false } && BackEndManager.Instance!.IsBestBackupUploaded);
        var player = await new ServerPlayer(server.Port, BackEndManager.Session.Login.Nick, BackEndManager.Session.Login.Secret!.Text).SignIn();
        BackEndManager.Session.Login.StoreAccount(player.Nick, player.Secret!.Text, hasOwnPassword: false);
        ChatManager.Instance!.Setup();
        await AdvanceUntil(game, static () => !ChatManager.Instance.IsOffline && GameNetwork.IsIdentityCurrent);
        await Task.Delay(TimeSpan.FromSeconds(3), TestContext.Current.CancellationToken);
        game.Advance(1);
        Assert.Equal((false, 0), (ChatManager.Instance.IsOffline, losses.Count));
    }

    /// <summary>
    /// Players with an outdated game can only fight bots. Those who go from battle to battle never see the menu, so the game also tells
    /// them after a battle.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Outdated_game_is_told_once_in_the_menu_or_after_a_battle(bool isInMenu)
    {
        var firstScene = isInMenu ? AppConstant.SceneMainMenu : AppConstant.SceneGameResults;
        string[] scenes =
            [AppConstant.SceneLobby, firstScene, AppConstant.SceneLobby, AppConstant.SceneGameResults, AppConstant.SceneMainMenu];
        using var newerServer = new FixedReplyServer(Replies.VersionTooOld);
        using var game = StartGame(newerServer.Port, new UdpNet());
        SignedInGame.StoreCredentials("Hunter", "secret77");
        var messageStates = new List<bool>();
        foreach (var scene in scenes)
        {
            var previousLogins = newerServer.LoginCount;
            Scenes.Load(scene);
            await AdvanceUntil(game, () => newerServer.LoginCount > previousLogins);
            for (var i = 0; i < 20; i++)
            {
                await Task.Delay(10, TestContext.Current.CancellationToken); // give the reply time to arrive
                game.Advance(0.1);
            }
            messageStates.Add(SignedInGame.IsMessageShown(SystemMessages.GameOutdated));
        }
        Assert.Equal([false, true, false, false, false], messageStates);
    }

    [Fact]
    public async Task Account_changes_in_an_outdated_game_report_the_version_and_not_the_connection()
    {
        using var newerServer = new FixedReplyServer(Replies.VersionTooOld);
        using var game = StartGame(newerServer.Port, new UdpNet());
        SignedInGame.StoreCredentials("Hunter", "secret77");
        await AdvanceUntil(game, static () => SignedInGame.IsMessageShown(SystemMessages.GameOutdated));
        var accounts = BackEndManager.Instance!.Accounts;
        foreach (var changeAccount in new[] { () => accounts.ChangeNickForFree("Falcon"), () => accounts.AddMail("hunter@example.org") })
        {
            SignedInGame.Window!.Hide();
            game.Advance(1);
            changeAccount();
            Assert.True(SignedInGame.IsMessageShown(SystemMessages.GameOutdated));
        }
    }

    /// <param name="reply">The reply to every sign-in. After PasswordChanged, the game tries the saved password without asking the
    /// player.</param>
    [Theory]
    [InlineData("")]
    [InlineData(Replies.PasswordChanged)]
    public async Task Game_signs_in_again_after_an_invalid_reply(string reply)
    {
        using var proxy = new FixedReplyServer(reply);
        using var game = StartGame(proxy.Port, new UdpNet());
        SignedInGame.StoreCredentials("Hunter", "secret77");
        Scenes.Load(AppConstant.SceneMainMenu);
        await AdvanceUntil(game, () => proxy.LoginCount > 2);
    }

    private static GameHost StartGame(TestServer server, INet network) => StartGame(server.Port, network);

    private static GameHost StartGame(int port, INet network)
    {
        var game = GameHost.Start(new GameOptions
        {
            Options = { ["server"] = Ports.GetAddress(port) },
            Assemblies = GameAssemblies.Content,
        });
        GameNetwork.Net = network;
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        return game;
    }

    private static async Task AdvanceUntil(GameHost game, Func<bool> condition, Action? afterStep = null)
    {
        Assert.True(await WaitHelper.WaitUntil(condition, Step));

        void Step()
        {
            game.Advance(0.1);
            afterStep?.Invoke();
        }
    }

    private sealed class NoAccounts : IAccounts
    {
        public ValueTask<byte[]?> FindSecret(string login) => ValueTask.FromResult<byte[]?>(null);
        public ValueTask<string?> CheckSignIn(SignIn signIn) => ValueTask.FromResult<string?>(null);

        public ValueTask<IReadOnlySet<string>> GetRevokedLogins() =>
            ValueTask.FromResult<IReadOnlySet<string>>(ImmutableHashSet<string>.Empty);
    }

    /// <summary>A server that sends the same reply to every sign-in, and an empty one to all other requests.</summary>
    private sealed class FixedReplyServer : IDisposable
    {
        private readonly HttpListener _listener = new();

        public FixedReplyServer(string reply)
        {
            _listener.Prefixes.Add($"http://{Ports.GetAddress(Port)}/");
            _listener.Start();
            _ = HandleRequests(Encoding.UTF8.GetBytes(reply));
        }

        public int Port { get; } = Ports.FindFreePort();
        public int LoginCount { get; private set; }
        public void Dispose() => _listener.Close();

        private async Task HandleRequests(byte[] reply)
        {
            while (true)
            {
                var context = await _listener.GetContextAsync();
                var isLogin = context.Request.RawUrl!.EndsWith(Endpoints.LogIn.FileName, StringComparison.Ordinal);
                if (isLogin) LoginCount++;
                context.Response.Close(isLogin ? reply : [], willBlock: false);
            }
        }
    }
}
