using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LeaveBattleTests
{
    /// <summary>Coins that a player earns in a battle without dealing any damage.</summary>
    private const int MinReward = 850;

    /// <summary>Additional coins for a battle with the Triton, because of its high tier.</summary>
    private const int TritonBonus = 3000;

    [Fact]
    public void Leaving_a_battle_requires_confirmation()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        OpenQuitPrompt();
        world.PressKey(Key.Escape); // closes the prompt, so the player stays in the battle
        world.Advance(1);
        Assert.False(RoomBattle.Battle.IsGameOver || RoomBattle.Battle.IsActiveWindowGameMenu());

        OpenQuitPrompt();
        Scenes.Find<WindowConfirmQuitGame>("WindowConfirmQuitGame")!.OnClickExitButton();
        world.AdvanceUntil(static () => Scenes.Name == AppConstant.SceneGameResults, maxSeconds: 10);

        void OpenQuitPrompt()
        {
            RoomBattle.Battle.PlayerControls.OpenMenu();
            world.Advance(0.5);
            Scenes.Find<PanelOptionsuUI>("Options")!.OnClickQuit();
            world.Advance(0.5);
            Assert.False(RoomBattle.Battle.IsGameOver);
        }
    }

    [Theory, ExpectsErrors(Ports.ConnectionRefusedText)]
    [InlineData(true)]
    [InlineData(false)] // the battle begins before the player answers the prompt
    public void Leaving_a_clan_war_lobby_requires_confirmation(bool wantsToLeave)
    {
        using var world = new RoomBattle(isShared: true);
        TeamPlay.War = new() { ClanTag = "", RoomName = "War", Team = 1 };
        world.AdvanceUntil(LobbyActions.IsInWarRoom, maxSeconds: 10);
        world.PressKey(Key.Escape);
        world.Advance(1);
        Assert.True(LobbyActions.IsInWarRoom() && IsQuitPromptOpen());
        if (wantsToLeave) Scenes.Find<WindowConfirmQuitGame>("WindowConfirmQuitGame")!.OnClickExitButton();
        world.AdvanceUntil(wantsToLeave ? static () => Scenes.Name == AppConstant.SceneMainMenu : LobbyActions.IsInBattle, maxSeconds: 70);
        world.Advance(0.5);
        Assert.False(IsQuitPromptOpen());

        static bool IsQuitPromptOpen() => Scenes.Find("WindowConfirmQuitGame") is { IsLive: true };
    }

    [Fact]
    public void Leaving_before_the_start_does_not_count_as_a_battle()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(static () => GameManager.IsReady && RoomBattle.Battle.Vehicles.Own != null, maxSeconds: 30);
        var coins = UserManager.Instance.Wallet.Coins;
        RoomBattle.Battle.End.Leave();
        world.AdvanceUntil(static () => Scenes.Name == AppConstant.SceneMainMenu, maxSeconds: 10);
        Assert.Equal((coins, 0), (UserManager.Instance.Wallet.Coins, UserSettings.Instance.LifetimeTotals.CountBattles()));
    }

    [Fact]
    public void Quitting_before_the_vehicle_is_destroyed_forfeits_its_tier_bonus()
    {
        using var world = new RoomBattle(vehicleId: Tanks.Triton.GetTankID());
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 60);
        WindowManager.ShowWindowConfirmQuitGame();
        var reason = Scenes.Find<WindowConfirmQuitGame>("WindowConfirmQuitGame")!.Reason.Text;
        Assert.Equal(UiText.LostBonusWarning.Format(NumberFormatter.FormatGrouped(TritonBonus)), reason);
        Assert.Equal(MinReward, GetRewardFor(RoomBattle.Battle.End.Leave));
        world.AdvanceUntil(static () => Scenes.Name == AppConstant.SceneGameResults, maxSeconds: 10);
        UserSettings.Instance.SelectedTankId = Tanks.Triton.GetTankID();
        GameScenes.LoadLobby();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 60);
        RoomBattle.Battle.Vehicles.Own!.Explode();
        Assert.Equal(MinReward + TritonBonus, GetRewardFor(RoomBattle.Battle.End.Leave));
    }

    [Theory]
    [InlineData(false, true, MinReward)]
    [InlineData(true, true, MinReward + TritonBonus)]
    [InlineData(true, false, MinReward + TritonBonus)]
    public void Closing_the_game_forfeits_the_tier_bonus_unless_the_connection_was_lost(bool isConnectionLost, bool closesGame, int coins)
    {
        using var world = new RoomBattle(vehicleId: Tanks.Triton.GetTankID());
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 60);
        if (isConnectionLost)
        {
            world.HasNetwork = false;
            world.CutConnection();
            world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 20);
        }
        Assert.Equal(coins, GetRewardFor(() =>
        {
            if (closesGame) App.Quit();
            else Scenes.Find<WindowGameReconnect>("WindowGameReconnect")!.OnClickQuit();
            world.Advance(1);
        }));
    }

    [Fact]
    public void Booster_is_refilled_only_once_after_the_game_was_killed_during_a_battle()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("killed-").FullName;
        byte[] savedProfile;
        using (var world = new RoomBattle(folder))
        {
            world.FightWithBooster(BoosterId.Armor1, coins: 5000);
            world.Advance(3);
            Files.Finish();
            savedProfile = Files.Read("stringpref")!; // read while the game is still running, because closing it saves more changes
        }
        System.IO.File.WriteAllBytes(System.IO.Path.Combine(folder, "stringpref"), savedProfile);
        for (var launch = 0; launch < 2; launch++)
        {
            using var game = TestGame.StartGame(new() { DataFolder = folder });
            Scenes.Root.Add(new ProfileLoader());
            game.Advance(0.1);
            Assert.Equal((BoosterId.Armor1, 4000), (new VehicleBoosters(10101, UserSettings.Instance)[SlotId.slot02].Id, UserManager.Instance.Wallet.Coins));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Graphics_quality_is_low_after_a_slow_first_battle_even_if_the_window_was_closed()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("slow-").FullName;
        using (var world = new RoomBattle(folder))
        {
            world.Advance(40, frameSeconds: 0.1);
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

    private static int GetRewardFor(Action leaveBattle)
    {
        var coinsBefore = UserManager.Instance.Wallet.Coins;
        leaveBattle();
        return UserManager.Instance.Wallet.Coins - coinsBefore;
    }
}
