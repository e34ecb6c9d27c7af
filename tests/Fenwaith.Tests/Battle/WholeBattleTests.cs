using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class WholeBattleTests
{
    /// <summary>Bots of both teams fight a whole battle, in which the vehicles of one team are almost destroyed at the start.</summary>
    [Theory]
    [InlineData(true, GameResultEnum.Victory)]
    [InlineData(false, GameResultEnum.Defeat)]
    public void Stronger_team_wins_and_the_rewards_are_saved(bool areEnemiesWeak, GameResultEnum result)
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("battle-").FullName;
        const int before = 12; // after the next battle the player is no longer a beginner
        int coins, experience, golds, vehicle, kills;
        using (var world = new RoomBattle(folder))
        {
            world.Until(RoomBattle.IsFighting, atMost: 30);
            Assert.Equal((6, 6), (RoomBattle.Battle.gameScore.myteamAlive, RoomBattle.Battle.gameScore.enemiesAlive));
            (coins, experience, golds) = Purse();
            vehicle = RoomBattle.Battle.GetMyTankController()!.TankId;
            new TankStats(vehicle) { Battles = before }.SaveTankStats();
            foreach (var tank in RoomBattle.Battle.GetAllTankControllers())
            {
                tank.Flammability = 0; // vehicles that burn to death count as nobody's kill
                if (tank.IsEnemy == areEnemiesWeak) RoomBattle.Battle.HitTankByMine(tank, tank.CurrentHP - 25);
            }
            world.FightUntil(static () => RoomBattle.Battle.IsGameOver, atMost: 600);
            var own = GameStats.Instance.GetMyPlayerStats();
            Assert.Equal(result, GameStats.Instance.GameResult);
            // Fewer than 6 kills are possible, because a vehicle can also be lost by accident.
            if (areEnemiesWeak) Assert.InRange(GameStats.Instance.TotalMyTeamKills, 4, 6);
            Assert.True(own.XP >= 20 && own.TotalCoins > 0 && own.Shots > 0);
            coins += own.TotalCoins;
            experience += own.XP;
            golds += own.Gold;
            kills = own.Kills;
            Assert.Equal((coins, experience, golds), Purse());

            world.Until(static () => Scenes.Name == AppConstant.SceneGameResults, atMost: 10);
            world.Advance(1.1); // newly shown buttons ignore clicks for a moment
            world.Press(Key.Enter);
            world.Until(static () => AppConstant.SceneGames.Contains(Scenes.Name) && GameManager.IsReady, atMost: 20);
            Assert.Empty(world.Refusals);
            (coins, experience, golds) = Purse(); // an achievement was paid before the results page opened
        }
        using (var game = GameHost.Start(new() { DataFolder = folder }))
        {
            Scenes.Root.Add(new ProfileLoader());
            game.Advance(0.1);
            Assert.Equal((coins, experience, golds), Purse());
            var account = UserStats.Instance;
            var record = new TankStats(vehicle);
            Assert.Equal((1, areEnemiesWeak ? 1 : 0, kills), (account.Battles, account.Wins, account.Kills));
            Assert.Equal((experience, 1), (UserSettings.Instance.Vasks, account.BattlesAgainstBots));
            Assert.Equal((before + 1, account.Wins, kills), (record.Battles, record.Wins, record.Kills));
        }
        System.IO.Directory.Delete(folder, recursive: true);

        static (int Coins, int XP, int Golds) Purse() =>
            (UserSettings.Instance.Coins, UserSettings.Instance.XP, UserSettings.Instance.Golds);
    }

    [Fact]
    public void Battles_with_the_same_seed_are_identical()
    {
        Assert.Equal(Fight(), Fight());

        static string[] Fight()
        {
            using var world = new RoomBattle(vehicle: Tanks.Stinger.GetTankID());
            world.Until(RoomBattle.IsFighting, atMost: 30);
            world.Advance(20);
            var left = new List<Collider>();
            foreach (var tank in RoomBattle.Battle.GetAllTankControllers())
            {
                tank.DestroyTank();
                tank.Node.GetBelow(left);
            }
            return [.. left
                .Where(static part => part.IsLive)
                .Select(static part => $"{part.Node} {part.Node.Position}")];
        }
    }

    [Fact]
    public void Vehicle_can_fight_without_a_cannon()
    {
        using var world = new RoomBattle();
        world.Advance(RoomBattle.Step); // the game gives a new player their first vehicle
        GarageShop.Unequip();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        Assert.Null(RoomBattle.Battle.GetMyTankController()!.GetPrimaryWeapon());
        Assert.Empty(world.Errors);
    }

    [Fact]
    public void Bringing_the_enemy_flag_home_wins_the_battle_and_is_paid()
    {
        using var world = StartBattle(map: 1);
        var flags = CtfManager.Instance!.Flags;
        var theirs = flags.Single(static flag => flag.IsEnemy);
        var home = flags.Single(static flag => !flag.IsEnemy).Node.Position;
        world.DriveUntil(theirs.Node.Position, () => theirs.Carrier is { isMine: true }, atMost: 180);
        world.DriveUntil(home, static () => RoomBattle.Battle.IsGameOver, atMost: 180);
        var own = GameStats.Instance.GetMyPlayerStats();
        Assert.Equal(
            (GameResultEnum.Victory, true, 5000),
            (GameStats.Instance.GameResult, own.HasCapturedEnemyFlag, own.CtfBonus));
        Assert.Contains("EnemyFlagCaptured", Announcement(), StringComparison.Ordinal);
        world.Advance(2.2);
        Assert.Contains("VictoryVoiceWithFlag", Announcement(), StringComparison.Ordinal);
    }

    [Fact]
    public void Captured_flag_is_announced_before_the_defeat()
    {
        using var world = StartBattle(map: 1);
        var flags = CtfManager.Instance!.Flags;
        var ours = flags.Single(static flag => !flag.IsEnemy);
        var theirs = flags.Single(static flag => flag.IsEnemy);
        var thief = RoomBattle.Battle.GetEnemyLiveTank()[0];
        thief.Node.Position = ours.Node.Position + Vector3.UnitY;
        world.Until(() => ours.Carrier == thief, atMost: 6);
        thief.Node.Position = theirs.Node.Position + Vector3.UnitY;
        world.Until(static () => RoomBattle.Battle.IsGameOver, atMost: 6);
        Assert.Equal(GameResultEnum.Defeat, GameStats.Instance.GameResult);
        Assert.Contains("FriendFlagCaptured", Announcement(), StringComparison.Ordinal);
        world.Advance(2.2);
        Assert.Contains("DefeatVoiceWithFlag", Announcement(), StringComparison.Ordinal);
    }

    [Fact]
    public void Capturing_the_enemy_base_wins_the_battle_and_is_paid()
    {
        using var world = StartBattle(map: 3);
        var theirs = CtfManager.Instance!.Bases.Single(static place => place.IsEnemy);
        world.DriveUntil(theirs.Node.Position + 8 * theirs.Node.Forward, () => RoomBattle.Battle.IsGameOver, atMost: 300);
        var own = GameStats.Instance.GetMyPlayerStats();
        Assert.Equal(GameResultEnum.Victory, GameStats.Instance.GameResult);
        Assert.DoesNotContain("Flag", Announcement(), StringComparison.Ordinal);
        Assert.InRange(own.CapturedPoints, 1, 100);
        Assert.Equal((int)(45 * own.CapturedPoints), own.CtfBonus);
    }

    private static string Announcement() => Assert.Single(AudioController.Instance!.AudioLists[0].MainSource.Extra).Sound.Name;

    /// <summary>Starts a battle in which the enemies don't interfere, so that only the player can decide the result.</summary>
    private static RoomBattle StartBattle(int map)
    {
        var world = new RoomBattle(map: AppConstant.SceneGames[map]);
        world.Until(RoomBattle.IsFighting, atMost: 40);
        foreach (var tank in RoomBattle.Battle.GetAllTankControllers())
        {
            tank.MaxHP = tank.CurrentHP = 1000000;
            tank.Flammability = 0;
            if (tank.IsAI) tank.aiController!.StopPlayer();
        }
        return world;
    }

    [Fact]
    public void Next_battle_starts_with_new_statistics()
    {
        using var world = new RoomBattle();
        for (var battle = 0; battle < 2; battle++)
        {
            if (battle > 0) Scenes.Find("GameResults")!.Get<GameResultsManageruUI>()!.OnClickPlayButton();
            world.Until(RoomBattle.IsFighting, atMost: 40);
            world.Advance(1);
            var players = RoomBattle.Battle.GetAllTankControllers().Select(static tank => tank.NickName).Order();
            Assert.Equal(players, GameStats.Instance.PlayerStatsDict.Values.Select(static player => player.PlayerName).Order());
            RoomBattle.Battle.UserQuitTheGame();
            world.Until(static () => Scenes.Name == AppConstant.SceneGameResults, atMost: 10);
        }
    }

    [Fact]
    public void Battle_without_a_winner_ends_in_a_draw_when_time_is_up()
    {
        using var world = StartBattle(map: 0);
        world.Advance(GameConfig.GameDurationInSeconds - RoomBattle.Battle.GetGameTimeElapsed() - 0.1, frame: 0.1);
        Assert.False(RoomBattle.Battle.IsGameOver);
        world.Advance(0.5);
        Assert.Equal((true, GameResultEnum.Draw), (RoomBattle.Battle.IsGameOver, GameStats.Instance.GameResult));
        world.Until(static () => Scenes.Name == AppConstant.SceneGameResults, atMost: 6);
    }
}
