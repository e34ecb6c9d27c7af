using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class SwipeTests
{
    [Theory]
    [InlineData(true, 0, -60, false)]
    [InlineData(true, 0, -30, true)]
    [InlineData(true, 0, 60, true)]
    [InlineData(true, 120, -60, true)]
    [InlineData(false, 0, -60, true)] // dragging with the mouse isn't a swipe
    public void Swiping_down_closes_a_side_panel(bool isTouch, float x, float y, bool staysOpen)
    {
        using var game = OpenMenu(isTouch);
        MenuManager.Instance!.PlayAnimation(PanelState.OptionsPanelName);
        Swipe(game, new(x, y));
        Assert.Equal(staysOpen, MenuManager.Instance.IsPanelShowNow(PanelState.OptionsPanelName));
    }

    [Theory]
    [InlineData(-60, nameof(TankSelectorController))] // the swipe goes back to the previous page, and must not close that one as well
    [InlineData(60, nameof(PanelSelectorInfouUI))]
    public void Swiping_down_returns_to_the_previous_page(float y, string openPage)
    {
        using var game = OpenMenu(isTouch: true);
        PanelSelectorInfouUI.Instance!.ShowInGarage(UserSettings.Instance.SelectedTankId);
        Swipe(game, new(0, y));
        Assert.Equal(openPage, Assert.Single(Registry<IHangarOverlay>.All.ToArray(), static page => page.IsOpen).GetType().Name);
    }

    [Theory]
    [InlineData(600, 0, -60, false)]
    [InlineData(850, 0, -60, true)] // the swipe starts below the last row of a short list
    [InlineData(600, 120, 60, false)]
    [InlineData(600, 120, 30, true)]
    [InlineData(600, -120, 60, true)]
    public void Swiping_down_or_to_the_lower_right_closes_the_messages_unless_it_scrolls_the_chat(
        float startX, float x, float y, bool staysOpen)
    {
        using var game = OpenMenu(isTouch: true);
        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        Swipe(game, new(x, y), startX);
        Assert.Equal(staysOpen, ChatPanelController.Instance.IsOpen);
    }

    [Theory]
    [InlineData(60, false)]
    [InlineData(30, true)]
    public void Diagonal_swipe_closes_the_statistics(float y, bool staysOpen)
    {
        using var game = OpenMenu(isTouch: true);
        StatisticsController.Instance!.Open();
        Swipe(game, new(120, y));
        Assert.Equal(staysOpen, StatisticsController.Instance.IsOpen);
    }

    private static GameHost OpenMenu(bool isTouch)
    {
        var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content, UsesTouch = isTouch });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        return game;
    }

    private static void Swipe(GameHost game, Vector2 offset, float x = 600)
    {
        game.Advance(1);
        game.MovePointer(new(x, 450));
        game.PressPointer();
        game.Advance(0.1);
        game.MovePointer(new Vector2(x, 450) + offset);
        game.Advance(0.1);
        game.ReleasePointer();
        game.Advance(0.1);
    }
}
