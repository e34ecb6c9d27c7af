using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
public sealed class RefusedGameTests
{
    /// <summary>Whoever stands between game and rooms can refuse everybody, but he is not the server that it asks then.</summary>
    [Fact]
    public async Task A_game_that_is_refused_at_the_rooms_door_stays_signed_in_unless_the_server_itself_says_why()
    {
        await using var server = new TestServer();
        var net = new MemoryNet(seed: 1);
        using var liar = new RoomServer(net.Listen(server.Port), new() { Accounts = new NoAccounts() });
        using var game = GameHost.Start(new GameOptions
        {
            Options = { ["server"] = string.Create(CultureInfo.InvariantCulture, $"127.0.0.1:{server.Port}") }, Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly],
        });
        var refusals = 0;
        GameNetwork.Net = net;
        GameNetwork.Client.ConnectFailed += cause => refusals += cause == LossCause.SignInRefused ? 1 : 0;
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        await Until(static () => BackEndManager.IsReady && BackEndManager.Instance!.IsBestBackupUploaded);
        var secret = ServerLogin.Secret!.Text;
        refusals = 0;
        await Until(() => refusals > 2);
        Assert.Equal((LoginState.Login, secret), (UserAccount.Instance.loginState, ServerLogin.Secret!.Text));

        await new ServerPlayer(server.Port, ServerLogin.Nick, secret).SignIn();
        await Until(static () => UserAccount.Instance.loginState == LoginState.Elsewhere);

        async Task Until(Func<bool> isSo)
        {
            for (var i = 0; i < 600 && !isSo(); i++)
            {
                game.Advance(0.1);
                net.Now += 0.1;
                liar.Step(net.Now);
                await Task.Delay(10, TestContext.Current.CancellationToken);
            }
            Assert.True(isSo());
        }
    }

    private sealed class NoAccounts : IAccounts
    {
        public ValueTask<byte[]?> SecretOf(string login) => ValueTask.FromResult<byte[]?>(null);
        public ValueTask<string?> Check(SignIn signIn) => ValueTask.FromResult<string?>(null);
        public ValueTask<IReadOnlySet<string>> Ended() => ValueTask.FromResult<IReadOnlySet<string>>(ImmutableHashSet<string>.Empty);
    }
}
