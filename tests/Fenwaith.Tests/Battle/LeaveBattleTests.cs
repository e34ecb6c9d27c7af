using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LeaveBattleTests
{
    [Fact]
    public void Whoever_wants_to_leave_a_battle_is_asked_first()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
        Ask();
        world.Press(Key.Escape); // he stays
        world.Advance(1);
        Assert.False(RoomBattle.Battle.IsGameOver || RoomBattle.Battle.IsActiveWindowGameMenu());

        Ask();
        Scenes.Find<WindowConfirmQuitGame>("WindowConfirmQuitGame")!.OnClickExitButton();
        world.Until(static () => Scenes.Name == AppConstant.SceneGameResults, atMost: 10);

        void Ask()
        {
            RoomBattle.Battle.ActivateWindowGameMenu();
            world.Advance(0.5);
            Scenes.Find<PanelOptionsuUI>("Options")!.OnClickQuit();
            world.Advance(0.5);
            Assert.False(RoomBattle.Battle.IsGameOver);
        }
    }
}
