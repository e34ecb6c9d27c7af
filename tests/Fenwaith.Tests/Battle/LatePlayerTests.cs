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
    public void Late_player_benefits_from_boosters_and_premium_and_uses_them_up(bool isLineLost)
    {
        using var match = new Match([TankId, TankId, TankId], late: 1);
        match.Until(0, IsCountingDown, atMost: 30);
        match.Advance(1);
        if (isLineLost)
        {
            match[2].Do(CutConnection);
            match[2].Do(BlockConnections, true);
            match[2].Do(EnterWithBoosters);
        }
        match.Until(0, IsStarted, atMost: 15);
        match.Advance(2);
        if (isLineLost) match[2].Do(BlockConnections, false);
        else match[2].Do(EnterWithBoosters);
        match.Until(2, IsStarted, atMost: 5);
        Assert.Equal(
            (true, 0, "Empty"),
            (match[2].Ask(IsPaidAsPremium), match[2].Ask(PremiumBattles), match[2].Ask(GetBoosterName)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_who_arrives_after_the_end_sees_the_result_and_keeps_their_boosters(bool isBaseTaken)
    {
        using var match = new Match([TankId, TankId], late: 1, furnish: MatchObjectives.AddBases, botHosts: [Ann, Bob]);
        match.Until(Ann, IsStarted, atMost: 45);
        match.Advance(5); // the server refuses damage that no weapon could have dealt by then
        if (isBaseTaken) match[Ann].Do(MatchObjectives.MoveVehicleTo, MatchObjectives.Enemies);
        else match[Ann].Do(HitEnemies, 10000);
        match.Until(Ann, IsAtResults, atMost: 90);
        match[Bob].Do(MatchObjectives.AddBases);
        match[Bob].Do(EnterWithBoosters);
        match.Until(Bob, IsOver, atMost: 5);
        Assert.Equal(
            ("Defeat", 1, "Armor1"),
            (match[Bob].Ask(Result), match[Bob].Ask(PremiumBattles), match[Bob].Ask(GetBoosterName)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Late_player_sees_the_current_capture_progress(bool isLineLost)
    {
        using var match = new Match(
            [TankId, TankId, TankId], late: isLineLost ? 0 : 1, furnish: MatchObjectives.AddBases);
        match.Until(Ann, IsStarted, atMost: 45);
        match[Ann].Do(MatchObjectives.MoveVehicleTo, MatchObjectives.Enemies);
        if (isLineLost)
        {
            match[2].Do(CutConnection);
            match[2].Do(BlockConnections, true);
        }
        match.Advance(14);
        if (isLineLost) match[2].Do(BlockConnections, false);
        else
        {
            match[2].Do(MatchObjectives.AddBases);
            match[2].Do(EnterBattle);
        }
        match.Advance(8);
        Assert.Equal(match[Ann].Ask(RestOfBase), match[2].Ask(RestOfBase), tolerance: 0.08f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Late_player_sees_disconnected_players_in_the_right_position(bool isLineLost)
    {
        using var match = new Match([TankId, TankId, TankId], late: isLineLost ? 0 : 1);
        match.Until(Ann, IsStarted, atMost: 45);
        if (isLineLost)
        {
            match[2].Do(CutConnection);
            match[2].Do(BlockConnections, true);
        }
        match[Bob].Do(PressKey, "W");
        match.Advance(3);
        match[Bob].Do(ReleaseKey, "W");
        match.Advance(2);
        match[Bob].Do(CutConnection);
        match[Bob].Do(BlockConnections, true);
        match.Advance(12);
        if (isLineLost) match[2].Do(BlockConnections, false);
        else match[2].Do(EnterBattle);
        match.Advance(8);
        Assert.Equal(match[Ann].Ask(BobsZ), match[2].Ask(BobsZ), tolerance: 1f);
    }

    private static float BobsZ() => Battle.GetTankControllerByPlayerId(2)!.Node.Position.Z;

    [Fact]
    public void Players_see_the_same_capture_progress_after_one_reconnects_inside_the_base()
    {
        using var match = new Match([TankId, TankId], furnish: MatchObjectives.AddBases);
        match[Ann].Do(MatchObjectives.MoveVehicleTo, MatchObjectives.Enemies);
        match.Advance(15);
        match[Ann].Do(CutConnection);
        match[Ann].Do(BlockConnections, true);
        match.Advance(12);
        match[Ann].Do(BlockConnections, false);
        match.Advance(12);
        Assert.Equal(match[Ann].Ask(RestOfBase), match[Bob].Ask(RestOfBase), tolerance: 0.08f);
    }

    private static string Result() => GameStats.Instance.GameResult.ToString();
    private static float RestOfBase() => CtfManager.Instance!.Bases[1].BaseCapturedValue;
    private static bool IsCountingDown() => GameNetManager.Instance is { IsGameStartCountDownActivated: true };
    private static int PremiumBattles() => UserSettings.Instance.PlatinumBattles;

    private static void EnterWithBoosters()
    {
        UserSettings.Instance.PlatinumBattles = 1;
        new BoosterManagerUUI(TankId).Slot2Booster = BoosteruUI.CreateBooster(BoosterId.Armor1, TankId);
        EnterBattle();
    }

    private static bool IsPaidAsPremium() => GameStats.Instance.GetMyPlayerStats().IsPlatinum;
    private static string GetBoosterName() => new BoosterManagerUUI(TankId).Slot2Booster.Id.ToString();
}
