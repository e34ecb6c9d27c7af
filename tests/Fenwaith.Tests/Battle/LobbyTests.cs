namespace Fenwaith.Tests;

[ExpectsErrors(LobbyWorld.NoAccounts)]
[Trait("Category", "Slow")]
public sealed class LobbyTests
{
    private static string[] Names(int count) => [.. new[] { "Ann", "Bob", "Cid", "Dan" }.Take(count)];

    /// <summary>Ann, her mate Bob, and a stranger.</summary>
    private static LobbyWorld GatherPlatoon()
    {
        var world = new LobbyWorld(3);
        world[0].Do(LobbySide.JoinMate, 1);
        world[1].Do(LobbySide.JoinMate, 0);
        for (var i = 0; i < 3; i++) world.Play(i);
        world.Until(LobbySide.ReadsThatOthersCome, atMost: 10);
        return world;
    }

    [Fact]
    public void Who_presses_play_at_the_same_time_meets_and_bots_take_the_other_places()
    {
        using var world = new LobbyWorld(3);
        world.Play(0);
        world.Play(1);
        world.Advance(9);
        world.Play(2); // later, but in time
        world.Until(LobbySide.IsInBattle, atMost: 30);
        world.Advance(1);
        var lists = world.Ask(LobbySide.List);
        Assert.Single(lists.Distinct());
        Assert.Equal(12, lists[0].Split('\n').Length);
        Assert.All(Names(3), name => Assert.Contains(name, lists[0], StringComparison.Ordinal));
        Assert.Equal([12, 12, 12], world.Ask(LobbySide.CountVehicles));
    }

    [Fact]
    public void Friends_who_have_a_server_to_themselves_fight_as_soon_as_all_are_there()
    {
        using var world = new LobbyWorld(3);
        world.KnowEachOther();
        for (var battle = 0; battle < 2; battle++)
        {
            for (var i = 0; i < 3; i++) world.Play(i);
            world.Advance(1);
            world.Until(LobbySide.IsInBattle, atMost: 9); // most of it is the search for their accounts
            world.Advance(1);
            Assert.Equal([12, 12, 12], world.Ask(LobbySide.CountVehicles));
        }
    }

    [Fact]
    public void What_quicker_players_send_waits_for_those_who_still_load()
    {
        using var world = new LobbyWorld(3);
        for (var i = 0; i < 3; i++) world.Play(i);
        world.Until(LobbySide.IsFull, atMost: 30);
        world.Advance(6, asleep: 2);
        Assert.Equal([true, true, false], world.Ask(LobbySide.IsInBattle));
        world.Advance(1);
        Assert.Equal([12, 12, 12], world.Ask(LobbySide.CountVehicles));
    }

    [Fact]
    public void When_the_bots_host_leaves_during_the_start_another_player_brings_them()
    {
        using var world = new LobbyWorld(3);
        for (var i = 0; i < 3; i++) world.Play(i);
        world.Until(LobbySide.IsFull, atMost: 30);
        world.Advance(0.2, asleep: 0);
        world[0].Do(LobbySide.Leave);
        world.Advance(6);
        Assert.Equal([11, 11], world.Ask(LobbySide.CountVehicles)[1..]);
    }

    [Fact]
    public void Nobody_can_begin_without_the_others()
    {
        using var world = new LobbyWorld(2);
        world.Play(0);
        world.Play(1);
        world.Until(LobbySide.HasCompany, atMost: 10);
        world[0].Do(LobbySide.StartAlone);
        world.Until(LobbySide.IsInBattle, atMost: 30);
        Assert.Single(world.Ask(LobbySide.Room).Distinct());
    }

    [Fact]
    public void Who_comes_with_a_platoon_when_the_room_has_just_begun_finds_another_battle()
    {
        using var world = new LobbyWorld(2);
        world.Play(0);
        world.Play(1);
        world.Until(LobbySide.HasCompany, atMost: 10);
        world[1].Do(LobbySide.StepOut);
        world[1].Do(LobbySide.TakeNameOfMenu);
        world.Until(LobbySide.IsInBattle, atMost: 30, player: 0);
        world[1].Do(LobbySide.ComeWithPlatoon);
        world.Until(LobbySide.IsInBattle, atMost: 30);
        Assert.Equal(2, world.Ask(LobbySide.Room).Distinct().Count());
    }

    [Theory]
    [InlineData(false)] // he has lost the line
    [InlineData(false, 15)] // for so long that others would fight bots by now
    [InlineData(true)] // his lobby opens too slowly
    public void Whoever_misses_the_battle_of_his_mate_is_in_no_other_one(bool isSlow, double secondsMore = 0)
    {
        using var world = new LobbyWorld(2);
        for (var i = 0; i < 2; i++)
        {
            world[i].Do(LobbySide.JoinPlatoon);
            world.Play(i);
        }
        world.Until(LobbySide.HasCompany, atMost: 10);
        if (isSlow)
        {
            world[1].Do(LobbySide.StepOut);
            world[1].Do(LobbySide.TakeNameOfMenu);
        }
        else
        {
            world[1].Do(MatchSide.CutConnection);
            world[1].Do(MatchSide.BreakLine, true);
        }
        world.Until(LobbySide.IsInBattle, atMost: 30, player: 0);
        world.Advance(secondsMore);
        if (isSlow) world[1].Do(LobbySide.ComeWithPlatoon);
        else world[1].Do(MatchSide.BreakLine, false);
        world.Until(LobbySide.IsBackInMenu, atMost: 10, player: 1);
    }

    [Fact]
    public void Whose_mate_leaves_the_waiting_room_reads_it_until_he_is_back()
    {
        using var world = GatherPlatoon();
        world[1].Do(LobbySide.Leave);
        world.Until(LobbySide.ReadsThatMateIsGone, atMost: 4, player: 0);
        world.Play(1);
        world.Until(LobbySide.ReadsThatOthersCome, atMost: 9, player: 0);
        Assert.True(world[0].Ask(LobbySide.HasCompany));
    }

    [Fact]
    public void Friends_read_how_to_fight_side_by_side_unless_they_do_so_already()
    {
        using var friends = new LobbyWorld(2);
        friends.Play(0);
        friends.Play(1);
        friends.Until(LobbySide.ReadsOfPlatoons, atMost: 10);
        using var platoon = GatherPlatoon();
        platoon.Advance(0.1);
        Assert.Equal([false, false, false], platoon.Ask(LobbySide.ReadsOfPlatoons)); // nor the stranger beside them
    }

    [Fact]
    public void Nobody_misses_a_mate_who_changes_his_connection_or_a_stranger_who_leaves()
    {
        using var world = GatherPlatoon();
        world[1].Do(MatchSide.CutConnection);
        world[2].Do(LobbySide.Leave);
        for (var i = 0; i < 80; i++)
        {
            world.Advance(0.1);
            Assert.True(world[0].Ask(LobbySide.ReadsThatOthersCome));
        }
        Assert.True(world[1].Ask(LobbySide.HasCompany));
    }

    [Fact]
    public void Whose_place_beside_his_mate_is_taken_goes_back_to_the_menu_too()
    {
        using var world = new LobbyWorld(1);
        world[0].Do(LobbySide.JoinPlatoon);
        world.Play(0);
        world.Until(LobbySide.IsInRoom, atMost: 10);
        world[0].Do(LobbySide.FindRoomFull);
        world.Until(LobbySide.IsBackInMenu, atMost: 2);
    }

    [Fact]
    public void The_battle_waits_for_the_vehicle_of_who_comes_from_the_menu_but_not_for_ever()
    {
        using var world = new LobbyWorld(2);
        world.Play(0);
        world.Play(1);
        world.Until(LobbySide.HasCompany, atMost: 10);
        world.Advance(12);
        world[1].Do(LobbySide.TakeNameOfMenu);
        world.Until(LobbySide.IsFull, atMost: 5);
        world.Advance(1);
        Assert.Equal([false, false], world.Ask(LobbySide.IsInBattle));
        world.Until(LobbySide.IsInBattle, atMost: 10, player: 0);
        Assert.Equal(11, world[0].Ask(LobbySide.List).Split('\n').Length);
    }

    [Fact]
    public void A_clans_team_meets_again_after_the_server_was_away()
    {
        using var world = new LobbyWorld(2);
        world.GoToWar(0);
        world.GoToWar(1);
        world.Until(LobbySide.IsInWar, atMost: 10);
        world.IsServerThere = false;
        world.Advance(45); // others would fight alone by now
        Assert.Equal([true, true], world.Ask(LobbySide.HasNoRoom));
        world.IsServerThere = true;
        world.Until(LobbySide.IsInWar, atMost: 15);
        world.Until(LobbySide.HasCompany, atMost: 5);
    }

    [Fact]
    public void A_clans_team_meets_again_although_each_finds_back_by_himself()
    {
        using var world = new LobbyWorld(2);
        world.GoToWar(0);
        world.GoToWar(1);
        world.Until(LobbySide.HasCompany, atMost: 10);
        world.Advance(40);
        foreach (var player in (int[])[0, 1])
        {
            world[player].Do(MatchSide.BreakLine, true);
            world[player].Do(MatchSide.CutConnection);
        }
        world.Advance(17); // the war's time has come
        world[0].Do(MatchSide.BreakLine, false);
        world.Advance(5);
        world[1].Do(MatchSide.BreakLine, false);
        world.Until(LobbySide.HasCompany, atMost: 10);
        world.Advance(0.1);
        var left = world.Ask(LobbySide.SecondsLeft).Min();
        Assert.True(left > 1, "They read that the war begins now, and it doesn't.");
        world.Until(LobbySide.IsInBattle, atMost: left + 2);
        Assert.All(world.Ask(LobbySide.List), static list => Assert.Equal(2, list.Split('\n').Length));
    }

    [Fact]
    public void Two_short_absences_of_the_server_part_nobody()
    {
        using var world = new LobbyWorld(2);
        world.Play(0);
        world.Play(1);
        for (var absence = 0; absence < 2; absence++)
        {
            world.Until(LobbySide.HasCompany, atMost: 25);
            world.IsServerThere = false;
            world.Advance(12);
            world.IsServerThere = true;
        }
        world.Until(LobbySide.HasCompany, atMost: 25);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the late one begins the war at that time
    public void Early_and_late_players_read_the_same_time_until_their_war(bool doesFirstLeave)
    {
        using var world = new LobbyWorld(2);
        world.GoToWar(0);
        world.Until(LobbySide.IsInWar, atMost: 10, player: 0);
        world.Advance(20);
        world.GoToWar(1);
        world.Until(LobbySide.HasCompany, atMost: 10);
        world.Advance(1);
        var left = world.Ask(LobbySide.SecondsLeft);
        Assert.Equal(left[0], left[1], tolerance: 1f);
        if (doesFirstLeave) world[0].Do(LobbySide.Leave);
        world.Until(LobbySide.IsInBattle, atMost: left[0] + 3, player: 1);
    }

    [Fact]
    public void A_war_begins_without_somebody_who_has_got_stuck_on_his_way_there()
    {
        using var world = new LobbyWorld(2);
        world.GoToWar(0);
        world.GoToWar(1);
        world.Until(LobbySide.HasCompany, atMost: 10);
        world[1].Do(LobbySide.StepOut);
        world[1].Do(LobbySide.TakeNameOfMenu);
        world.Until(LobbySide.IsInBattle, atMost: 60, player: 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_comes_to_his_war_alone_has_won_it(bool isLineLostAtStart)
    {
        using var world = new LobbyWorld(1, hasContent: true);
        world.GoToWar(0);
        world.Until(LobbySide.IsBattleNear, atMost: 90);
        if (isLineLostAtStart) world[0].Do(MatchSide.CutConnection);
        world.Until(MatchSide.IsOver, atMost: 20);
        Assert.True(world[0].Ask(LobbySide.HasWon));
    }

    [Fact]
    [ExpectsErrors("is in the room already")]
    public void Whoever_is_back_from_a_crash_too_early_may_go_to_his_war_again()
    {
        using var world = new LobbyWorld(2);
        world.GoToWar(0);
        world.Until(LobbySide.IsInWar, atMost: 10, player: 0);
        world.GoToWar(1, name: 0);
        world.Until(LobbySide.MayGoToWar, atMost: 10, player: 1);
    }

    [Fact]
    [ExpectsErrors("this side has its players")]
    public void A_clans_team_stays_when_one_more_comes()
    {
        using var world = new LobbyWorld(7);
        for (var i = 0; i < 6; i++) world.GoToWar(i);
        for (var i = 0; i < 6; i++) world.Until(LobbySide.IsInWar, atMost: 10, player: i);
        world.GoToWar(6);
        world.Until(LobbySide.IsTurnedAway, atMost: 10, player: 6);
        world.Advance(1);
        Assert.Equal([true, true, true, true, true, true, false], world.Ask(LobbySide.IsInWar));
    }

    [Fact]
    public void Who_comes_after_the_start_gets_a_battle_of_his_own()
    {
        using var world = new LobbyWorld(2);
        world.Play(0);
        world.Until(LobbySide.IsInBattle, atMost: 30, player: 0);
        world.Play(1);
        world.Until(LobbySide.IsInBattle, atMost: 30);
        Assert.Equal(2, world.Ask(LobbySide.Room).Distinct().Count());
    }
}
