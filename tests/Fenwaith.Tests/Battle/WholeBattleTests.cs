using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class WholeBattleTests
{
    /// <summary>Bots of both teams fight a whole battle. The vehicles of one team start with hardly any hit points.</summary>
    [Theory]
    [InlineData(true, GameResultEnum.Victory)]
    [InlineData(false, GameResultEnum.Defeat)]
    public void Stronger_team_wins_and_the_rewards_are_saved(bool areEnemiesWeak, GameResultEnum result)
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("battle-").FullName;
        const int previousBattleCount = 12; // after the next battle the player is no longer a beginner
        int coins, experience, golds, vehicleId, kills;
        using (var world = new RoomBattle(folder))
        {
            world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
            Assert.Equal((6, 6), (RoomBattle.Battle.gameScore.myteamAlive, RoomBattle.Battle.gameScore.enemiesAlive));
            (coins, experience, golds) = GetBalance();
            vehicleId = RoomBattle.Battle.Vehicles.Own!.TankId;
            new TankStats(vehicleId) { Battles = previousBattleCount }.SaveTankStats();
            foreach (var tank in RoomBattle.Battle.Vehicles.All)
            {
                tank.Stats.FireChance = 0; // vehicles that burn to death count as nobody's kill
                if (tank.IsEnemy == areEnemiesWeak) RoomBattle.Battle.Damage.HitByHazard(tank, tank.CurrentHP - 25, DamageKind.Mine);
            }
            world.FightUntil(static () => RoomBattle.Battle.IsGameOver, maxSeconds: 600);
            var ownStats = GameStats.Instance.GetMyPlayerStats();
            Assert.Equal(result, GameStats.Instance.GameResult);
            // There may be fewer than 6 kills, because a vehicle that is destroyed by accident counts as nobody's kill.
            if (areEnemiesWeak) Assert.InRange(GameStats.Instance.TotalMyTeamKills, 4, 6);
            Assert.True(ownStats.Reward.Experience >= 20 && ownStats.Reward.TotalCoins > 0 && ownStats.Shots > 0);
            coins += ownStats.Reward.TotalCoins;
            experience += ownStats.Reward.Experience;
            golds += ownStats.Reward.Gold;
            kills = ownStats.Kills;
            Assert.Equal((coins, experience, golds), GetBalance());

            world.AdvanceUntil(static () => Scenes.Name == AppConstant.SceneGameResults, maxSeconds: 10);
            world.Advance(1.1); // newly shown buttons ignore clicks for a moment
            world.PressKey(Key.Enter);
            world.AdvanceUntil(static () => AppConstant.SceneGames.Contains(Scenes.Name) && GameManager.IsReady, maxSeconds: 20);
            Assert.Empty(world.Refusals);
            (coins, experience, golds) = GetBalance(); // read again, because the player has been paid for an achievement in the meantime
        }
        using (var game = GameHost.Start(new() { DataFolder = folder }))
        {
            Scenes.Root.Add(new ProfileLoader());
            game.Advance(0.1);
            Assert.Equal((coins, experience, golds), GetBalance());
            var userStats = UserStats.Instance;
            var vehicleStats = new TankStats(vehicleId);
            Assert.Equal((1, areEnemiesWeak ? 1 : 0, kills), (userStats.Battles, userStats.Wins, userStats.Kills));
            Assert.Equal((experience, 1), (UserSettings.Instance.Vasks, userStats.Get(BattleTotal.BattlesAgainstBots)));
            Assert.Equal((previousBattleCount + 1, userStats.Wins, kills), (vehicleStats.Battles, vehicleStats.Wins, vehicleStats.Kills));
        }
        System.IO.Directory.Delete(folder, recursive: true);

        static (int Coins, int XP, int Golds) GetBalance() =>
            (UserSettings.Instance.Coins, UserSettings.Instance.XP, UserSettings.Instance.Golds);
    }

    [Fact]
    public void Battles_with_the_same_seed_are_identical()
    {
        Assert.Equal(FightBattle(), FightBattle());

        static string[] FightBattle()
        {
            using var world = new RoomBattle(vehicleId: Tanks.Stinger.GetTankID());
            world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
            world.Advance(20);
            var remainingColliders = new List<Collider>();
            foreach (var vehicle in RoomBattle.Battle.Vehicles.All)
            {
                vehicle.Explode();
                vehicle.Node.GetBelow(remainingColliders);
            }
            return [.. remainingColliders
                .Where(static collider => collider.IsLive)
                .Select(static collider => $"{collider.Node} {collider.Node.Position}")];
        }
    }

    [Fact]
    public void Vehicle_can_fight_without_a_cannon()
    {
        using var world = new RoomBattle();
        world.Advance(RoomBattle.StepSeconds); // gives the game time to provide the new player's first vehicle
        CannonMount.OfSelectedVehicle.Remove();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        Assert.Null(RoomBattle.Battle.Vehicles.Own!.Weapons.Cannon);
        Assert.Empty(world.Errors);
    }

    [Fact]
    public void Bringing_the_enemy_flag_home_wins_the_battle_and_is_paid()
    {
        using var world = StartBattle(mapIndex: 1);
        var flags = CtfManager.Instance!.Flags;
        var enemyFlag = flags.Single(static flag => flag.IsEnemy);
        var ownFlagPosition = flags.Single(static flag => !flag.IsEnemy).Node.Position;
        world.DriveUntil(enemyFlag.Node.Position, () => enemyFlag.Carrier is { isMine: true }, maxSeconds: 180);
        world.DriveUntil(ownFlagPosition, static () => RoomBattle.Battle.IsGameOver, maxSeconds: 180);
        var ownStats = GameStats.Instance.GetMyPlayerStats();
        Assert.Equal(
            (GameResultEnum.Victory, true, 5000),
            (GameStats.Instance.GameResult, ownStats.HasCapturedEnemyFlag, ownStats.Reward.ObjectiveBonus));
        Assert.Contains("EnemyFlagCaptured", GetAnnouncement(), StringComparison.Ordinal);
        world.Advance(2.2);
        Assert.Contains("VictoryVoiceWithFlag", GetAnnouncement(), StringComparison.Ordinal);
    }

    [Fact]
    public void Captured_flag_is_announced_before_the_defeat()
    {
        using var world = StartBattle(mapIndex: 1);
        var flags = CtfManager.Instance!.Flags;
        var ownFlag = flags.Single(static flag => !flag.IsEnemy);
        var enemyFlag = flags.Single(static flag => flag.IsEnemy);
        var thief = RoomBattle.Battle.Vehicles.FindLivingEnemies()[0];
        thief.Node.Position = ownFlag.Node.Position + Vector3.UnitY;
        world.AdvanceUntil(() => ownFlag.Carrier == thief, maxSeconds: 6);
        thief.Node.Position = enemyFlag.Node.Position + Vector3.UnitY;
        world.AdvanceUntil(static () => RoomBattle.Battle.IsGameOver, maxSeconds: 6);
        Assert.Equal(GameResultEnum.Defeat, GameStats.Instance.GameResult);
        Assert.Contains("FriendFlagCaptured", GetAnnouncement(), StringComparison.Ordinal);
        world.Advance(2.2);
        Assert.Contains("DefeatVoiceWithFlag", GetAnnouncement(), StringComparison.Ordinal);
    }

    [Fact]
    public void Capturing_the_enemy_base_wins_the_battle_and_is_paid()
    {
        using var world = StartBattle(mapIndex: 3);
        var enemyBase = CtfManager.Instance!.Bases.Single(static teamBase => teamBase.IsEnemy);
        world.DriveUntil(enemyBase.Node.Position + 8 * enemyBase.Node.Forward, () => RoomBattle.Battle.IsGameOver, maxSeconds: 300);
        var ownStats = GameStats.Instance.GetMyPlayerStats();
        Assert.Equal(GameResultEnum.Victory, GameStats.Instance.GameResult);
        Assert.DoesNotContain("Flag", GetAnnouncement(), StringComparison.Ordinal);
        Assert.InRange(ownStats.CapturedPoints, 1, 100);
        Assert.Equal((int)(45 * ownStats.CapturedPoints), ownStats.Reward.ObjectiveBonus);
    }

    private static string GetAnnouncement() => Assert.Single(AudioController.Instance!.AudioLists[0].VoiceSpeaker.ExtraVoices).Sound.Name;

    /// <summary>Starts a battle in which the enemies don't interfere, so that only the player can decide the result.</summary>
    private static RoomBattle StartBattle(int mapIndex)
    {
        var world = new RoomBattle(map: AppConstant.SceneGames[mapIndex]);
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 40);
        foreach (var vehicle in RoomBattle.Battle.Vehicles.All)
        {
            vehicle.MaxHP = vehicle.CurrentHP = 1000000;
            vehicle.Stats.FireChance = 0;
            if (vehicle.IsAI) vehicle.aiController!.StopBot();
        }
        return world;
    }

    [Fact]
    public void Next_battle_starts_with_new_statistics()
    {
        using var world = new RoomBattle();
        for (var battle = 0; battle < 2; battle++)
        {
            if (battle > 0) Scenes.Find("GameResults")!.Get<ResultsPage>()!.OnClickPlayButton();
            world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 40);
            world.Advance(1);
            var players = RoomBattle.Battle.Vehicles.All.Select(static vehicle => vehicle.NickName).Order();
            Assert.Equal(players, GameStats.Instance.PlayerStatsDict.Values.Select(static player => player.PlayerName).Order());
            RoomBattle.Battle.End.Leave();
            world.AdvanceUntil(static () => Scenes.Name == AppConstant.SceneGameResults, maxSeconds: 10);
        }
    }

    [Fact]
    public void Battle_without_a_winner_ends_in_a_draw_when_time_is_up()
    {
        using var world = StartBattle(mapIndex: 0);
        world.Advance(GameConfig.GameDurationInSeconds - RoomBattle.Battle.GetGameTimeElapsed() - 0.1, frameSeconds: 0.1);
        Assert.False(RoomBattle.Battle.IsGameOver);
        world.Advance(0.5);
        Assert.Equal((true, GameResultEnum.Draw), (RoomBattle.Battle.IsGameOver, GameStats.Instance.GameResult));
        world.AdvanceUntil(static () => Scenes.Name == AppConstant.SceneGameResults, maxSeconds: 6);
    }
}
