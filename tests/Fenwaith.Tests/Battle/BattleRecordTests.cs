using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BattleRecordTests
{
    [Fact]
    public void Vehicle_state_is_sent_with_two_decimals_and_without_unchanged_fields()
    {
        var buffer = new byte[TankMessage.MaxMessageBytes];
        var firstState = new TankMessage
        {
            Position = new(1.25f, -3, 400),
            Rotation = Rotations.FromAngles(new(10, 270, 0)),
            TurretLocalRotation = Rotations.FromAngles(new(0, 45, 0)),
            GunLocalRotation = Rotations.FromAngles(new(-12, 0, 0)),
            Throttle = 400,
            Steering = -0.005f,
            SquaredSpeed = 90000,
            LeftTrackRpm = 120.5f,
            RightTrackRpm = -90.25f,
            IsDestroyed = true,
        };
        var receivedState = new TankMessage();
        var fullMessage = firstState.Serialize(new(), buffer).ToArray();
        Assert.True(receivedState.Deserialize(fullMessage));
        Assert.Equal((firstState.Position, 327.67f, true), (receivedState.Position, receivedState.Throttle, receivedState.IsDestroyed));
        Assert.Equal(
            (0, ushort.MaxValue, 120.5f, -90.25f),
            (receivedState.Steering, receivedState.SquaredSpeed, receivedState.LeftTrackRpm, receivedState.RightTrackRpm));
        AssertSameRotation(firstState.Rotation, receivedState.Rotation);
        AssertSameRotation(firstState.TurretLocalRotation, receivedState.TurretLocalRotation);
        AssertSameRotation(firstState.GunLocalRotation, receivedState.GunLocalRotation);

        var nextState = new TankMessage
        {
            Rotation = firstState.Rotation,
            TurretLocalRotation = firstState.TurretLocalRotation,
            GunLocalRotation = firstState.GunLocalRotation,
            Throttle = 400,
            Steering = firstState.Steering,
            SquaredSpeed = 90000,
        };
        var shortMessage = nextState.Serialize(firstState, buffer).ToArray();
        Assert.Equal((26, 0x8F, 0), (shortMessage.Length, shortMessage[0], shortMessage[1]));
        Assert.True(receivedState.Deserialize(shortMessage) && !receivedState.IsGunLocalRotation && !receivedState.IsDestroyed);
        Assert.Equal(42, nextState.Serialize(firstState, buffer, includesAllFields: true).Length);
        for (var cutLength = 0; cutLength < fullMessage.Length; cutLength++)
            Assert.False(new TankMessage().Deserialize(fullMessage.AsSpan(0, cutLength)));

        static void AssertSameRotation(Quaternion sentRotation, Quaternion receivedRotation) =>
            Assert.InRange(MathF.Abs(Quaternion.Dot(sentRotation, receivedRotation)), 0.99999f, 1.00001f);
    }

    [Theory]
    [InlineData(3000, 2, GameResultEnum.Victory, false, 3300, 139, 8704)]
    [InlineData(0, 0, GameResultEnum.Victory, false, 150, 25, 1207)]
    [InlineData(0, 0, GameResultEnum.Defeat, false, 0, 20, 850)]
    [InlineData(6000, 4, GameResultEnum.Victory, false, 5000, 200, 12750)]
    [InlineData(3000, 2, GameResultEnum.Victory, true, 0, 20, 850)]
    public void Battle_rewards_depend_on_damage_kills_and_result(
        int damage, int kills, GameResultEnum result, bool isEnemy, int battleRating, int experience, int coins)
    {
        using var game = SystemLanguages.StartGame("");
        var stats = GameStats.Instance;
        stats.Reset();
        stats.RefreshPlayers(
            [CreateVehicle(1, isTeamA: true, 1), CreateVehicle(3, isTeamA: true, 1), CreateVehicle(2, isTeamA: false, 6000)]);
        stats.GetPlayerStats(1).Kills = kills;
        stats.GetPlayerStats(3).Kills = 4 - kills;
        stats.GameResult = result;
        var playerStats = stats.GetPlayerStats(1);
        playerStats.Damage = damage;
        playerStats.IsEnemy = isEnemy;
        playerStats.TankTier = 5;
        var reward = playerStats.Reward;
        Assert.Equal((battleRating, experience, coins), (reward.BattleRating, reward.Experience, reward.TotalCoins));
    }

    [Fact]
    public void Vehicle_that_arrives_after_the_battle_does_not_change_the_rewards()
    {
        using var game = SystemLanguages.StartGame("");
        var stats = GameStats.Instance;
        stats.Reset();
        List<VehicleController> vehicles = [CreateVehicle(1, isTeamA: true, 1), CreateVehicle(2, isTeamA: false, 6000)];
        stats.RefreshPlayers(vehicles);
        stats.GetPlayerStats(1).Damage = 3000;
        var reward = stats.GetPlayerStats(1).Reward;
        var creditedCoins = reward.TotalCoins;
        stats.RefreshPlayers([.. vehicles, CreateVehicle(4, isTeamA: false, 6000)]);
        Assert.Equal(creditedCoins, reward.TotalCoins);
    }

    [Fact]
    public void Medals_are_shared_by_the_best_players_of_a_team()
    {
        using var game = SystemLanguages.StartGame("");
        var stats = GameStats.Instance;
        stats.Reset();
        stats.RefreshPlayers(
        [
            CreateVehicle(1, isTeamA: true, 1),
            CreateVehicle(3, isTeamA: true, 1),
            CreateVehicle(5, isTeamA: true, 1),
            CreateVehicle(2, isTeamA: false, 500),
        ]);
        foreach (var (id, damage, kills) in new[] { (1, 900, 6), (3, 900, 0), (5, 100, 0), (2, 5000, 9) })
        {
            stats.GetPlayerStats(id).Damage = damage;
            stats.GetPlayerStats(id).Kills = kills;
        }
        stats.GameResult = GameResultEnum.Victory;
        new BattleMedals(stats).Award();
        Assert.Equal([11, 2, 0, 0], new[] { 1, 3, 5, 2 }.Select(id => stats.GetPlayerStats(id).Reward.Gold));

        var settings = UserSettings.Instance;
        settings.MedalExecutioner = 9999;
        settings.MedalAceGunner = 9998;
        stats.GetPlayerStats(1).IsMine = true;
        new BattleMedals(stats).AddToProfile(UserSettings.Instance);
        Assert.Equal((1, 9999), (settings.MedalExecutioner, settings.MedalAceGunner));
        Assert.Equal((1, 0), (settings.MedalTankKiller, settings.MedalDefender));
    }

    private static VehicleController CreateVehicle(int id, bool isTeamA, int hitPoints)
    {
        GameConfig.Player = new() { ID = 1, IsTeamA = true };
        return new() { PlayerId = id, isTeamA = isTeamA, NickName = "Driver" + id, TankId = 10105, MaxHP = hitPoints };
    }
}
