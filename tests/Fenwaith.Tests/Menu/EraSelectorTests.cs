using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class EraSelectorTests
{
    [Fact]
    public void Game_with_two_eras_shows_the_era_page_at_the_start_and_before_quitting()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        (AppConstant.UserEraSelector, UserSettings.Instance.IsSelectVoiceLanguage) = (true, true);
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        var page = EraSelectorController.Instance!;
        Assert.True(page.ISShow);
        game.Tap(Words.ModernEra.Name);
        game.Advance(1);
        Assert.Equal((false, EnumEra.modernEra), (page.ISShow, AppManager.era));

        Escape();
        Assert.Equal((true, false), (page.ISShow, WindowManager.IsActiveWindowGameMenuOrOptions));
        Escape();
        Assert.Equal(SystemMessages.Quit.Title, AccountGame.Window!.TitleLabel.Text);

        void Escape()
        {
            game.Press(Key.Escape);
            game.Advance(0.1);
            game.Release(Key.Escape);
            game.Advance(1);
        }
    }
}
