using Fenwaith.Game;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>
/// Players who enter the battle after it has started or even ended, because their map loaded slowly or they lost the connection.
/// </summary>
[Trait("Category", "Slow")]
public sealed class LatePlayerTests
{
    private const int TankId = 10101, Ann = 0, Bob = 1;

    /// <summary>
    /// The battle starts without one player, whose map loads slowly or whose connection is lost before their vehicle is created.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Late_player_benefits_from_boosters_and_premium_and_uses_them_up(bool isConnectionLost)
    {
        using var match = new Match([TankId, TankId, TankId], latePlayerCount: 1);
        match.AdvanceUntil(0, IsCountingDown, maxSeconds: 30);
        match.Advance(1);
        if (isConnectionLost)
        {
            match[2].Invoke(CutConnection);
            match[2].Invoke(BlockConnections, true);
            match[2].Invoke(EnterBattleWithBoosters);
        }
        match.AdvanceUntil(0, IsStarted, maxSeconds: 15);
        match.Advance(2);
        if (isConnectionLost) match[2].Invoke(BlockConnections, false);
        else match[2].Invoke(EnterBattleWithBoosters);
        match.AdvanceUntil(2, IsStarted, maxSeconds: 5);
        Assert.Equal(
            (true, 0, "Empty"),
            (match[2].Evaluate(HasPremiumReward), match[2].Evaluate(GetPremiumBattleCount), match[2].Evaluate(GetBoosterName)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_who_arrives_after_the_end_sees_the_result_and_keeps_their_boosters(bool isBaseCaptured)
    {
        using var match = new Match([TankId, TankId], latePlayerCount: 1, prepareGame: MatchObjectives.AddBases, botHosts: [Ann, Bob]);
        match.AdvanceUntil(Ann, IsStarted, maxSeconds: 45);
        match.Advance(5); // waits, because the server refuses more damage than weapons could have dealt since the start
        if (isBaseCaptured) match[Ann].Invoke(MatchObjectives.MoveVehicleTo, MatchObjectives.TeamBObjectiveZ);
        else match[Ann].Invoke(HitEnemies, 10000);
        match.AdvanceUntil(Ann, IsAtResults, maxSeconds: 90);
        match[Bob].Invoke(MatchObjectives.AddBases);
        match[Bob].Invoke(EnterBattleWithBoosters);
        match.AdvanceUntil(Bob, IsOver, maxSeconds: 5);
        Assert.Equal(
            ("Defeat", 1, "Armor1"),
            (match[Bob].Evaluate(GetResult), match[Bob].Evaluate(GetPremiumBattleCount), match[Bob].Evaluate(GetBoosterName)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Late_player_sees_the_current_capture_progress(bool isConnectionLost)
    {
        using var match = new Match(
            [TankId, TankId, TankId], latePlayerCount: isConnectionLost ? 0 : 1, prepareGame: MatchObjectives.AddBases);
        match.AdvanceUntil(Ann, IsStarted, maxSeconds: 45);
        match[Ann].Invoke(MatchObjectives.MoveVehicleTo, MatchObjectives.TeamBObjectiveZ);
        if (isConnectionLost)
        {
            match[2].Invoke(CutConnection);
            match[2].Invoke(BlockConnections, true);
        }
        match.Advance(14);
        if (isConnectionLost) match[2].Invoke(BlockConnections, false);
        else
        {
            match[2].Invoke(MatchObjectives.AddBases);
            match[2].Invoke(EnterBattle);
        }
        match.Advance(8);
        Assert.Equal(match[Ann].Evaluate(GetUncapturedFraction), match[2].Evaluate(GetUncapturedFraction), tolerance: 0.08f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Late_player_sees_disconnected_players_in_the_right_position(bool isConnectionLost)
    {
        using var match = new Match([TankId, TankId, TankId], latePlayerCount: isConnectionLost ? 0 : 1);
        match.AdvanceUntil(Ann, IsStarted, maxSeconds: 45);
        if (isConnectionLost)
        {
            match[2].Invoke(CutConnection);
            match[2].Invoke(BlockConnections, true);
        }
        match[Bob].Invoke(PressKey, "W");
        match.Advance(3);
        match[Bob].Invoke(ReleaseKey, "W");
        match.Advance(2);
        match[Bob].Invoke(CutConnection);
        match[Bob].Invoke(BlockConnections, true);
        match.Advance(12);
        if (isConnectionLost) match[2].Invoke(BlockConnections, false);
        else match[2].Invoke(EnterBattle);
        match.Advance(8);
        Assert.Equal(match[Ann].Evaluate(GetBobsZ), match[2].Evaluate(GetBobsZ), tolerance: 1f);
    }

    private static float GetBobsZ() => Battle.Vehicles.FindByPlayerId(2)!.Node.Position.Z;

    [Fact]
    public void Players_see_the_same_capture_progress_after_one_reconnects_inside_the_base()
    {
        using var match = new Match([TankId, TankId], prepareGame: MatchObjectives.AddBases);
        match[Ann].Invoke(MatchObjectives.MoveVehicleTo, MatchObjectives.TeamBObjectiveZ);
        match.Advance(15);
        match[Ann].Invoke(CutConnection);
        match[Ann].Invoke(BlockConnections, true);
        match.Advance(12);
        match[Ann].Invoke(BlockConnections, false);
        match.Advance(12);
        Assert.Equal(match[Ann].Evaluate(GetUncapturedFraction), match[Bob].Evaluate(GetUncapturedFraction), tolerance: 0.08f);
    }

    private static string GetResult() => GameStats.Instance.GameResult.ToString();
    private static float GetUncapturedFraction() => CtfManager.Instance!.Bases[1].BaseCapturedValue;
    private static bool IsCountingDown() => GameNetManager.Instance is { IsGameStartCountDownActivated: true };
    private static int GetPremiumBattleCount() => UserSettings.Instance.PlatinumBattles;

    private static void EnterBattleWithBoosters()
    {
        UserSettings.Instance.PlatinumBattles = 1;
        new VehicleBoosters(TankId, UserSettings.Instance)[SlotId.slot02] = new Booster(BoosterId.Armor1, TankId);
        EnterBattle();
    }

    private static bool HasPremiumReward() => GameStats.Instance.GetMyPlayerStats().IsPlatinum;
    private static string GetBoosterName() => new VehicleBoosters(TankId, UserSettings.Instance)[SlotId.slot02].Id.ToString();
}
