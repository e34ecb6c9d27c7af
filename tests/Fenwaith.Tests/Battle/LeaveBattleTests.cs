using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LeaveBattleTests
{
    [Fact]
    public void Whoever_wants_to_leave_a_battle_is_asked_first()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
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

    [Fact]
    public void Whoever_leaves_before_the_start_has_neither_fought_nor_earned()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.GetMyTankController() != null, atMost: 30);
        var coins = UserManager.Instance.Coins;
        RoomBattle.Battle.UserQuitTheGame();
        world.Until(static () => Scenes.Name == AppConstant.SceneMainMenu, atMost: 10);
        Assert.Equal((coins, 0), (UserManager.Instance.Coins, TankManager.Instance.GetAllBattles()));
    }
}
