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
    private const int TankId = 10101, Ann = 0, Bob = 1, Cat = 2, Dan = 3, LastPlayer = 4;

    private static KillRecorder _killRecorder = new();
    private static (int Coins, int Golds, int XP) _initialBalance;

    [Theory]
    [InlineData("destruction", "")]
    [InlineData("flags", "flag")]
    [InlineData("bases", "base")]
    public void All_players_see_the_same_result_and_receive_the_displayed_reward(string aim, string wonBy)
    {
        Action furnish = aim switch { "flags" => RecordFlagBattle, "bases" => RecordBaseBattle, _ => StartRecording };
        using var match = new Match(
            [TankId, TankId, TankId, TankId], loss: 0.1, delay: 0.08, furnish: furnish, botHosts: [Ann, Dan]);
        for (var passed = 0; !match[Ann].Ask(IsOver); passed++)
        {
            Assert.True(passed < 120, "Nobody has won in time.");
            for (var player = Ann; player <= Dan; player++) match[player].Do(Act); // two players often deal the final hit at the same time
            match.Advance(1.6);
        }
        for (var player = Bob; player <= Dan; player++) match.Until(player, IsOver, atMost: 2);

        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.Ask(Result));
        Assert.Equal([wonBy, wonBy], [match[Ann].Ask(Aim), match[Cat].Ask(Aim)]);
        Assert.Equal([0, 0, 0, 0], match.Ask(BattlesAgainstBots));
        Assert.Single(match.Ask(Fallen).Distinct());
        Assert.Single(match.Ask(Score).Distinct());
        Assert.Equal(match[Ann].Ask(OwnSide), match[Cat].Ask(OwnSide));
        Assert.Equal(match[Bob].Ask(OwnSide), match[Dan].Ask(OwnSide));
        for (var player = Ann; player <= Dan; player++)
        {
            var matesPage = match[(player + 2) % 4].Ask(OwnSide);
            Assert.Contains(match[player].Ask(Paid), matesPage, StringComparison.Ordinal);
        }
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Player_wins_if_the_only_enemy_leaves_while_the_map_loads()
    {
        using var match = new Match([TankId, TankId], late: 2);
        match[Bob].Do(LeaveRoom);
        match.Advance(1);
        match[Ann].Do(EnterBattle);
        match.Until(Ann, IsOver, atMost: 100);
        Assert.Equal("Victory", match[Ann].Ask(Result));
    }

    [Theory]
    [InlineData(Cat, "Victory")]
    [InlineData(Dan, "Defeat")]
    public void Player_offline_at_the_end_gets_result_and_reward_after_all_others_have_left(int winner, string result)
    {
        using var match = new Match([TankId, TankId, TankId, TankId], furnish: StartRecording);
        match[Ann].Do(HitEnemies, 200);
        match.Advance(1);
        match[Ann].Do(BlockConnections, true);
        match[Ann].Do(CutConnection);
        match.Until(Ann, IsReconnecting, atMost: 10);
        match.Advance(10); // by now the server has noticed that Ann is gone
        match[winner].Do(HitEnemies, 100_000);
        match.Until(winner, IsOver, atMost: 5);
        for (var player = Bob; player <= Dan; player++) match[player].Do(LeaveRoom);
        match.Advance(20);
        match[Ann].Do(BlockConnections, false);
        match.Until(Ann, IsOver, atMost: 30);
        Assert.Equal((result, 0), (match[Ann].Ask(Result), match[Ann].Ask(BattlesAgainstBots)));
        Assert.Contains(match[Ann].Ask(Paid), match[Ann].Ask(OwnSide), StringComparison.Ordinal);
        Assert.Equal(match[Cat].Ask(OwnSide), match[Ann].Ask(OwnSide));
    }

    [Fact]
    public void Player_offline_when_the_base_is_captured_is_paid_for_their_share()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], furnish: RecordBaseBattle);
        match[Ann].Do(MoveVehicleTo, Enemies);
        match[Cat].Do(MoveVehicleTo, Enemies);
        match.Advance(20);
        match[Ann].Do(BlockConnections, true);
        match[Ann].Do(CutConnection);
        match.Until(Cat, IsOver, atMost: 60);
        match.Advance(10); // the other players have left the battle by now
        match[Ann].Do(BlockConnections, false);
        match.Until(Ann, IsOver, atMost: 30);
        Assert.Equal("base", match[Ann].Ask(Aim));
        Assert.Equal(match[Cat].Ask(OwnSide), match[Ann].Ask(OwnSide));
        Assert.Contains(match[Ann].Ask(Paid), match[Cat].Ask(OwnSide), StringComparison.Ordinal);
    }

    [Fact]
    public void Kill_after_the_end_of_the_battle_does_not_count()
    {
        using var match = new Match([TankId, TankId, TankId, TankId]);
        match[Ann].Do(HitEnemies, 100_000);
        match.Advance(0.09);
        Assert.False(match[Bob].Ask(IsOver));
        match[Bob].Do(HitEnemies, 100_000);
        match.Advance(2);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.Ask(Result));
        Assert.Equal(match[Bob].Ask(OwnSide), match[Dan].Ask(OwnSide));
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
    private static void Act()
    {
        if (Own.IsDestroyed || Battle.IsGameOver) return;
        var target = Battle.GetEnemyLiveTank().MaxBy(static enemy => enemy.PlayerId);
        if (target != null && (CtfManager.Instance == null || target.PlayerId > LastPlayer))
            Battle.LocalTankHitTank(Own, target, target.MaxHP / (Own.isTeamA ? 8 : 20), engine_hitted: false);
        if (!Own.isTeamA || CtfManager.Instance is not { } aims) return;
        var hasFlag = aims.Flags.Any(static flag => flag.Carrier is { isMine: true });
        MoveVehicleTo(hasFlag ? Home : Enemies);
    }

    private static string Result() => GameStats.Instance.GameResult.ToString();
    private static int BattlesAgainstBots() => UserStats.Instance.BattlesAgainstBots;
    private static string Fallen() => string.Join(' ', _killRecorder.Fallen.Order());

    /// <summary>Returns the numbers of surviving vehicles in team A and team B.</summary>
    private static string Score()
    {
        var (own, enemies) = (Battle.gameScore.myteamAlive, Battle.gameScore.enemiesAlive);
        return Own.isTeamA ? $"{own} : {enemies}" : $"{enemies} : {own}";
    }

    private static string Aim()
    {
        var team = GameStats.Instance.GetMyTeamPlayers();
        if (team.Exists(static player => player.HasCapturedEnemyFlag)) return "flag";
        return team.Exists(static player => player.CapturedPoints > 0) ? "base" : "";
    }

    private static string OwnSide()
    {
        return string.Join('\n', GameStats.Instance.GetMyTeamPlayers().OrderBy(static player => player.PlayerId).Select(Describe));

        static string Describe(PlayerStats player)
        {
            var reward = DescribeReward(player.PlayerId, player.TotalCoins, player.Gold, player.XP);
            var aims = $"{player.CapturedPoints} % and {player.DecapturedPoints} hits";
            return $"{reward} for {player.Kills} kills, {player.Damage} damage, {aims}";
        }
    }

    /// <summary>Describes how much the player's balance and experience have increased since the start of the battle.</summary>
    private static string Paid()
    {
        var settings = UserSettings.Instance;
        return DescribeReward(
            Own.PlayerId,
            settings.Coins - _initialBalance.Coins,
            settings.Golds - _initialBalance.Golds,
            settings.XP - _initialBalance.XP);
    }

    private static string DescribeReward(int player, int coins, int golds, int experience) =>
        $"{player} earns {coins} coins, {golds} gold and {experience} points";

    /// <summary>Records which player destroyed whose vehicle.</summary>
    private sealed class KillRecorder : Component, IBattleListener
    {
        public List<string> Fallen { get; } = [];

        ListenerOrder IBattleListener.EventOrder => ListenerOrder.Board;

        void IBattleListener.KillConfirmed(VehicleController vehicle, VehicleController? shooter) =>
            Fallen.Add($"{vehicle.PlayerId}<{shooter?.PlayerId ?? 0}");
    }
}
