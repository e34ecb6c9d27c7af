using Fenwaith.Game;
using static Fenwaith.Tests.MatchObjectives;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>
/// Four players fight over flags and bases with poor connections. Each flag must have a single carrier, and all players must see the same
/// result. Ann and Cat play against Bob and Dan.
/// </summary>
[Trait("Category", "Slow")]
public sealed class FlagAndBaseTests
{
    private const int TankId = 10101, Ann = 0, Bob = 1, Cat = 2, Dan = 3;
    private const float MidfieldZ = 490;

    [Fact]
    public void Flag_has_only_one_carrier_and_bringing_it_home_wins_the_battle()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], packetLoss: 0.1, delaySeconds: 0.08, prepareGame: AddFlags);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        MoveVehicle(match, Cat, TeamBObjectiveZ);
        match.AdvanceUntil(Bob, IsFlagTaken, maxSeconds: 6);
        match.Advance(1);
        var carrierId = GetCarrier(match, "flagB");
        Assert.Contains(carrierId, (int[])[1, 3]);

        // The flag stays on the carrier's wreck. If two players reach the wreck at the same moment, only one of them gets the flag.
        MoveVehicle(match, Ann, MidfieldZ);
        MoveVehicle(match, Cat, MidfieldZ);
        match.Advance(1);
        match[Bob].Invoke(DestroyVehicle, carrierId);
        match.Advance(1);
        Assert.Equal(carrierId, GetCarrier(match, "flagB"));
        var (teammate, teammateId) = carrierId == 1 ? (Cat, 3) : (Ann, 1);
        MoveVehicle(match, teammate, MidfieldZ + 2);
        MoveVehicle(match, Bob, MidfieldZ - 2);
        match.Advance(2);
        Assert.Contains(GetCarrier(match, "flagB"), (int[])[teammateId, 2]);

        // If the defender got the flag, destroys them too. Otherwise, they would return it to their own base.
        if (GetCarrier(match, "flagB") == 2)
        {
            match[teammate].Invoke(DestroyVehicle, 2);
            match.AdvanceUntil(teammate, HasFlag, maxSeconds: 4);
        }
        match[Dan].Invoke(CutConnection);
        MoveVehicle(match, teammate, TeamAObjectiveZ);
        match.AdvanceUntil(teammate, IsOver, maxSeconds: 8);
        Assert.InRange(match[teammate].Evaluate(GetDistanceBetweenFlags), 1, 2); // the flags stand side by side, so that both are visible
        match.AdvanceUntil(Dan, IsOver, maxSeconds: 20);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.QueryAll(GetResult));
        Assert.Equal((teammateId, teammateId), (match[Ann].Evaluate(GetFlagCapturer), match[Cat].Evaluate(GetFlagCapturer)));
    }

    [Fact]
    public void Returned_flag_is_credited_and_a_team_can_only_win_with_its_own_flag_at_home()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], prepareGame: AddFlags);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        MoveVehicle(match, Bob, TeamAObjectiveZ);
        match.Advance(5);
        Assert.Equal((1, 2), (GetCarrier(match, "flagB"), GetCarrier(match, "flagA")));
        MoveVehicle(match, Ann, TeamAObjectiveZ);
        MoveVehicle(match, Bob, MidfieldZ);
        match.Advance(6);
        Assert.False(match[Ann].Evaluate(IsOver));
        match[Ann].Invoke(DestroyVehicle, 2);
        MoveVehicle(match, Cat, MidfieldZ);
        match.Advance(1);
        Assert.Equal(3, GetCarrier(match, "flagA"));
        MoveVehicle(match, Cat, TeamAObjectiveZ);
        match.AdvanceUntil(Bob, IsOver, maxSeconds: 8);
        Assert.Equal(
            ("Victory", 3, 3),
            (match[Ann].Evaluate(GetResult), match[Ann].Evaluate(GetFlagReturner), match[Cat].Evaluate(GetFlagReturner)));
    }

    [Fact]
    public void Flag_taken_from_a_wreck_right_after_a_jump_wins_the_battle()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], prepareGame: AddFlags);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        match.AdvanceUntil(Ann, HasFlag, maxSeconds: 6);
        match[Bob].Invoke(DestroyVehicle, 1);
        match.Advance(1);
        match[Cat].Invoke(JumpToAnn);
        match.AdvanceUntil(Cat, HasFlag, maxSeconds: 2);
        match.Advance(2);
        MoveVehicle(match, Cat, TeamAObjectiveZ);
        match.AdvanceUntil(Cat, IsOver, maxSeconds: 8);
        match.Advance(1);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.QueryAll(GetResult));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void Flag_returns_home_when_its_carrier_leaves_but_stays_on_a_wreck(bool isDestroyed, int carrierId)
    {
        using var match = new Match([TankId, TankId, TankId, TankId], prepareGame: AddFlags);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        match.Advance(5);
        Assert.Equal(1, GetCarrier(match, "flagB"));
        if (isDestroyed) match[Bob].Invoke(DestroyVehicle, 1);
        match.Advance(1);
        match[Ann].Invoke(LeaveBattle);
        match.Advance(9);
        Assert.Equal((carrierId, carrierId != 0), (match[Cat].Evaluate(GetCarrierOfFlagB), match[Bob].Evaluate(IsFlagTaken)));
    }

    [Fact]
    public void Player_who_leaves_the_battle_beside_a_flag_does_not_block_it()
    {
        using var match = new Match([TankId, TankId, TankId], prepareGame: AddFlags);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        match.Advance(2);
        match[Ann].Invoke(LeaveBattle);
        match.Advance(2);
        MoveVehicle(match, Cat, TeamBObjectiveZ);
        match.AdvanceUntil(Cat, HasFlag, maxSeconds: 6);
    }

    [Fact]
    public void Player_with_a_frozen_game_beside_a_flag_does_not_block_it()
    {
        using var match = new Match([TankId, TankId, TankId], prepareGame: AddFlags);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        match.Advance(2);
        MoveVehicle(match, Cat, TeamBObjectiveZ);
        match.Advance(6, frozenPlayerIndex: Ann);
        Assert.True(match[Cat].Evaluate(HasFlag));
    }

    [Fact]
    public void Flag_can_be_taken_from_the_wreck_of_a_carrier_who_had_reconnected()
    {
        using var match = new Match([TankId, TankId, TankId], prepareGame: AddFlags);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        match.AdvanceUntil(Ann, HasFlag, maxSeconds: 6);
        match[Ann].Invoke(CutConnection);
        match.AdvanceUntil(Ann, IsReconnecting, maxSeconds: 10);
        match.AdvanceUntil(Ann, HasReconnected, maxSeconds: 10);
        match.Advance(7);
        match[Bob].Invoke(DestroyVehicle, 1);
        match.Advance(1);
        MoveVehicle(match, Bob, TeamBObjectiveZ);
        match.AdvanceUntil(Bob, IsFlagHome, maxSeconds: 4);
    }

    [Fact]
    public void Progress_in_taking_a_flag_is_reset_when_the_player_drives_away()
    {
        using var battlefield = new Battlefield();
        AddFlags();
        var thief = battlefield.AddVehicle(Tanks.Mosquito, x: 562, z: MidfieldZ);
        battlefield.BeginBattle(thief);
        StayAt(TeamBObjectiveZ, 3);
        StayAt(MidfieldZ, 2);
        StayAt(TeamBObjectiveZ, 3);
        Assert.Null(ObjectiveManager.Flags[1].Carrier);
        StayAt(TeamBObjectiveZ, 1.5);
        Assert.Equal(thief, ObjectiveManager.Flags[1].Carrier);

        void StayAt(float z, double seconds)
        {
            thief.Node.Position = thief.Node.Position with { Z = z };
            battlefield.Advance(seconds);
        }
    }

    [Fact]
    public void Warning_is_shown_each_time_the_base_is_attacked()
    {
        using var battlefield = new Battlefield(hasScreen: true);
        AddBases();
        var enemy = battlefield.AddVehicle(Tanks.Mosquito, x: 562, z: MidfieldZ, isMine: false, isTeamA: false);
        battlefield.BeginBattle(battlefield.AddVehicle(Tanks.Mosquito), enemy);
        battlefield.Advance(4);
        for (var attack = 0; attack < 2; attack++)
        {
            enemy.Node.Position = enemy.Node.Position with { Z = TeamAObjectiveZ };
            battlefield.Advance(1);
            Assert.Equal(UiText.OurBaseAttacked.ToString(), GameGuiManager.Instance!.BaseProgressBars.Small.StatusLabel!.Text);
            enemy.Node.Position = enemy.Node.Position with { Z = MidfieldZ };
            battlefield.Advance(1);
            Assert.False(GameGuiManager.Instance.BaseProgressBars.Small.IsVisible);
        }
    }

    [Fact]
    public void Taking_a_flag_while_being_destroyed_is_not_treated_as_cheating()
    {
        using var match = new Match([TankId, TankId, TankId], delaySeconds: 0.2, prepareGame: AddFlags);
        MoveVehicle(match, Bob, TeamAObjectiveZ);
        match.AdvanceUntil(Bob, HasNearlyTakenFlagA, maxSeconds: 6);
        match[Ann].Invoke(DestroyVehicle, 2);
        match.Advance(2);
        Assert.Equal(0, match[Ann].Evaluate(GetCarrierOfFlagA));
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Base_is_captured_by_players_who_stay_in_it()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], packetLoss: 0.1, delaySeconds: 0.08, prepareGame: AddBases);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        match.Advance(14.2); // a fifth of the 70 seconds that it takes to capture a base
        Assert.All(match.QueryAll(GetUncapturedFraction), static fraction => Assert.Equal(0.8f, fraction, tolerance: 0.02f));
        match[Bob].Invoke(HitVehicle, 1); // each hit reduces the capture progress by about 0.1
        match.Advance(1);
        Assert.All(match.QueryAll(GetUncapturedFraction), static fraction => Assert.Equal(0.885f, fraction, tolerance: 0.025f));
        match[Bob].Invoke(HitVehicle, 1);
        match.Advance(1);
        Assert.All(match.QueryAll(GetUncapturedFraction), static fraction => Assert.Equal(0.97f, fraction, tolerance: 0.025f));
        MoveVehicle(match, Cat, TeamBObjectiveZ);
        match.Advance(10);
        MoveVehicle(match, Ann, MidfieldZ);
        match.Advance(1.5);
        Assert.InRange(match[Dan].Evaluate(GetUncapturedFraction), 0.8f, 0.87f); // a player who leaves the base loses all their progress
        Assert.Equal(0, match[Cat].Evaluate(GetAnnsReportedCapturePoints)); // Ann isn't paid for lost progress
        match[Dan].Invoke(CutConnection);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        MoveVehicle(match, Bob, TeamAObjectiveZ);
        match.AdvanceUntil(Ann, IsOver, maxSeconds: 40);
        match.AdvanceUntil(Dan, IsOver, maxSeconds: 20);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.QueryAll(GetResult));
        Assert.Equal(match[Ann].Evaluate(GetCapturePercentages), match[Cat].Evaluate(GetCapturePercentages));
        Assert.InRange(match[Ann].Evaluate(GetCapturePercentages) / 1000, 30, 50);
        Assert.Equal(0, match[Bob].Evaluate(GetBobsCapturePercentage)); // nobody captured the other base
    }

    [Fact]
    public void All_players_see_the_same_capture_progress_under_fire()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], delaySeconds: 0.1, prepareGame: AddBases);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        match.Advance(50);
        for (var hitPair = 0; hitPair < 5; hitPair++)
        {
            match[Bob].Invoke(HitVehicle, 1);
            match.Advance(0.3); // so short that some games process both hits in the same update of the base
            match[Dan].Invoke(HitVehicle, 1);
            match.Advance(2.1);
            var fractions = match.QueryAll(GetUncapturedFraction);
            Assert.InRange(fractions.Max() - fractions.Min(), 0, 0.03f); // before the fix, the players' values differed by up to 0.2
        }
    }

    [Fact]
    public void Capture_progress_cannot_be_forged_by_ignoring_hits()
    {
        using var match = new Match([TankId, TankId, TankId], prepareGame: AddBases);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        for (var hit = 0; hit < 8; hit++)
        {
            match[Bob].Invoke(HitVehicle, 1);
            match.Advance(3);
        }
        match[Ann].Invoke(ReportFullCapture);
        match.Advance(0.6);
        Assert.InRange(match[Bob].Evaluate(GetUncapturedFraction), 0.8f, 1);
    }

    [Fact]
    public void Player_sees_the_current_capture_progress_after_their_game_was_frozen()
    {
        using var match = new Match([TankId, TankId], prepareGame: AddBases);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        match.Advance(3);
        match.Advance(45, frozenPlayerIndex: Bob);
        match[Bob].RunFrame(45);
        match.Advance(6);
        Assert.Equal(match[Ann].Evaluate(GetUncapturedFraction), match[Bob].Evaluate(GetUncapturedFraction), tolerance: 0.03f);
        match.AdvanceUntil(Bob, IsOver, maxSeconds: 20);
    }

    [Fact]
    public void Base_that_was_not_captured_pays_no_reward()
    {
        using var match = new Match([TankId, TankId, TankId], prepareGame: AddBases);
        MoveVehicle(match, Ann, TeamBObjectiveZ);
        match.Advance(5);
        match[Ann].Invoke(HitEnemies, 100_000);
        match.AdvanceUntil(Ann, IsOver, maxSeconds: 5);
        Assert.Equal(("Victory", 0), (match[Ann].Evaluate(GetResult), match[Ann].Evaluate(GetCapturePercentages)));
    }

    private static int GetCarrier(Match match, string flagName)
    {
        Func<int> getCarrier = flagName == "flagA" ? GetCarrierOfFlagA : GetCarrierOfFlagB;
        return Assert.Single(match.QueryAll(getCarrier).Distinct());
    }

    private static void MoveVehicle(Match match, int playerIndex, float z) => match[playerIndex].Invoke(MoveVehicleTo, z);

    private static void JumpToAnn()
    {
        var position = Battle.Vehicles.FindByPlayerId(1)!.Node.Position + new Vector3(4, 0.3f, 0);
        OwnVehicle.ParametersController!.MoveToPosition(position, OwnVehicle.Node.Position);
    }

    private static CtfManager ObjectiveManager => CtfManager.Instance!;
    private static int GetCarrierOfFlagA() => ObjectiveManager.Flags[0].Carrier?.PlayerId ?? 0;
    private static int GetCarrierOfFlagB() => ObjectiveManager.Flags[1].Carrier?.PlayerId ?? 0;
    private static bool IsFlagTaken() => ObjectiveManager.Flags[1].Carrier != null;
    private static bool IsFlagHome() => !IsFlagTaken();
    private static bool HasReconnected() => !IsReconnecting();
    private static bool HasNearlyTakenFlagA() => ObjectiveManager.Flags[0].CaptureProgress > 0.94f;
    private static bool HasFlag() => ObjectiveManager.Flags[1].Carrier is { isMine: true };
    private static float GetDistanceBetweenFlags() =>
        Vector3.Distance(ObjectiveManager.Flags[0].Flag.Position, ObjectiveManager.Flags[1].Flag.Position);
    private static float GetUncapturedFraction() => ObjectiveManager.Bases[1].BaseCapturedValue;
    private static void LeaveBattle() => GameNetManager.Instance!.LeaveTheGame();

    private static void DestroyVehicle(int playerId)
    {
        while (!Battle.Vehicles.FindByPlayerId(playerId)!.IsDestroyed) HitVehicle(playerId, 300);
    }

    private static void HitVehicle(int playerId) => HitVehicle(playerId, 5);
    private static void HitVehicle(int playerId, int hitPoints) =>
        Battle.Damage.HitByLocalVehicle(OwnVehicle, Battle.Vehicles.FindByPlayerId(playerId)!, hitPoints, isEngineHit: false);

    private static string GetResult() => GameStats.Instance.GameResult.ToString();
    private static int GetFlagCapturer() => FindTeammate(static player => player.HasCapturedEnemyFlag);
    private static int GetFlagReturner() => FindTeammate(static player => player.HasReturnedYouFlag);
    private static int FindTeammate(Func<PlayerStats, bool> condition) => GameStats.Instance.GetMyTeamPlayers().Single(condition).PlayerId;

    /// <summary>Returns Ann's and Cat's capture percentages as one number: Ann's times 1000 plus Cat's.</summary>
    private static int GetCapturePercentages() => GetCapturePercentage(playerId: 1) * 1000 + GetCapturePercentage(playerId: 3);
    private static int GetBobsCapturePercentage() => GetCapturePercentage(playerId: 2);
    private static void ReportFullCapture() => GameNetwork.GetVehicleProperties(playerId: 1).SaveCapturedPercent(100);
    private static int GetAnnsReportedCapturePoints() => GameNetwork.GetVehicleProperties(playerId: 1).CapturedPercent;
    private static int GetCapturePercentage(int playerId) => GameStats.Instance.GetPlayerStats(playerId).CapturedPoints;
}
