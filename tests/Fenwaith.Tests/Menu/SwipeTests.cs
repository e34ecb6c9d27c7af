using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class SwipeTests
{
    [Theory]
    [InlineData(true, 0, -60, false)]
    [InlineData(true, 0, -30, true)]
    [InlineData(true, 0, 60, true)]
    [InlineData(true, 120, -60, true)]
    [InlineData(false, 0, -60, true)] // a mouse that was dragged off a button
    public void A_finger_that_strokes_downwards_closes_a_side_panel(bool isTouch, float x, float y, bool staysOpen)
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly], IsTouch = isTouch });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        MenuManager.Instance!.PlayAnimation(PanelState.OptionsPanelName);
        game.Advance(1);

        game.MovePointer(new(600, 450));
        game.PressPointer();
        game.Advance(0.1);
        game.MovePointer(new(600 + x, 450 + y));
        game.Advance(0.1);
        game.ReleasePointer();
        game.Advance(0.1);
        Assert.Equal(staysOpen, MenuManager.Instance.IsPanelShowNow(PanelState.OptionsPanelName));
    }
}
