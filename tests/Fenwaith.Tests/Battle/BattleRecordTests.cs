using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BattleRecordTests
{
    [Fact]
    public void Vehicle_state_is_sent_with_two_decimals_and_without_unchanged_fields()
    {
        var bytes = new byte[TankMessage.MaxBytes];
        var first = new TankMessage
        {
            Position = new(1.25f, -3, 400),
            Rotation = Rotations.FromAngles(new(10, 270, 0)),
            TurretLocalRotation = Rotations.FromAngles(new(0, 45, 0)),
            GunLocalRotation = Rotations.FromAngles(new(-12, 0, 0)),
            AccelG = 400,
            SteerG = -0.005f,
            CurrentSpeedSquare = 90000,
            LeftTrackRpm = 120.5f,
            RightTrackRpm = -90.25f,
            IsDestroyed = true,
        };
        var read = new TankMessage();
        var whole = first.Serialize(new(), bytes).ToArray();
        Assert.True(read.Deserialize(whole));
        Assert.Equal((first.Position, 327.67f, true), (read.Position, read.AccelG, read.IsDestroyed));
        Assert.Equal(
            (0, ushort.MaxValue, 120.5f, -90.25f),
            (read.SteerG, read.CurrentSpeedSquare, read.LeftTrackRpm, read.RightTrackRpm));
        AssertSameTurn(first.Rotation, read.Rotation);
        AssertSameTurn(first.TurretLocalRotation, read.TurretLocalRotation);
        AssertSameTurn(first.GunLocalRotation, read.GunLocalRotation);

        var next = new TankMessage
        {
            Rotation = first.Rotation,
            TurretLocalRotation = first.TurretLocalRotation,
            GunLocalRotation = first.GunLocalRotation,
            AccelG = 400,
            SteerG = first.SteerG,
            CurrentSpeedSquare = 90000,
        };
        var brief = next.Serialize(first, bytes).ToArray();
        Assert.Equal((26, 0x8F, 0), (brief.Length, brief[0], brief[1]));
        Assert.True(read.Deserialize(brief) && !read.IsGunLocalRotation && !read.IsDestroyed);
        Assert.Equal(42, next.Serialize(first, bytes, isWhole: true).Length);
        for (var cut = 0; cut < whole.Length; cut++)
            Assert.False(new TankMessage().Deserialize(whole.AsSpan(0, cut)));

        static void AssertSameTurn(Quaternion sent, Quaternion come) =>
            Assert.InRange(MathF.Abs(Quaternion.Dot(sent, come)), 0.99999f, 1.00001f);
    }

    [Theory]
    [InlineData(3000, 2, GameResultEnum.Victory, false, 3300, 139, 8704)]
    [InlineData(0, 0, GameResultEnum.Victory, false, 150, 25, 1207)]
    [InlineData(0, 0, GameResultEnum.Defeat, false, 0, 20, 850)]
    [InlineData(6000, 4, GameResultEnum.Victory, false, 5000, 200, 12750)]
    [InlineData(3000, 2, GameResultEnum.Victory, true, 0, 20, 850)]
    public void Battle_rewards_depend_on_damage_kills_and_result(
        int damage, int kills, GameResultEnum result, bool isEnemy, int rating, int experience, int coins)
    {
        using var game = SystemLanguages.Start("");
        var stats = GameStats.Instance;
        stats.Reset();
        stats.RefreshPlayers(
            [Driver(1, isTeamA: true, 1), Driver(3, isTeamA: true, 1), Driver(2, isTeamA: false, 6000)]);
        stats.GetPlayerStats(1).Kills = kills;
        stats.GetPlayerStats(3).Kills = 4 - kills;
        stats.GameResult = result;
        var player = stats.GetPlayerStats(1);
        player.Damage = damage;
        player.IsEnemy = isEnemy;
        player.TankTier = 5;
        Assert.Equal((rating, experience, coins), (player.BR, player.XP, player.TotalCoins));
    }

    [Fact]
    public void Medals_are_shared_by_the_best_players_of_a_team()
    {
        using var game = SystemLanguages.Start("");
        var stats = GameStats.Instance;
        stats.Reset();
        stats.RefreshPlayers(
        [
            Driver(1, isTeamA: true, 1),
            Driver(3, isTeamA: true, 1),
            Driver(5, isTeamA: true, 1),
            Driver(2, isTeamA: false, 500),
        ]);
        foreach (var (id, damage, kills) in new[] { (1, 900, 6), (3, 900, 0), (5, 100, 0), (2, 5000, 9) })
        {
            stats.GetPlayerStats(id).Damage = damage;
            stats.GetPlayerStats(id).Kills = kills;
        }
        stats.GameResult = GameResultEnum.Victory;
        stats.SetMyMedals();
        Assert.Equal([11, 2, 0, 0], new[] { 1, 3, 5, 2 }.Select(id => stats.GetPlayerStats(id).Gold));

        var account = UserSettings.Instance;
        account.MedalExecutioner = 9999;
        account.MedalAceGunner = 9998;
        stats.GetPlayerStats(1).IsMine = true;
        stats.GetMedals();
        Assert.Equal((1, 9999), (account.MedalExecutioner, account.MedalAceGunner));
        Assert.Equal((1, 0), (account.MedalTankKiller, account.MedalDefender));
    }

    private static VehicleController Driver(int id, bool isTeamA, int hitPoints)
    {
        GameConfig.Player = new() { ID = 1, IsTeamA = true };
        return new() { PlayerId = id, isTeamA = isTeamA, NickName = "Driver" + id, TankId = 10105, MaxHP = hitPoints };
    }
}
