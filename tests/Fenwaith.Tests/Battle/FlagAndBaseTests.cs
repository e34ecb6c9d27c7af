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
        using var match = new Match([TankId, TankId, TankId, TankId], loss: 0.1, delay: 0.08, furnish: AddFlags);
        Go(match, Ann, Enemies);
        Go(match, Cat, Enemies);
        match.Until(Bob, IsFlagAway, atMost: 6);
        match.Advance(1);
        var carrier = CarrierOf(match, "flagB");
        Assert.Contains(carrier, (int[])[1, 3]);

        // The flag stays on the carrier's wreck. If two players reach the wreck at the same moment, only one of them gets the flag.
        Go(match, Ann, MidfieldZ);
        Go(match, Cat, MidfieldZ);
        match.Advance(1);
        match[Bob].Do(DestroyVehicle, carrier);
        match.Advance(1);
        Assert.Equal(carrier, CarrierOf(match, "flagB"));
        var (friend, friendId) = carrier == 1 ? (Cat, 3) : (Ann, 1);
        Go(match, friend, MidfieldZ + 2);
        Go(match, Bob, MidfieldZ - 2);
        match.Advance(2);
        Assert.Contains(CarrierOf(match, "flagB"), (int[])[friendId, 2]);

        // A defender who gets their own flag would return it, so the defender is destroyed too.
        if (CarrierOf(match, "flagB") == 2)
        {
            match[friend].Do(DestroyVehicle, 2);
            match.Until(friend, HasFlag, atMost: 4);
        }
        match[Dan].Do(CutConnection);
        Go(match, friend, Home);
        match.Until(friend, IsOver, atMost: 8);
        Assert.InRange(match[friend].Ask(MetresBetweenFlags), 1, 2); // side by side, so that both flags are visible
        match.Until(Dan, IsOver, atMost: 20);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.Ask(Result));
        Assert.Equal((friendId, friendId), (match[Ann].Ask(FlagCapturer), match[Cat].Ask(FlagCapturer)));
    }

    [Fact]
    public void Returned_flag_is_credited_and_a_team_can_only_win_with_its_own_flag_at_home()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], furnish: AddFlags);
        Go(match, Ann, Enemies);
        Go(match, Bob, Home);
        match.Advance(5);
        Assert.Equal((1, 2), (CarrierOf(match, "flagB"), CarrierOf(match, "flagA")));
        Go(match, Ann, Home);
        Go(match, Bob, MidfieldZ);
        match.Advance(6);
        Assert.False(match[Ann].Ask(IsOver));
        match[Ann].Do(DestroyVehicle, 2);
        Go(match, Cat, MidfieldZ);
        match.Advance(1);
        Assert.Equal(3, CarrierOf(match, "flagA"));
        Go(match, Cat, Home);
        match.Until(Bob, IsOver, atMost: 8);
        Assert.Equal(("Victory", 3, 3), (match[Ann].Ask(Result), match[Ann].Ask(FlagReturner), match[Cat].Ask(FlagReturner)));
    }

    [Fact]
    public void Flag_taken_from_a_wreck_right_after_a_jump_wins_the_battle()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Until(Ann, HasFlag, atMost: 6);
        match[Bob].Do(DestroyVehicle, 1);
        match.Advance(1);
        match[Cat].Do(JumpToAnn);
        match.Until(Cat, HasFlag, atMost: 2);
        match.Advance(2);
        Go(match, Cat, Home);
        match.Until(Cat, IsOver, atMost: 8);
        match.Advance(1);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.Ask(Result));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void Flag_returns_home_when_its_carrier_leaves_but_stays_on_a_wreck(bool isDestroyed, int holder)
    {
        using var match = new Match([TankId, TankId, TankId, TankId], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Advance(5);
        Assert.Equal(1, CarrierOf(match, "flagB"));
        if (isDestroyed) match[Bob].Do(DestroyVehicle, 1);
        match.Advance(1);
        match[Ann].Do(Leave);
        match.Advance(9);
        Assert.Equal((holder, holder != 0), (match[Cat].Ask(CarrierOfB), match[Bob].Ask(IsFlagAway)));
    }

    [Fact]
    public void Player_who_leaves_the_battle_beside_a_flag_does_not_block_it()
    {
        using var match = new Match([TankId, TankId, TankId], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Advance(2);
        match[Ann].Do(Leave);
        match.Advance(2);
        Go(match, Cat, Enemies);
        match.Until(Cat, HasFlag, atMost: 6);
    }

    [Fact]
    public void Player_with_a_frozen_game_beside_a_flag_does_not_block_it()
    {
        using var match = new Match([TankId, TankId, TankId], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Advance(2);
        Go(match, Cat, Enemies);
        match.Advance(6, asleep: Ann);
        Assert.True(match[Cat].Ask(HasFlag));
    }

    [Fact]
    public void Flag_can_be_taken_from_the_wreck_of_a_carrier_who_had_reconnected()
    {
        using var match = new Match([TankId, TankId, TankId], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Until(Ann, HasFlag, atMost: 6);
        match[Ann].Do(CutConnection);
        match.Until(Ann, IsReconnecting, atMost: 10);
        match.Until(Ann, IsBack, atMost: 10);
        match.Advance(7);
        match[Bob].Do(DestroyVehicle, 1);
        match.Advance(1);
        Go(match, Bob, Enemies);
        match.Until(Bob, IsFlagHome, atMost: 4);
    }

    [Fact]
    public void Progress_in_taking_a_flag_is_reset_when_the_player_drives_away()
    {
        using var field = new Battlefield();
        AddFlags();
        var thief = field.AddVehicle(Tanks.Mosquito, x: 562, z: MidfieldZ);
        field.Begin(thief);
        Stay(Enemies, 3);
        Stay(MidfieldZ, 2);
        Stay(Enemies, 3);
        Assert.Null(Objectives.Flags[1].Carrier);
        Stay(Enemies, 1.5);
        Assert.Equal(thief, Objectives.Flags[1].Carrier);

        void Stay(float z, double seconds)
        {
            thief.Node.Position = thief.Node.Position with { Z = z };
            field.Advance(seconds);
        }
    }

    [Fact]
    public void Warning_is_shown_each_time_the_base_is_attacked()
    {
        using var field = new Battlefield(hasScreen: true);
        AddBases();
        var enemy = field.AddVehicle(Tanks.Mosquito, x: 562, z: MidfieldZ, isMine: false, isTeamA: false);
        field.Begin(field.AddVehicle(Tanks.Mosquito), enemy);
        field.Advance(4);
        for (var times = 0; times < 2; times++)
        {
            enemy.Node.Position = enemy.Node.Position with { Z = Home };
            field.Advance(1);
            Assert.Equal(Words.OurBaseAttacked.ToString(), GameGuiManager.Instance!.SecondaryBaseProgressbar!.StatusLabel!.Text);
            enemy.Node.Position = enemy.Node.Position with { Z = MidfieldZ };
            field.Advance(1);
            Assert.False(GameGuiManager.Instance.SecondaryBaseProgressbar.ShowNow);
        }
    }

    [Fact]
    public void Taking_a_flag_while_being_destroyed_is_not_treated_as_cheating()
    {
        using var match = new Match([TankId, TankId, TankId], delay: 0.2, furnish: AddFlags);
        Go(match, Bob, Home);
        match.Until(Bob, HasNearlyTakenA, atMost: 6);
        match[Ann].Do(DestroyVehicle, 2);
        match.Advance(2);
        Assert.Equal(0, match[Ann].Ask(CarrierOfA));
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Base_is_captured_by_players_who_stay_in_it()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], loss: 0.1, delay: 0.08, furnish: AddBases);
        Go(match, Ann, Enemies);
        match.Advance(14.2); // a fifth of the 70 seconds that a capture takes
        Assert.All(match.Ask(RestOfBaseB), static left => Assert.Equal(0.8f, left, tolerance: 0.02f));
        match[Bob].Do(HitVehicle, 1); // each hit reduces the capture progress by about 0.1
        match.Advance(1);
        Assert.All(match.Ask(RestOfBaseB), static left => Assert.Equal(0.885f, left, tolerance: 0.025f));
        match[Bob].Do(HitVehicle, 1);
        match.Advance(1);
        Assert.All(match.Ask(RestOfBaseB), static left => Assert.Equal(0.97f, left, tolerance: 0.025f));
        Go(match, Cat, Enemies);
        match.Advance(10);
        Go(match, Ann, MidfieldZ);
        match.Advance(1.5);
        Assert.InRange(match[Dan].Ask(RestOfBaseB), 0.8f, 0.87f); // a player who leaves the base loses all their progress
        Assert.Equal(0, match[Cat].Ask(PointsSentByAnn)); // otherwise Ann would be paid for progress that she has lost
        match[Dan].Do(CutConnection);
        Go(match, Ann, Enemies);
        Go(match, Bob, Home);
        match.Until(Ann, IsOver, atMost: 40);
        match.Until(Dan, IsOver, atMost: 20);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.Ask(Result));
        Assert.Equal(match[Ann].Ask(CaptureShares), match[Cat].Ask(CaptureShares));
        Assert.InRange(match[Ann].Ask(CaptureShares) / 1000, 30, 50);
        Assert.Equal(0, match[Bob].Ask(BobsCaptureShare)); // nobody captured the other base
    }

    [Fact]
    public void All_players_see_the_same_capture_progress_under_fire()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], delay: 0.1, furnish: AddBases);
        Go(match, Ann, Enemies);
        match.Advance(50);
        for (var pair = 0; pair < 5; pair++)
        {
            match[Bob].Do(HitVehicle, 1);
            match.Advance(0.3); // some games process both hits in the same update of the base
            match[Dan].Do(HitVehicle, 1);
            match.Advance(2.1);
            var left = match.Ask(RestOfBaseB);
            Assert.InRange(left.Max() - left.Min(), 0, 0.03f); // the players' values used to differ by up to 0.2
        }
    }

    [Fact]
    public void Capture_progress_cannot_be_forged_by_ignoring_hits()
    {
        using var match = new Match([TankId, TankId, TankId], furnish: AddBases);
        Go(match, Ann, Enemies);
        for (var hits = 0; hits < 8; hits++)
        {
            match[Bob].Do(HitVehicle, 1);
            match.Advance(3);
        }
        match[Ann].Do(ClaimWholeCapture);
        match.Advance(0.6);
        Assert.InRange(match[Bob].Ask(RestOfBaseB), 0.8f, 1);
    }

    [Fact]
    public void Player_sees_the_current_capture_progress_after_their_game_was_frozen()
    {
        using var match = new Match([TankId, TankId], furnish: AddBases);
        Go(match, Ann, Enemies);
        match.Advance(3);
        match.Advance(45, asleep: Bob);
        match[Bob].Step(45);
        match.Advance(6);
        Assert.Equal(match[Ann].Ask(RestOfBaseB), match[Bob].Ask(RestOfBaseB), tolerance: 0.03f);
        match.Until(Bob, IsOver, atMost: 20);
    }

    [Fact]
    public void Base_that_was_not_captured_pays_no_reward()
    {
        using var match = new Match([TankId, TankId, TankId], furnish: AddBases);
        Go(match, Ann, Enemies);
        match.Advance(5);
        match[Ann].Do(HitEnemies, 100_000);
        match.Until(Ann, IsOver, atMost: 5);
        Assert.Equal(("Victory", 0), (match[Ann].Ask(Result), match[Ann].Ask(CaptureShares)));
    }

    private static int CarrierOf(Match match, string flag)
    {
        Func<int> holder = flag == "flagA" ? CarrierOfA : CarrierOfB;
        return Assert.Single(match.Ask(holder).Distinct());
    }

    private static void Go(Match match, int player, float z) => match[player].Do(MoveVehicleTo, z);

    private static void JumpToAnn()
    {
        var place = Battle.GetTankTransformByPlayerId(1)!.Position + new Vector3(4, 0.3f, 0);
        Own.ParametersController!.MoveToPosition(place, Own.Node.Position);
    }

    private static CtfManager Objectives => CtfManager.Instance!;
    private static int CarrierOfA() => Objectives.Flags[0].Carrier?.PlayerId ?? 0;
    private static int CarrierOfB() => Objectives.Flags[1].Carrier?.PlayerId ?? 0;
    private static bool IsFlagAway() => Objectives.Flags[1].Carrier != null;
    private static bool IsFlagHome() => !IsFlagAway();
    private static bool IsBack() => !IsReconnecting();
    private static bool HasNearlyTakenA() => Objectives.Flags[0].TakingProgress > 0.94f;
    private static bool HasFlag() => Objectives.Flags[1].Carrier is { isMine: true };
    private static float MetresBetweenFlags() =>
        Vector3.Distance(Objectives.Flags[0].Flag.Position, Objectives.Flags[1].Flag.Position);
    private static float RestOfBaseB() => Objectives.Bases[1].BaseCapturedValue;
    private static void Leave() => GameNetManager.Instance!.LeaveTheGame();

    private static void DestroyVehicle(int playerId)
    {
        while (!Battle.GetTankControllerByPlayerId(playerId)!.IsDestroyed) HitVehicle(playerId, 300);
    }

    private static void HitVehicle(int playerId) => HitVehicle(playerId, 5);
    private static void HitVehicle(int playerId, int hitPoints) =>
        Battle.LocalTankHitTank(Own, Battle.GetTankControllerByPlayerId(playerId)!, hitPoints, engine_hitted: false);

    private static string Result() => GameStats.Instance.GameResult.ToString();
    private static int FlagCapturer() => FindTeammate(static player => player.HasCapturedEnemyFlag);
    private static int FlagReturner() => FindTeammate(static player => player.HasReturnedYouFlag);
    private static int FindTeammate(Func<PlayerStats, bool> isIt) => GameStats.Instance.GetMyTeamPlayers().Single(isIt).PlayerId;

    /// <summary>Ann's and Cat's percentages of the capture in one number: Ann's times 1000 plus Cat's.</summary>
    private static int CaptureShares() => CapturePercentOf(player: 1) * 1000 + CapturePercentOf(player: 3);
    private static int BobsCaptureShare() => CapturePercentOf(player: 2);
    private static void ClaimWholeCapture() => RoomPropsManager.Instance!.SaveCapturePoints(playerId: 1, points: 100);
    private static int PointsSentByAnn() => RoomPropsManager.GetCapturePoints(1);
    private static int CapturePercentOf(int player) => GameStats.Instance.GetPlayerStats(player).CapturedPoints;
}
