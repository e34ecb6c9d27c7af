using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class EraSelectorTests
{
    [Fact]
    public void Game_with_two_eras_shows_the_era_page_at_the_start_and_before_quitting()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        (AppConstant.UserEraSelector, UserSettings.Instance.IsSelectVoiceLanguage) = (true, true);
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        var eraPage = EraSelectorController.Instance!;
        Assert.True(eraPage.ISShow);
        game.Tap(UiText.ModernEra.Name);
        game.Advance(1);
        Assert.Equal((false, EnumEra.modernEra), (eraPage.ISShow, AppManager.era));

        PressEscape();
        Assert.Equal((true, false), (eraPage.ISShow, GameWindow.IsAnyOpen));
        PressEscape();
        Assert.Equal(SystemMessages.Quit.Title, SignedInGame.Window!.TitleLabel.Text);

        void PressEscape()
        {
            game.Press(Key.Escape);
            game.Advance(0.1);
            game.Release(Key.Escape);
            game.Advance(1);
        }
    }
}
