using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
public sealed class OtherAccountTests
{
    private static string Nick => Preferences.Text(ProfileKeys.AccountName);

    [Fact]
    public async Task Who_has_forgotten_his_password_gets_a_letter_and_signs_in_with_it()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        await player.Ask(Scripts.SendUserInfo, ("mail", "hunter@example.org"));
        using var game = await Enter(server, player.Nick);
        game.Tap(Words.ForgotPassword.Name);
        Answer("somebody@example.org");
        await Until(game, () => Reads(SystemMessages.PasswordNotSent));
        Answer("");
        game.Tap(Words.ForgotPassword.Name);
        Answer("Hunter@example.org");
        await Until(game, () => Reads(SystemMessages.PasswordSent));
        Answer("");
        Assert.True(Reads(SystemMessages.EnterPassword));
        Answer(player.Password);
        await Until(game, () => Nick == player.Nick && UserAccount.Instance.IsLogin);

        void Answer(string text)
        {
            game.Advance(0.3); // the window comes softly
            if (text != "") game.Type(text);
            game.Press(Key.Enter);
            game.Advance(0.3);
            game.Release(Key.Enter);
        }
    }

    [Fact]
    public async Task A_closed_account_leaves_the_player_his_own()
    {
        await using var server = new TestServer();
        var banned = await server.Join("Cheater");
        await server.Open(static transaction => transaction.Do("UPDATE account SET banned = 1 WHERE nick = 'Cheater'"));
        using var game = await Enter(server, banned.Nick);
        var own = Nick;
        AccountPanelController.Instance!.SignIn(banned.Password);
        await Until(game, static () => !BackEndManager.Instance!.IsChangeUser);
        Assert.Equal((own, true), (Nick, UserAccount.Instance.IsLogin));
    }

    /// <summary>Where a guest can sign in as somebody else.</summary>
    private static async Task<GameHost> Enter(TestServer server, string nick)
    {
        var game = GameHost.Start(new GameOptions
        {
            Options = { ["server"] = string.Create(CultureInfo.InvariantCulture, $"127.0.0.1:{server.Port}") }, Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly],
        });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        await Until(game, static () => UserAccount.Instance.IsLogin && BackEndManager.Instance is { IsBestBackupUploaded: true });
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        game.Advance(1);
        AccountPanelController.Instance!.Switch(AccountPanelController.View.OtherAccount);
        AccountPanelController.Instance.OtherNick.Entry.Text = nick;
        game.Advance(0.1);
        return game;
    }

    private static bool Reads(SystemMessage message) => Scenes.Find("WindowSystemMessage")?.Get<WindowsSystemMessagesuUI>() is { ShowNow: true } window && window.TextLabel.Text == message.Text;

    private static async Task Until(GameHost game, Func<bool> isSo)
    {
        for (var i = 0; i < 200 && !isSo(); i++)
        {
            game.Advance(0.1);
            await Task.Delay(20, TestContext.Current.CancellationToken);
        }
        Assert.True(isSo());
    }
}
