using System.Net;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Tests games whose session has ended on the server, or only seems to have ended.</summary>
[Trait("Category", "Server")]
[ExpectsErrors("Incorrect GameProperties")] // logged if the game notices during the test that this server sends no properties
public sealed class EndedSessionTests
{
    /// <summary>
    /// An attacker between the game and the room server can refuse connections, but can't forge a reply from the account server.
    /// </summary>
    [Fact]
    public async Task Game_refused_by_the_room_server_stays_signed_in_unless_the_account_server_confirms()
    {
        await using var server = new TestServer();
        var net = new MemoryNet(seed: 1);
        using var liar = new RoomServer(net.Listen(server.Port), new() { Accounts = new NoAccounts() });
        using var game = Open(server, net);
        var refusals = 0;
        GameNetwork.Client.ConnectFailed += cause => refusals += cause == LossCause.SignInRefused ? 1 : 0;
        await Until(() => refusals > 2 && BackEndManager.Instance!.IsBestBackupUploaded);
        var secret = ServerLogin.Secret!.Text;
        refusals = 0;
        await Until(() => refusals > 2);
        Assert.Equal((true, secret), (UserAccount.Instance.IsLogin, ServerLogin.Secret!.Text));

        await new ServerPlayer(server.Port, ServerLogin.Nick, secret).SignIn();
        await Until(static () => UserAccount.Instance.loginState == LoginState.Elsewhere);

        Task Until(Func<bool> isSo) => AdvanceUntil(game, isSo, () =>
        {
            net.Now = Clock.SinceStart;
            liar.Step(net.Now);
        });
    }

    [Fact]
    public async Task Signing_in_again_keeps_the_room_connection_open()
    {
        await using var server = new TestServer();
        using var game = Open(server, new UdpNet());
        var losses = new List<LossCause>();
        GameNetwork.Client.ConnectionLost += losses.Add;
        await AdvanceUntil(
            game, static () => ChatManager.Instance is { IsOffline: false } && BackEndManager.Instance!.IsBestBackupUploaded);
        var player = await new ServerPlayer(server.Port, ServerLogin.Nick, ServerLogin.Secret!.Text).SignIn();
        ServerLogin.Store(player.Nick, player.Secret!.Text, hasOwnPassword: false);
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
        var first = isInMenu ? AppConstant.SceneMainMenu : AppConstant.SceneGameResults;
        string[] scenes =
            [AppConstant.SceneLobby, first, AppConstant.SceneLobby, AppConstant.SceneGameResults, AppConstant.SceneMainMenu];
        using var newer = new FixedAnswerServer(Answers.VersionTooOld);
        using var game = Open(newer.Port, new UdpNet());
        AccountGame.StoreCredentials("Hunter", "secret77");
        var hasRead = new List<bool>();
        foreach (var scene in scenes)
        {
            var before = newer.Logins;
            Scenes.Load(scene);
            await AdvanceUntil(game, () => newer.Logins > before);
            for (var i = 0; i < 20; i++)
            {
                await Task.Delay(10, TestContext.Current.CancellationToken); // give the reply time to arrive
                game.Advance(0.1);
            }
            hasRead.Add(AccountGame.IsMessageShown(SystemMessages.Outdated));
        }
        Assert.Equal([false, true, false, false, false], hasRead);
    }

    [Fact]
    public async Task Account_changes_in_an_outdated_game_report_the_version_and_not_the_connection()
    {
        using var newer = new FixedAnswerServer(Answers.VersionTooOld);
        using var game = Open(newer.Port, new UdpNet());
        AccountGame.StoreCredentials("Hunter", "secret77");
        await AdvanceUntil(game, static () => AccountGame.IsMessageShown(SystemMessages.Outdated));
        var server = BackEndManager.Instance!;
        foreach (var change in new[] { () => server.ChangeNickFirst("Falcon"), () => server.SendUserInfo("hunter@example.org") })
        {
            AccountGame.Window!.HideThis();
            game.Advance(1);
            change();
            Assert.True(AccountGame.IsMessageShown(SystemMessages.Outdated));
        }
    }

    /// <param name="word">The reply to every sign-in. After PasswordChanged, the game tries the saved password without asking the
    /// player.</param>
    [Theory]
    [InlineData("")]
    [InlineData(Answers.PasswordChanged)]
    public async Task Game_signs_in_again_after_an_invalid_reply(string word)
    {
        using var proxy = new FixedAnswerServer(word);
        using var game = Open(proxy.Port, new UdpNet());
        AccountGame.StoreCredentials("Hunter", "secret77");
        Scenes.Load(AppConstant.SceneMainMenu);
        await AdvanceUntil(game, () => proxy.Logins > 2);
    }

    private static GameHost Open(TestServer server, INet net) => Open(server.Port, net);

    private static GameHost Open(int port, INet net)
    {
        var game = GameHost.Start(new GameOptions
        {
            Options = { ["server"] = Ports.Address(port) },
            Content = WholeGame.Content,
        });
        GameNetwork.Net = net;
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        return game;
    }

    private static async Task AdvanceUntil(GameHost game, Func<bool> isSo, Action? between = null)
    {
        Assert.True(await LongWait.Until(isSo, Step));

        void Step()
        {
            game.Advance(0.1);
            between?.Invoke();
        }
    }

    private sealed class NoAccounts : IAccounts
    {
        public ValueTask<byte[]?> FindSecret(string login) => ValueTask.FromResult<byte[]?>(null);
        public ValueTask<string?> CheckSignIn(SignIn signIn) => ValueTask.FromResult<string?>(null);

        public ValueTask<IReadOnlySet<string>> GetEndedLogins() =>
            ValueTask.FromResult<IReadOnlySet<string>>(ImmutableHashSet<string>.Empty);
    }

    /// <summary>A server that sends the same reply to every sign-in, and an empty one to all other requests.</summary>
    private sealed class FixedAnswerServer : IDisposable
    {
        private readonly HttpListener _listener = new();

        public FixedAnswerServer(string word)
        {
            _listener.Prefixes.Add($"http://{Ports.Address(Port)}/");
            _listener.Start();
            _ = Answer(Encoding.UTF8.GetBytes(word));
        }

        public int Port { get; } = Ports.Free();
        public int Logins { get; private set; }
        public void Dispose() => _listener.Close();

        private async Task Answer(byte[] word)
        {
            while (true)
            {
                var call = await _listener.GetContextAsync();
                var isLogin = call.Request.RawUrl!.EndsWith(Scripts.LogIn.File, StringComparison.Ordinal);
                if (isLogin) Logins++;
                call.Response.Close(isLogin ? word : [], willBlock: false);
            }
        }
    }
}
