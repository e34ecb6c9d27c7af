using Fenwaith.Game;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>
/// Players who load the map slowly or lose the connection, so that the others have started the battle by then, or even finished it.
/// </summary>
[Trait("Category", "Slow")]
public sealed class LatePlayerTests
{
    private const int Tank = 10101, Ann = 0, Bob = 1;

    /// <summary>
    /// The others started the battle without this player, because the map loaded slowly or the connection was lost before the vehicle was
    /// created.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Late_player_can_use_boosters_and_premium_which_are_then_spent(bool isLineLost)
    {
        using var match = new Match([Tank, Tank, Tank], late: 1);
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
        Assert.Equal((true, 0, "Empty"), (match[2].Ask(IsPaidAsPremium), match[2].Ask(PremiumBattles), match[2].Ask(Booster)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_who_arrives_after_the_end_sees_the_result_and_spends_nothing(bool isBaseTaken)
    {
        using var match = new Match([Tank, Tank], late: 1, furnish: MatchObjectives.AddBases, botHosts: [Ann, Bob]);
        match.Until(Ann, IsStarted, atMost: 45);
        match.Advance(5); // no weapon could have destroyed a vehicle any earlier
        if (isBaseTaken) match[Ann].Do(MatchObjectives.MoveVehicleTo, MatchObjectives.Enemies);
        else match[Ann].Do(HitEnemies, 10000);
        match.Until(Ann, IsAtResults, atMost: 90);
        match[Bob].Do(MatchObjectives.AddBases);
        match[Bob].Do(EnterWithBoosters);
        match.Until(Bob, IsOver, atMost: 5);
        Assert.Equal(("Defeat", 1, "Armor1"), (match[Bob].Ask(Result), match[Bob].Ask(PremiumBattles), match[Bob].Ask(Booster)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Late_player_sees_the_current_capture_progress(bool isLineLost)
    {
        using var match = new Match([Tank, Tank, Tank], late: isLineLost ? 0 : 1, furnish: MatchObjectives.AddBases);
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
    public void Late_player_sees_disconnected_players_at_the_right_place(bool isLineLost)
    {
        using var match = new Match([Tank, Tank, Tank], late: isLineLost ? 0 : 1);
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
    public void Players_agree_on_capture_progress_after_one_reconnected_in_the_base()
    {
        using var match = new Match([Tank, Tank], furnish: MatchObjectives.AddBases);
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
        new BoosterManagerUUI(Tank).Slot2Booster = BoosteruUI.CreateBooster(BoosterId.Armor1, Tank);
        EnterBattle();
    }

    private static bool IsPaidAsPremium() => GameStats.Instance.GetMyPlayerStats().IsPlatinum;
    private static string Booster() => new BoosterManagerUUI(Tank).Slot2Booster.Id.ToString();
}
