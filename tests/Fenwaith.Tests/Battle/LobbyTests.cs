namespace Fenwaith.Tests;

[ExpectsErrors(LobbyWorld.NoAccounts)]
[Trait("Category", "Slow")]
public sealed class LobbyTests
{
    private static string[] Names(int count) => [.. new[] { "Ann", "Bob", "Cid", "Dan" }.Take(count)];

    /// <summary>Opens a lobby with Ann and Bob, who form a platoon, and Cid, who doesn't belong to it.</summary>
    private static LobbyWorld CreatePlatoonAndStranger()
    {
        var world = new LobbyWorld(3);
        world[0].Do(LobbyActions.JoinPlatoonWith, 1);
        world[1].Do(LobbyActions.JoinPlatoonWith, 0);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.Until(LobbyActions.ShowsWaitingForPlayers, atMost: 10);
        return world;
    }

    [Fact]
    public void Players_who_search_at_the_same_time_meet_and_bots_fill_the_free_slots()
    {
        using var world = new LobbyWorld(3);
        world.EnterLobby(0);
        world.EnterLobby(1);
        world.Advance(9);
        world.EnterLobby(2); // joins later, but still in time for the battle
        world.Until(LobbyActions.IsInBattle, atMost: 30);
        world.Advance(1);
        var lists = world.Ask(LobbyActions.GetStartingList);
        Assert.Single(lists.Distinct());
        Assert.Equal(12, lists[0].Split('\n').Length);
        Assert.All(Names(3), name => Assert.Contains(name, lists[0], StringComparison.Ordinal));
        Assert.Equal([12, 12, 12], world.Ask(LobbyActions.CountVehicles));
    }

    [Fact]
    public void Friends_alone_on_a_server_start_as_soon_as_all_have_joined()
    {
        using var world = new LobbyWorld(3);
        world.MeetInMenu();
        for (var battle = 0; battle < 2; battle++)
        {
            for (var i = 0; i < 3; i++) world.EnterLobby(i);
            world.Advance(1);
            world.Until(LobbyActions.IsInBattle, atMost: 9); // includes the time for which the game looks for an account server
            world.Advance(1);
            Assert.Equal([12, 12, 12], world.Ask(LobbyActions.CountVehicles));
        }
    }

    [Fact]
    public void Player_who_loads_slowly_still_sees_all_vehicles()
    {
        using var world = new LobbyWorld(3);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.Until(LobbyActions.IsFull, atMost: 30);
        world.Advance(6, asleep: 2);
        Assert.Equal([true, true, false], world.Ask(LobbyActions.IsInBattle));
        world.Advance(1);
        Assert.Equal([12, 12, 12], world.Ask(LobbyActions.CountVehicles));
    }

    [Fact]
    public void Another_player_hosts_the_bots_when_their_host_leaves_during_the_start()
    {
        using var world = new LobbyWorld(3);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.Until(LobbyActions.IsFull, atMost: 30);
        world.Advance(0.2, asleep: 0);
        world[0].Do(LobbyActions.Leave);
        world.Advance(6);
        Assert.Equal([11, 11], world.Ask(LobbyActions.CountVehicles)[1..]);
    }

    [Fact]
    public void Player_cannot_start_the_battle_without_the_others()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.EnterLobby(1);
        world.Until(LobbyActions.HasOtherPlayers, atMost: 10);
        world[0].Do(LobbyActions.StartAlone);
        world.Until(LobbyActions.IsInBattle, atMost: 30);
        Assert.Single(world.Ask(LobbyActions.Room).Distinct());
    }

    [Fact]
    public void Platoon_that_arrives_after_the_start_finds_another_battle()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.EnterLobby(1);
        world.Until(LobbyActions.HasOtherPlayers, atMost: 10);
        world[1].Do(LobbyActions.LeaveLobbyScene);
        world[1].Do(LobbyActions.UseMenuName);
        world.Until(LobbyActions.IsInBattle, atMost: 30, player: 0);
        world[1].Do(LobbyActions.EnterWithPlatoon);
        world.Until(LobbyActions.IsInBattle, atMost: 30);
        Assert.Equal(2, world.Ask(LobbyActions.Room).Distinct().Count());
    }

    [Theory]
    [InlineData(false)] // the player lost the connection
    [InlineData(false, 15)] // long enough for a lobby to fill up with bots
    [InlineData(true)] // the player's lobby opens too slowly
    public void Player_who_misses_the_platoons_battle_returns_to_the_menu(bool isSlow, double secondsMore = 0)
    {
        using var world = new LobbyWorld(2);
        for (var i = 0; i < 2; i++)
        {
            world[i].Do(LobbyActions.JoinPlatoon);
            world.EnterLobby(i);
        }
        world.Until(LobbyActions.HasOtherPlayers, atMost: 10);
        if (isSlow)
        {
            world[1].Do(LobbyActions.LeaveLobbyScene);
            world[1].Do(LobbyActions.UseMenuName);
        }
        else
        {
            world[1].Do(MatchActions.CutConnection);
            world[1].Do(MatchActions.BlockConnections, true);
        }
        world.Until(LobbyActions.IsInBattle, atMost: 30, player: 0);
        world.Advance(secondsMore);
        if (isSlow) world[1].Do(LobbyActions.EnterWithPlatoon);
        else world[1].Do(MatchActions.BlockConnections, false);
        world.Until(LobbyActions.IsBackInMenu, atMost: 10, player: 1);
    }

    [Fact]
    public void Player_is_notified_when_their_platoon_teammate_leaves_the_lobby()
    {
        using var world = CreatePlatoonAndStranger();
        world[1].Do(LobbyActions.Leave);
        world.Until(LobbyActions.ShowsMateMissing, atMost: 4, player: 0);
        world.EnterLobby(1);
        world.Until(LobbyActions.ShowsWaitingForPlayers, atMost: 9, player: 0);
        Assert.True(world[0].Ask(LobbyActions.HasOtherPlayers));
    }

    [Fact]
    public void Lobby_explains_platoons_only_to_friends_who_are_not_in_one()
    {
        using var friends = new LobbyWorld(2);
        friends.EnterLobby(0);
        friends.EnterLobby(1);
        friends.Until(LobbyActions.ShowsPlatoonAdvice, atMost: 10);
        using var platoon = CreatePlatoonAndStranger();
        platoon.Advance(0.1);
        // Cid doesn't see the explanation either, because the other players are already in a platoon.
        Assert.Equal([false, false, false], platoon.Ask(LobbyActions.ShowsPlatoonAdvice));
    }

    [Fact]
    public void Teammate_is_not_reported_missing_when_they_reconnect_or_a_stranger_leaves()
    {
        using var world = CreatePlatoonAndStranger();
        world[1].Do(MatchActions.CutConnection);
        world[2].Do(LobbyActions.Leave);
        for (var i = 0; i < 80; i++)
        {
            world.Advance(0.1);
            Assert.True(world[0].Ask(LobbyActions.ShowsWaitingForPlayers));
        }
        Assert.True(world[1].Ask(LobbyActions.HasOtherPlayers));
    }

    [Fact]
    public void Platoon_member_returns_to_the_menu_if_the_room_is_full()
    {
        using var world = new LobbyWorld(1);
        world[0].Do(LobbyActions.JoinPlatoon);
        world.EnterLobby(0);
        world.Until(LobbyActions.IsInRoom, atMost: 10);
        world[0].Do(LobbyActions.SimulateFullRoom);
        world.Until(LobbyActions.IsBackInMenu, atMost: 2);
    }

    [Fact]
    public void Battle_waits_only_briefly_for_a_player_whose_lobby_is_not_open_yet()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.EnterLobby(1);
        world.Until(LobbyActions.HasOtherPlayers, atMost: 10);
        world.Advance(12);
        world[1].Do(LobbyActions.UseMenuName);
        world.Until(LobbyActions.IsFull, atMost: 5);
        world.Advance(1);
        Assert.Equal([false, false], world.Ask(LobbyActions.IsInBattle));
        world.Until(LobbyActions.IsInBattle, atMost: 10, player: 0);
        Assert.Equal(11, world[0].Ask(LobbyActions.GetStartingList).Split('\n').Length);
    }

    [Fact]
    public void Clan_team_meets_again_after_a_server_outage()
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.EnterWarLobby(1);
        world.Until(LobbyActions.IsInWarRoom, atMost: 10);
        world.IsServerRunning = false;
        world.Advance(45); // by now, an ordinary lobby would have started a battle without the server
        Assert.Equal([true, true], world.Ask(LobbyActions.HasNoRoom));
        world.IsServerRunning = true;
        world.Until(LobbyActions.IsInWarRoom, atMost: 15);
        world.Until(LobbyActions.HasOtherPlayers, atMost: 5);
    }

    [Fact]
    public void Clan_team_meets_again_when_its_players_reconnect_separately()
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.EnterWarLobby(1);
        world.Until(LobbyActions.HasOtherPlayers, atMost: 10);
        world.Advance(40);
        foreach (var player in (int[])[0, 1])
        {
            world[player].Do(MatchActions.BlockConnections, true);
            world[player].Do(MatchActions.CutConnection);
        }
        world.Advance(17); // the scheduled start of the war has passed
        world[0].Do(MatchActions.BlockConnections, false);
        world.Advance(5);
        world[1].Do(MatchActions.BlockConnections, false);
        world.Until(LobbyActions.HasOtherPlayers, atMost: 10);
        world.Advance(0.1);
        var left = world.Ask(LobbyActions.SecondsLeft).Min();
        Assert.True(left > 1, "The countdown has ended, but the war hasn't begun.");
        world.Until(LobbyActions.IsInBattle, atMost: left + 2);
        Assert.All(world.Ask(LobbyActions.GetStartingList), static list => Assert.Equal(2, list.Split('\n').Length));
    }

    [Fact]
    public void Short_server_outages_do_not_separate_players()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.EnterLobby(1);
        for (var absence = 0; absence < 2; absence++)
        {
            world.Until(LobbyActions.HasOtherPlayers, atMost: 25);
            world.IsServerRunning = false;
            world.Advance(12);
            world.IsServerRunning = true;
        }
        world.Until(LobbyActions.HasOtherPlayers, atMost: 25);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // only the late player is left, and starts the war at the same time
    public void Early_and_late_players_see_the_same_countdown_to_their_war(bool doesFirstLeave)
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.Until(LobbyActions.IsInWarRoom, atMost: 10, player: 0);
        world.Advance(20);
        world.EnterWarLobby(1);
        world.Until(LobbyActions.HasOtherPlayers, atMost: 10);
        world.Advance(1);
        var left = world.Ask(LobbyActions.SecondsLeft);
        Assert.Equal(left[0], left[1], tolerance: 1f);
        if (doesFirstLeave) world[0].Do(LobbyActions.Leave);
        world.Until(LobbyActions.IsInBattle, atMost: left[0] + 3, player: 1);
    }

    [Fact]
    public void War_starts_without_a_player_whose_lobby_never_opens()
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.EnterWarLobby(1);
        world.Until(LobbyActions.HasOtherPlayers, atMost: 10);
        world[1].Do(LobbyActions.LeaveLobbyScene);
        world[1].Do(LobbyActions.UseMenuName);
        world.Until(LobbyActions.IsInBattle, atMost: 60, player: 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_without_opponents_wins_the_clan_war(bool isLineLostAtStart)
    {
        using var world = new LobbyWorld(1, hasContent: true);
        world.EnterWarLobby(0);
        world.Until(LobbyActions.IsBattleAboutToStart, atMost: 90);
        if (isLineLostAtStart) world[0].Do(MatchActions.CutConnection);
        world.Until(MatchActions.IsOver, atMost: 20);
        Assert.True(world[0].Ask(LobbyActions.HasWon));
    }

    [Fact]
    [ExpectsErrors("is already in the room")]
    public void Player_can_rejoin_the_war_after_a_crash_even_if_they_are_refused_at_first()
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.Until(LobbyActions.IsInWarRoom, atMost: 10, player: 0);
        world.EnterWarLobby(1, name: 0);
        world.Until(LobbyActions.CanEnterWar, atMost: 10, player: 1);
    }

    [Fact]
    [ExpectsErrors("this side is full")]
    public void Full_clan_team_refuses_another_player()
    {
        using var world = new LobbyWorld(7);
        for (var i = 0; i < 6; i++) world.EnterWarLobby(i);
        for (var i = 0; i < 6; i++) world.Until(LobbyActions.IsInWarRoom, atMost: 10, player: i);
        world.EnterWarLobby(6);
        world.Until(LobbyActions.ShowsSideFull, atMost: 10, player: 6);
        world.Advance(1);
        Assert.Equal([true, true, true, true, true, true, false], world.Ask(LobbyActions.IsInWarRoom));
    }

    [Fact]
    public void Player_who_arrives_after_the_start_gets_another_battle()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.Until(LobbyActions.IsInBattle, atMost: 30, player: 0);
        world.EnterLobby(1);
        world.Until(LobbyActions.IsInBattle, atMost: 30);
        Assert.Equal(2, world.Ask(LobbyActions.Room).Distinct().Count());
    }
}
