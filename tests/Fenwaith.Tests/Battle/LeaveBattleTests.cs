using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LeaveBattleTests
{
    /// <summary>Coins of a battle in which he did nothing, and those that his vehicle adds.</summary>
    private const int Least = 850, BonusOfTriton = 3000;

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

    [Theory, ExpectsErrors(Ports.Refused)]
    [InlineData(true)]
    [InlineData(false)] // he thinks about it until the battle begins
    public void Whoever_waits_for_his_clans_war_is_asked_first(bool wantsToLeave)
    {
        using var world = new RoomBattle(isShared: true);
        (TeamPlay.IsBrigadeWar, TeamPlay.BrigadeWarID, TeamPlay.BrigadeRoomName) = (true, 1, "War");
        world.Until(LobbySide.IsInWar, atMost: 10);
        world.Press(Key.Escape);
        world.Advance(1);
        Assert.True(LobbySide.IsInWar() && IsAsked());
        if (wantsToLeave) Scenes.Find<WindowConfirmQuitGame>("WindowConfirmQuitGame")!.OnClickExitButton();
        world.Until(wantsToLeave ? static () => Scenes.Name == AppConstant.SceneMainMenu : LobbySide.IsInBattle, atMost: 70);
        world.Advance(0.5);
        Assert.False(IsAsked());

        static bool IsAsked() => Scenes.Find("WindowConfirmQuitGame") is { IsLive: true };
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

    [Fact]
    public void Whoever_quits_while_his_vehicle_lives_loses_its_tier_bonus_but_not_that_of_the_next_battle()
    {
        using var world = new RoomBattle(vehicle: Tanks.Triton.GetTankID());
        world.Until(RoomBattle.IsFighting, atMost: 60);
        WindowManager.ShowWindowConfirmQuitGame();
        var reason = Scenes.Find<WindowConfirmQuitGame>("WindowConfirmQuitGame")!.Reason.Text;
        Assert.Equal(Words.LeaveCostsBonus.With(NumberFormatter.Grouped(BonusOfTriton)), reason);
        Assert.Equal(Least, EarnBy(RoomBattle.Battle.UserQuitTheGame));
        world.Until(static () => Scenes.Name == AppConstant.SceneGameResults, atMost: 10);
        UserSettings.Instance.SelectedTankId = Tanks.Triton.GetTankID();
        AppManager.LoadLobbyScene();
        world.Until(RoomBattle.IsFighting, atMost: 60);
        RoomBattle.Battle.GetMyTankController()!.DestroyTank();
        Assert.Equal(Least + BonusOfTriton, EarnBy(RoomBattle.Battle.UserQuitTheGame));
    }

    [Theory]
    [InlineData(false, true, Least)]
    [InlineData(true, true, Least + BonusOfTriton)]
    [InlineData(true, false, Least + BonusOfTriton)]
    public void Whoever_closes_the_game_loses_it_too_unless_his_line_was_lost_before(bool isLost, bool closesGame, int coins)
    {
        using var world = new RoomBattle(vehicle: Tanks.Triton.GetTankID());
        world.Until(RoomBattle.IsFighting, atMost: 60);
        if (isLost)
        {
            world.HasNetwork = false;
            world.CutConnection();
            world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 20);
        }
        Assert.Equal(coins, EarnBy(() =>
        {
            if (closesGame) App.Quit();
            else Scenes.Find<WindowGameReconnect>("WindowGameReconnect")!.OnClickQuit();
            world.Advance(1);
        }));
    }

    [Fact]
    public void A_game_killed_in_a_battle_refills_the_boosters_at_its_next_start_once()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("killed-").FullName;
        byte[] onDisk;
        using (var world = new RoomBattle(folder))
        {
            world.FightWithBooster(BoosterId.Armor1, coins: 5000);
            world.Advance(3);
            Files.Finish();
            onDisk = Files.Read("stringpref")!; // the end of the game would write more
        }
        System.IO.File.WriteAllBytes(System.IO.Path.Combine(folder, "stringpref"), onDisk);
        for (var start = 0; start < 2; start++)
        {
            using var game = TestGame.Start(new() { DataFolder = folder });
            Scenes.Root.Add(new ProfileLoader());
            game.Advance(0.1);
            Assert.Equal((BoosterId.Armor1, 4000), (new BoosterManagerUUI(10101).Slot2Booster.Id, UserManager.Instance.Coins));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Whoever_closes_the_window_because_his_first_battle_is_too_slow_has_a_quicker_one_next_time()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("slow-").FullName;
        using (var world = new RoomBattle(folder))
        {
            world.Advance(40, frame: 0.1);
            Assert.True(RoomBattle.IsFighting() && !UserSettings.Instance.IsGameGraphicsLowQuality);
        }
        using (var game = GameHost.Start(new() { DataFolder = folder }))
        {
            Scenes.Root.Add(new ProfileLoader());
            game.Advance(0.1);
            Assert.True(UserSettings.Instance.IsGameGraphicsLowQuality);
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    private static int EarnBy(Action leave)
    {
        var before = UserManager.Instance.Coins;
        leave();
        return UserManager.Instance.Coins - before;
    }
}
