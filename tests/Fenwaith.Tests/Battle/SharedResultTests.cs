using Fenwaith.Game;
using static Fenwaith.Tests.MatchObjectives;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>
/// Two players and one bot on each team fight whole battles over a poor connection. Ann and Cat play against Bob and Dan.
/// </summary>
[Trait("Category", "Slow")]
public sealed class SharedResultTests
{
    private const int TankId = 10101, Ann = 0, Bob = 1, Cat = 2, Dan = 3, LastPlayerId = 4;

    private static KillRecorder _killRecorder = new();
    private static (int Coins, int Golds, int XP) _initialBalance;

    [Theory]
    [InlineData("destruction", "")]
    [InlineData("flags", "flag")]
    [InlineData("bases", "base")]
    public void All_players_see_the_same_result_and_receive_the_displayed_reward(string objective, string capturedObjective)
    {
        Action prepareGame = objective switch { "flags" => RecordFlagBattle, "bases" => RecordBaseBattle, _ => StartRecording };
        using var match = new Match(
            [TankId, TankId, TankId, TankId], packetLoss: 0.1, delaySeconds: 0.08, prepareGame: prepareGame, botHosts: [Ann, Dan]);
        for (var turn = 0; !match[Ann].Evaluate(IsOver); turn++)
        {
            Assert.True(turn < 120, "Nobody has won in time.");
            for (var player = Ann; player <= Dan; player++) match[player].Invoke(PlayTurn); // two players often deal the final hit at once
            match.Advance(1.6);
        }
        for (var player = Bob; player <= Dan; player++) match.AdvanceUntil(player, IsOver, maxSeconds: 2);

        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.QueryAll(GetResult));
        Assert.Equal(
            [capturedObjective, capturedObjective],
            [match[Ann].Evaluate(GetCapturedObjective), match[Cat].Evaluate(GetCapturedObjective)]);
        Assert.Equal([0, 0, 0, 0], match.QueryAll(GetBattlesAgainstBots));
        Assert.Single(match.QueryAll(DescribeKills).Distinct());
        Assert.Single(match.QueryAll(DescribeScore).Distinct());
        Assert.Equal(match[Ann].Evaluate(DescribeOwnTeam), match[Cat].Evaluate(DescribeOwnTeam));
        Assert.Equal(match[Bob].Evaluate(DescribeOwnTeam), match[Dan].Evaluate(DescribeOwnTeam));
        for (var player = Ann; player <= Dan; player++)
        {
            var teammatesResults = match[(player + 2) % 4].Evaluate(DescribeOwnTeam);
            Assert.Contains(match[player].Evaluate(DescribeEarnings), teammatesResults, StringComparison.Ordinal);
        }
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Player_wins_if_the_only_enemy_leaves_while_the_map_loads()
    {
        using var match = new Match([TankId, TankId], latePlayerCount: 2);
        match[Bob].Invoke(LeaveRoom);
        match.Advance(1);
        match[Ann].Invoke(EnterBattle);
        match.AdvanceUntil(Ann, IsOver, maxSeconds: 100);
        Assert.Equal("Victory", match[Ann].Evaluate(GetResult));
    }

    [Theory]
    [InlineData(Cat, "Victory")]
    [InlineData(Dan, "Defeat")]
    public void Player_offline_at_the_end_gets_result_and_reward_after_all_others_have_left(int winnerIndex, string result)
    {
        using var match = new Match([TankId, TankId, TankId, TankId], prepareGame: StartRecording);
        match[Ann].Invoke(HitEnemies, 200);
        match.Advance(1);
        match[Ann].Invoke(BlockConnections, true);
        match[Ann].Invoke(CutConnection);
        match.AdvanceUntil(Ann, IsReconnecting, maxSeconds: 10);
        match.Advance(10); // by now the server has noticed that Ann is gone
        match[winnerIndex].Invoke(HitEnemies, 100_000);
        match.AdvanceUntil(winnerIndex, IsOver, maxSeconds: 5);
        for (var player = Bob; player <= Dan; player++) match[player].Invoke(LeaveRoom);
        match.Advance(20);
        match[Ann].Invoke(BlockConnections, false);
        match.AdvanceUntil(Ann, IsOver, maxSeconds: 30);
        Assert.Equal((result, 0), (match[Ann].Evaluate(GetResult), match[Ann].Evaluate(GetBattlesAgainstBots)));
        Assert.Contains(match[Ann].Evaluate(DescribeEarnings), match[Ann].Evaluate(DescribeOwnTeam), StringComparison.Ordinal);
        Assert.Equal(match[Cat].Evaluate(DescribeOwnTeam), match[Ann].Evaluate(DescribeOwnTeam));
    }

    [Fact]
    public void Player_offline_when_the_base_is_captured_is_paid_for_their_share()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], prepareGame: RecordBaseBattle);
        match[Ann].Invoke(MoveVehicleTo, TeamBObjectiveZ);
        match[Cat].Invoke(MoveVehicleTo, TeamBObjectiveZ);
        match.Advance(20);
        match[Ann].Invoke(BlockConnections, true);
        match[Ann].Invoke(CutConnection);
        match.AdvanceUntil(Cat, IsOver, maxSeconds: 60);
        match.Advance(10); // the other players have left the battle by now
        match[Ann].Invoke(BlockConnections, false);
        match.AdvanceUntil(Ann, IsOver, maxSeconds: 30);
        Assert.Equal("base", match[Ann].Evaluate(GetCapturedObjective));
        Assert.Equal(match[Cat].Evaluate(DescribeOwnTeam), match[Ann].Evaluate(DescribeOwnTeam));
        Assert.Contains(match[Ann].Evaluate(DescribeEarnings), match[Cat].Evaluate(DescribeOwnTeam), StringComparison.Ordinal);
    }

    [Fact]
    public void Kill_after_the_end_of_the_battle_does_not_count()
    {
        using var match = new Match([TankId, TankId, TankId, TankId]);
        match[Ann].Invoke(HitEnemies, 100_000);
        match.Advance(0.09);
        Assert.False(match[Bob].Evaluate(IsOver));
        match[Bob].Invoke(HitEnemies, 100_000);
        match.Advance(2);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.QueryAll(GetResult));
        Assert.Equal(match[Bob].Evaluate(DescribeOwnTeam), match[Dan].Evaluate(DescribeOwnTeam));
    }

    private static void LeaveRoom() => GameNetwork.DisconnectFromServer();

    private static void RecordFlagBattle()
    {
        StartRecording();
        AddFlags();
    }

    private static void RecordBaseBattle()
    {
        StartRecording();
        AddBases();
    }

    private static void StartRecording()
    {
        var settings = UserSettings.Instance;
        _initialBalance = (settings.Coins, settings.Golds, settings.XP);
        Scenes.Root.Add(new Node("AIManager") { new AIManager(), (_killRecorder = new()) });
    }

    /// <summary>
    /// Lets a player act once. The player fires at the enemy team's bot first, and in battles over flags or bases at nobody else. Players
    /// of team A also go for the enemy's flag or base.
    /// </summary>
    private static void PlayTurn()
    {
        if (OwnVehicle.IsDestroyed || Battle.IsGameOver) return;
        var target = Battle.Vehicles.FindLivingEnemies().MaxBy(static enemy => enemy.PlayerId);
        if (target != null && (CtfManager.Instance == null || target.PlayerId > LastPlayerId))
            Battle.Damage.HitByLocalVehicle(OwnVehicle, target, target.MaxHP / (OwnVehicle.isTeamA ? 8 : 20), isEngineHit: false);
        if (!OwnVehicle.isTeamA || CtfManager.Instance is not { } ctfManager) return;
        var hasFlag = ctfManager.Flags.Any(static flag => flag.Carrier is { isMine: true });
        MoveVehicleTo(hasFlag ? TeamAObjectiveZ : TeamBObjectiveZ);
    }

    private static string GetResult() => GameStats.Instance.GameResult.ToString();
    private static int GetBattlesAgainstBots() => UserStats.Instance.Get(BattleTotal.BattlesAgainstBots);
    private static string DescribeKills() => string.Join(' ', _killRecorder.Kills.Order());

    /// <summary>Returns the numbers of surviving vehicles in team A and team B.</summary>
    private static string DescribeScore()
    {
        var (ownVehicleCount, enemyVehicleCount) = (Battle.gameScore.myteamAlive, Battle.gameScore.enemiesAlive);
        return OwnVehicle.isTeamA ? $"{ownVehicleCount} : {enemyVehicleCount}" : $"{enemyVehicleCount} : {ownVehicleCount}";
    }

    private static string GetCapturedObjective()
    {
        var team = GameStats.Instance.GetMyTeamPlayers();
        if (team.Exists(static player => player.HasCapturedEnemyFlag)) return "flag";
        return team.Exists(static player => player.CapturedPoints > 0) ? "base" : "";
    }

    private static string DescribeOwnTeam()
    {
        return string.Join('\n', GameStats.Instance.GetMyTeamPlayers().OrderBy(static player => player.PlayerId).Select(DescribePlayer));

        static string DescribePlayer(PlayerStats player)
        {
            var reward = DescribeReward(player.PlayerId, player.Reward.TotalCoins, player.Reward.Gold, player.Reward.Experience);
            var objectives = $"{player.CapturedPoints} % and {player.DecapturedPoints} hits";
            return $"{reward} for {player.Kills} kills, {player.Damage} damage, {objectives}";
        }
    }

    /// <summary>Describes how much the player's balance and experience have increased since the start of the battle.</summary>
    private static string DescribeEarnings()
    {
        var settings = UserSettings.Instance;
        return DescribeReward(
            OwnVehicle.PlayerId,
            settings.Coins - _initialBalance.Coins,
            settings.Golds - _initialBalance.Golds,
            settings.XP - _initialBalance.XP);
    }

    private static string DescribeReward(int playerId, int coins, int golds, int experience) =>
        $"{playerId} earns {coins} coins, {golds} gold and {experience} points";

    /// <summary>Records which player destroyed whose vehicle.</summary>
    private sealed class KillRecorder : Component, IBattleListener
    {
        public List<string> Kills { get; } = [];

        ListenerOrder IBattleListener.EventOrder => ListenerOrder.ChatBoard;

        void IBattleListener.OnKillConfirmed(VehicleController vehicle, VehicleController? shooter) =>
            Kills.Add($"{vehicle.PlayerId}<{shooter?.PlayerId ?? 0}");
    }
}
