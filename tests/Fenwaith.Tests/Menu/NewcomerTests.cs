using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class NewcomerTests
{
    [Fact]
    public async Task A_new_player_chooses_a_voice_fights_and_comes_back_to_the_hangar()
    {
        await using var server = new TestServer();
        using var game = GameHost.Start(new GameOptions
        {
            Content = [typeof(Land).Assembly, typeof(StillToCome).Assembly],
            Options = { ["server"] = string.Create(CultureInfo.InvariantCulture, $"127.0.0.1:{server.Port}") },
        });
        Scenes.Load(AppConstant.SceneMainMenu);
        await Until(static () => Scenes.Find("WindowVoiceOverLngSel")?.IsLive == true);
        Assert.False(BottomPanelController.Instance!.ShowNow);
        Scenes.Find("WindowVoiceOverLngSel")!.Get<PanelSelectVoiceLanguageuUI>()!.OnClickSelect(1);
        await Until(static () => BottomPanelController.Instance!.ShowNow);

        game.Advance(1);
        Press(Key.Enter); // the loud button
        await Until(static () => AppConstant.SceneGames.Contains(Scenes.Name));
        await Until(static () => GameManager.Instance?.GetMyTankController() != null);
        GameManager.Instance!.UserQuitTheGame();
        await Until(static () => Scenes.Name == AppConstant.SceneGameResults);
        Press(Key.Escape);
        await Until(static () => Scenes.Name == AppConstant.SceneMainMenu);
        Assert.Equal(("RUS", true), (UserSettings.Instance.Language, UserAccount.Instance.IsLogin));

        void Press(Key key)
        {
            game.Press(key);
            game.Advance(0.1);
            game.Release(key);
            game.Advance(0.1);
        }

        async Task Until(Func<bool> isSo)
        {
            for (var i = 0; i < 400 && !isSo(); i++)
            {
                game.Advance(0.1);
                await Task.Delay(10, TestContext.Current.CancellationToken);
            }
            Assert.True(isSo());
        }
    }
}
