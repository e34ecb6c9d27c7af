using Fenwaith.Game;
using static Fenwaith.Tests.MatchAims;
using static Fenwaith.Tests.MatchSide;

namespace Fenwaith.Tests;

/// <summary>
/// Four players fight over flags and bases on a bad line: one carrier, one capture, one result for all.
/// Ann and Cat play against Bob and Dan.
/// </summary>
[Trait("Category", "Slow")]
public sealed class FlagAndBaseTests
{
    private const int Tank = 10101, Ann = 0, Bob = 1, Cat = 2, Dan = 3;
    private const float Away = 490;

    [Fact]
    public void A_flag_has_one_carrier_and_wins_for_one_side()
    {
        using var match = new Match([Tank, Tank, Tank, Tank], loss: 0.1, delay: 0.08, furnish: AddFlags);
        Go(match, Ann, Enemies);
        Go(match, Cat, Enemies);
        match.Until(Bob, IsFlagAway, atMost: 6);
        match.Advance(1);
        var carrier = Holder(match, "flagB");
        Assert.Contains(carrier, (int[])[1, 3]);

        // Its wreck keeps it; of two who reach it at the same moment one gets it.
        Go(match, Ann, Away);
        Go(match, Cat, Away);
        match.Advance(1);
        match[Bob].Do(Destroy, carrier);
        match.Advance(1);
        Assert.Equal(carrier, Holder(match, "flagB"));
        var (friend, friendId) = carrier == 1 ? (Cat, 3) : (Ann, 1);
        Go(match, friend, Away + 2);
        Go(match, Bob, Away - 2);
        match.Advance(2);
        Assert.Contains(Holder(match, "flagB"), (int[])[friendId, 2]);

        // Whoever has it now: the defender would bring it home, so he falls too.
        if (Holder(match, "flagB") == 2)
        {
            match[friend].Do(Destroy, 2);
            match.Until(friend, HasFlag, atMost: 4);
        }
        match[Dan].Do(CutConnection);
        Go(match, friend, Home);
        match.Until(friend, IsOver, atMost: 8);
        Assert.InRange(match[friend].Ask(MetresBetweenFlags), 1, 2); // side by side, so that both are seen
        match.Until(Dan, IsOver, atMost: 20);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.Ask(Result));
        Assert.Equal((friendId, friendId), (match[Ann].Ask(Deliverer), match[Cat].Ask(Deliverer)));
    }

    [Fact]
    public void Who_brings_the_own_flag_back_is_credited_and_nobody_wins_without_it()
    {
        using var match = new Match([Tank, Tank, Tank, Tank], furnish: AddFlags);
        Go(match, Ann, Enemies);
        Go(match, Bob, Home);
        match.Advance(5);
        Assert.Equal((1, 2), (Holder(match, "flagB"), Holder(match, "flagA")));
        Go(match, Ann, Home);
        Go(match, Bob, Away);
        match.Advance(6);
        Assert.False(match[Ann].Ask(IsOver));
        match[Ann].Do(Destroy, 2);
        Go(match, Cat, Away);
        match.Advance(1);
        Assert.Equal(3, Holder(match, "flagA"));
        Go(match, Cat, Home);
        match.Until(Bob, IsOver, atMost: 8);
        Assert.Equal(("Victory", 3, 3), (match[Ann].Ask(Result), match[Ann].Ask(Returner), match[Cat].Ask(Returner)));
    }

    [Fact]
    public void Whoever_jumps_to_a_wreck_and_takes_its_flag_at_once_wins_for_all()
    {
        using var match = new Match([Tank, Tank, Tank, Tank], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Until(Ann, HasFlag, atMost: 6);
        match[Bob].Do(Destroy, 1);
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
    public void A_flag_goes_home_without_its_carrier_but_stays_on_a_wreck(bool isDestroyed, int holder)
    {
        using var match = new Match([Tank, Tank, Tank, Tank], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Advance(5);
        Assert.Equal(1, Holder(match, "flagB"));
        if (isDestroyed) match[Bob].Do(Destroy, 1);
        match.Advance(1);
        match[Ann].Do(Leave);
        match.Advance(9);
        Assert.Equal((holder, holder != 0), (match[Cat].Ask(HolderOfB), match[Bob].Ask(IsFlagAway)));
    }

    [Fact]
    public void Who_leaves_the_battle_beside_a_flag_does_not_keep_it_from_his_mates()
    {
        using var match = new Match([Tank, Tank, Tank], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Advance(2);
        match[Ann].Do(Leave);
        match.Advance(2);
        Go(match, Cat, Enemies);
        match.Until(Cat, HasFlag, atMost: 6);
    }

    [Fact]
    public void Whose_game_stands_still_beside_a_flag_does_not_keep_it_from_his_mates()
    {
        using var match = new Match([Tank, Tank, Tank], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Advance(2);
        Go(match, Cat, Enemies);
        match.Advance(6, asleep: Ann);
        Assert.True(match[Cat].Ask(HasFlag));
    }

    [Fact]
    public void A_flag_whose_carrier_was_away_for_a_moment_can_be_taken_from_his_wreck()
    {
        using var match = new Match([Tank, Tank, Tank], furnish: AddFlags);
        Go(match, Ann, Enemies);
        match.Until(Ann, HasFlag, atMost: 6);
        match[Ann].Do(CutConnection);
        match.Until(Ann, IsAway, atMost: 10);
        match.Until(Ann, IsBack, atMost: 10);
        match.Advance(7);
        match[Bob].Do(Destroy, 1);
        match.Advance(1);
        Go(match, Bob, Enemies);
        match.Until(Bob, IsFlagHome, atMost: 4);
    }

    [Fact]
    public void Who_leaves_a_flag_before_he_has_it_begins_anew()
    {
        using var field = new Battlefield();
        AddFlags();
        var thief = field.Bring(Tanks.Mosquito, x: 562, z: Away);
        field.Begin(thief);
        Stay(Enemies, 3);
        Stay(Away, 2);
        Stay(Enemies, 3);
        Assert.Null(Aims.Flags[1].Carrier);
        Stay(Enemies, 1.5);
        Assert.Equal(thief, Aims.Flags[1].Carrier);

        void Stay(float z, double seconds)
        {
            thief.Node.Position = thief.Node.Position with { Z = z };
            field.Advance(seconds);
        }
    }

    [Fact]
    public void Whose_base_is_attacked_reads_so_each_time()
    {
        using var field = new Battlefield(hasScreen: true);
        AddBases();
        var enemy = field.Bring(Tanks.Mosquito, x: 562, z: Away, isMine: false, isTeamA: false);
        field.Begin(field.Bring(Tanks.Mosquito), enemy);
        field.Advance(4);
        for (var times = 0; times < 2; times++)
        {
            enemy.Node.Position = enemy.Node.Position with { Z = Home };
            field.Advance(1);
            Assert.Equal(Words.OurBaseAttacked.ToString(), GameGuiManager.Instance!.SecondaryBaseProgressbar!.News!.Text);
            enemy.Node.Position = enemy.Node.Position with { Z = Away };
            field.Advance(1);
            Assert.False(GameGuiManager.Instance.SecondaryBaseProgressbar.ShowNow);
        }
    }

    [Fact]
    public void Who_takes_a_flag_before_he_hears_that_he_is_destroyed_is_no_cheat()
    {
        using var match = new Match([Tank, Tank, Tank], delay: 0.2, furnish: AddFlags);
        Go(match, Bob, Home);
        match.Until(Bob, HasNearlyTakenA, atMost: 6);
        match[Ann].Do(Destroy, 2);
        match.Advance(2);
        Assert.Equal(0, match[Ann].Ask(HolderOfA));
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void A_base_falls_to_those_who_stay_in_it()
    {
        using var match = new Match([Tank, Tank, Tank, Tank], loss: 0.1, delay: 0.08, furnish: AddBases);
        Go(match, Ann, Enemies);
        match.Advance(14.2);
        Assert.All(match.Ask(LeftOfB), static left => Assert.Equal(0.8f, left, tolerance: 0.02f)); // a fifth of 70 s
        match[Bob].Do(Hit, 1);
        match.Advance(1);
        Assert.All(match.Ask(LeftOfB), static left => Assert.Equal(0.885f, left, tolerance: 0.025f)); // a tenth is back
        match[Bob].Do(Hit, 1);
        match.Advance(1);
        Assert.All(match.Ask(LeftOfB), static left => Assert.Equal(0.97f, left, tolerance: 0.025f)); // with each hit
        Go(match, Cat, Enemies);
        match.Advance(10);
        Go(match, Ann, Away);
        match.Advance(1.5);
        Assert.InRange(match[Dan].Ask(LeftOfB), 0.8f, 0.87f); // who leaves gives all of it back
        Assert.Equal(0, match[Cat].Ask(ToldByAnn)); // or she would be paid for it
        match[Dan].Do(CutConnection);
        Go(match, Ann, Enemies);
        Go(match, Bob, Home);
        match.Until(Ann, IsOver, atMost: 40);
        match.Until(Dan, IsOver, atMost: 20);
        Assert.Equal(["Victory", "Defeat", "Victory", "Defeat"], match.Ask(Result));
        Assert.Equal(match[Ann].Ask(Shares), match[Cat].Ask(Shares));
        Assert.InRange(match[Ann].Ask(Shares) / 1000, 30, 50);
        Assert.Equal(0, match[Bob].Ask(BobsShare)); // the other base has not fallen
    }

    [Fact]
    public void All_see_the_same_of_a_base_that_is_taken_under_fire()
    {
        using var match = new Match([Tank, Tank, Tank, Tank], delay: 0.1, furnish: AddBases);
        Go(match, Ann, Enemies);
        match.Advance(50);
        for (var pair = 0; pair < 5; pair++)
        {
            match[Bob].Do(Hit, 1);
            match.Advance(0.3); // for some both come within one look at the base
            match[Dan].Do(Hit, 1);
            match.Advance(2.1);
            var left = match.Ask(LeftOfB);
            Assert.InRange(left.Max() - left.Min(), 0, 0.03f); // up to 0.2 had been between them
        }
    }

    [Fact]
    public void Nobody_takes_a_base_by_leaving_out_his_enemies_hits()
    {
        using var match = new Match([Tank, Tank, Tank], furnish: AddBases);
        Go(match, Ann, Enemies);
        for (var hits = 0; hits < 8; hits++)
        {
            match[Bob].Do(Hit, 1);
            match.Advance(3);
        }
        match[Ann].Do(ClaimAll);
        match.Advance(0.6);
        Assert.InRange(match[Bob].Ask(LeftOfB), 0.8f, 1);
    }

    [Fact]
    public void Whose_game_stood_still_while_a_base_was_taken_sees_what_is_left_of_it()
    {
        using var match = new Match([Tank, Tank], furnish: AddBases);
        Go(match, Ann, Enemies);
        match.Advance(3);
        match.Advance(45, asleep: Bob);
        match[Bob].Step(45);
        match.Advance(6);
        Assert.Equal(match[Ann].Ask(LeftOfB), match[Bob].Ask(LeftOfB), tolerance: 0.03f);
        match.Until(Bob, IsOver, atMost: 20);
    }

    [Fact]
    public void A_base_that_has_not_fallen_pays_nobody()
    {
        using var match = new Match([Tank, Tank, Tank], furnish: AddBases);
        Go(match, Ann, Enemies);
        match.Advance(5);
        match[Ann].Do(HitEnemies, 100_000);
        match.Until(Ann, IsOver, atMost: 5);
        Assert.Equal(("Victory", 0), (match[Ann].Ask(Result), match[Ann].Ask(Shares)));
    }

    private static int Holder(Match match, string flag)
    {
        Func<int> holder = flag == "flagA" ? HolderOfA : HolderOfB;
        return Assert.Single(match.Ask(holder).Distinct());
    }

    private static void Go(Match match, int player, float z) => match[player].Do(GoTo, z);

    private static void JumpToAnn()
    {
        var place = Battle.GetTankTransformByPlayerId(1)!.Position + new Vector3(4, 0.3f, 0);
        Own.ParametersController!.MoveToPosition(place, Own.Node.Position);
    }

    private static CtfManager Aims => CtfManager.Instance!;
    private static int HolderOfA() => Aims.Flags[0].Carrier?.PlayerId ?? 0;
    private static int HolderOfB() => Aims.Flags[1].Carrier?.PlayerId ?? 0;
    private static bool IsFlagAway() => Aims.Flags[1].Carrier != null;
    private static bool IsFlagHome() => !IsFlagAway();
    private static bool IsBack() => !IsAway();
    private static bool HasNearlyTakenA() => Aims.Flags[0].Taken > 0.94f;
    private static bool HasFlag() => Aims.Flags[1].Carrier is { isMine: true };
    private static float MetresBetweenFlags() => Vector3.Distance(Aims.Flags[0].Flag.Position, Aims.Flags[1].Flag.Position);
    private static float LeftOfB() => Aims.Bases[1].BaseCapturedValue;
    private static void Leave() => GameNetManager.Instance!.LeaveTheGame();

    private static void Destroy(int playerId)
    {
        while (!Battle.GetTankControllerByPlayerId(playerId)!.IsDestroyed) Hit(playerId, 300);
    }

    private static void Hit(int playerId) => Hit(playerId, 5);
    private static void Hit(int playerId, int hitPoints) =>
        Battle.LocalTankHitTank(Own, Battle.GetTankControllerByPlayerId(playerId)!, hitPoints, engine_hitted: false);

    private static string Result() => GameStats.Instance.GameResult.ToString();
    private static int Deliverer() => Teammate(static player => player.HasCapturedEnemyFlag);
    private static int Returner() => Teammate(static player => player.HasReturnedYouFlag);
    private static int Teammate(Func<PlayerStats, bool> isIt) => GameStats.Instance.GetMyTeamPlayers().Single(isIt).PlayerId;

    /// <summary>Ann's percent of the base, and then Cat's.</summary>
    private static int Shares() => PercentOf(player: 1) * 1000 + PercentOf(player: 3);
    private static int BobsShare() => PercentOf(player: 2);
    private static void ClaimAll() => RoomPropsManager.Instance!.SaveCapturePoints(playerId: 1, points: 100);
    private static int ToldByAnn() => RoomPropsManager.GetCapturePoints(1);
    private static int PercentOf(int player) => GameStats.Instance.GetPlayerStats(player).CapturedPoints;
}
