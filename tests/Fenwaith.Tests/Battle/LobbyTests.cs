namespace Fenwaith.Tests;

[ExpectsErrors(LobbyWorld.NoAccountsError, LobbyWorld.NoSoundsError, LobbyWorld.NoShellsError)]
[Trait("Category", "Slow")]
public sealed class LobbyTests
{
    private static string[] GetPlayerNames(int count) => [.. new[] { "Ann", "Bob", "Cid", "Dan" }.Take(count)];

    /// <summary>Opens a lobby with Ann and Bob, who form a platoon, and Cid, who doesn't belong to it.</summary>
    private static LobbyWorld CreatePlatoonAndStranger()
    {
        var world = new LobbyWorld(3);
        world[0].Invoke(LobbyActions.JoinPlatoonWith, 1);
        world[1].Invoke(LobbyActions.JoinPlatoonWith, 0);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.AdvanceUntil(LobbyActions.IsWaitingMessageShown, maxSeconds: 10);
        return world;
    }

    [Fact]
    public void Players_who_search_at_the_same_time_meet_and_bots_fill_the_free_slots()
    {
        using var world = new LobbyWorld(3);
        world.EnterLobby(0);
        world.EnterLobby(1);
        world.Advance(9);
        world.EnterLobby(2); // the third player joins later, but still in time for the battle
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 30);
        world.Advance(1);
        var startingLists = world.QueryAll(LobbyActions.GetStartingList);
        Assert.Single(startingLists.Distinct());
        Assert.Equal(12, startingLists[0].Split('\n').Length);
        Assert.All(GetPlayerNames(3), name => Assert.Contains(name, startingLists[0], StringComparison.Ordinal));
        Assert.Equal([12, 12, 12], world.QueryAll(LobbyActions.CountVehicles));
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
            // The time limit includes the games' search for an account server.
            world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 9);
            world.Advance(1);
            Assert.Equal([12, 12, 12], world.QueryAll(LobbyActions.CountVehicles));
        }
    }

    [Fact]
    public void Player_who_loads_slowly_still_sees_all_vehicles()
    {
        using var world = new LobbyWorld(3);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.AdvanceUntil(LobbyActions.IsRoomFull, maxSeconds: 30);
        world.Advance(6, frozenPlayerIndex: 2);
        Assert.Equal([true, true, false], world.QueryAll(LobbyActions.IsInBattle));
        world.Advance(1);
        Assert.Equal([12, 12, 12], world.QueryAll(LobbyActions.CountVehicles));
    }

    [Fact]
    public void Another_player_hosts_the_bots_when_their_host_leaves_during_the_start()
    {
        using var world = new LobbyWorld(3);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.AdvanceUntil(LobbyActions.IsRoomFull, maxSeconds: 30);
        world.Advance(0.2, frozenPlayerIndex: 0);
        world[0].Invoke(LobbyActions.LeaveLobby);
        world.Advance(6);
        Assert.Equal([11, 11], world.QueryAll(LobbyActions.CountVehicles)[1..]);
    }

    [Fact]
    public void Player_cannot_start_the_battle_without_the_others()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.EnterLobby(1);
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 10);
        world[0].Invoke(LobbyActions.StartAlone);
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 30);
        Assert.Single(world.QueryAll(LobbyActions.GetRoomName).Distinct());
    }

    [Fact]
    public void Platoon_that_arrives_after_the_start_finds_another_battle()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.EnterLobby(1);
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 10);
        world[1].Invoke(LobbyActions.LeaveLobbyScene);
        world[1].Invoke(LobbyActions.RenameToMenuNickname);
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 30, playerIndex: 0);
        world[1].Invoke(LobbyActions.EnterLobbyWithPlatoon);
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 30);
        Assert.Equal(2, world.QueryAll(LobbyActions.GetRoomName).Distinct().Count());
    }

    [Theory]
    [InlineData(false)] // the player misses the battle because of a lost connection
    [InlineData(false, 15)] // the player is offline for so long that a lobby would have filled up with bots
    [InlineData(true)] // the player misses the battle because their lobby opens too slowly
    public void Player_who_misses_the_platoons_battle_returns_to_the_menu(bool isLobbySlow, double extraSeconds = 0)
    {
        using var world = new LobbyWorld(2);
        for (var i = 0; i < 2; i++)
        {
            world[i].Invoke(LobbyActions.JoinPlatoon);
            world.EnterLobby(i);
        }
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 10);
        if (isLobbySlow)
        {
            world[1].Invoke(LobbyActions.LeaveLobbyScene);
            world[1].Invoke(LobbyActions.RenameToMenuNickname);
        }
        else
        {
            world[1].Invoke(MatchActions.CutConnection);
            world[1].Invoke(MatchActions.BlockConnections, true);
        }
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 30, playerIndex: 0);
        world.Advance(extraSeconds);
        if (isLobbySlow) world[1].Invoke(LobbyActions.EnterLobbyWithPlatoon);
        else world[1].Invoke(MatchActions.BlockConnections, false);
        world.AdvanceUntil(LobbyActions.IsReturningToMenu, maxSeconds: 10, playerIndex: 1);
    }

    [Fact]
    public void Player_is_notified_when_their_platoon_teammate_leaves_the_lobby()
    {
        using var world = CreatePlatoonAndStranger();
        world[1].Invoke(LobbyActions.LeaveLobby);
        world.AdvanceUntil(LobbyActions.IsTeammateMissingMessageShown, maxSeconds: 4, playerIndex: 0);
        world.EnterLobby(1);
        world.AdvanceUntil(LobbyActions.IsWaitingMessageShown, maxSeconds: 9, playerIndex: 0);
        Assert.True(world[0].Evaluate(LobbyActions.HasOtherPlayers));
    }

    [Fact]
    public void Lobby_explains_platoons_only_to_friends_who_are_not_in_one()
    {
        using var friends = new LobbyWorld(2);
        friends.EnterLobby(0);
        friends.EnterLobby(1);
        friends.AdvanceUntil(LobbyActions.IsPlatoonAdviceShown, maxSeconds: 10);
        using var platoon = CreatePlatoonAndStranger();
        platoon.Advance(0.1);
        // Ann and Bob already have a platoon, so there is nobody with whom Cid could form one.
        Assert.Equal([false, false, false], platoon.QueryAll(LobbyActions.IsPlatoonAdviceShown));
    }

    [Fact]
    public void Teammate_is_not_reported_missing_when_they_reconnect_or_a_stranger_leaves()
    {
        using var world = CreatePlatoonAndStranger();
        world[1].Invoke(MatchActions.CutConnection);
        world[2].Invoke(LobbyActions.LeaveLobby);
        for (var i = 0; i < 80; i++)
        {
            world.Advance(0.1);
            Assert.True(world[0].Evaluate(LobbyActions.IsWaitingMessageShown));
        }
        Assert.True(world[1].Evaluate(LobbyActions.HasOtherPlayers));
    }

    [Fact]
    public void Platoon_member_returns_to_the_menu_if_the_room_is_full()
    {
        using var world = new LobbyWorld(1);
        world[0].Invoke(LobbyActions.JoinPlatoon);
        world.EnterLobby(0);
        world.AdvanceUntil(LobbyActions.IsInRoom, maxSeconds: 10);
        world[0].Invoke(LobbyActions.SimulateFullRoom);
        world.AdvanceUntil(LobbyActions.IsReturningToMenu, maxSeconds: 2);
    }

    [Fact]
    public void Battle_waits_only_briefly_for_a_player_whose_lobby_is_not_open_yet()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.EnterLobby(1);
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 10);
        world.Advance(12);
        world[1].Invoke(LobbyActions.RenameToMenuNickname);
        world.AdvanceUntil(LobbyActions.IsRoomFull, maxSeconds: 5);
        world.Advance(1);
        Assert.Equal([false, false], world.QueryAll(LobbyActions.IsInBattle));
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 10, playerIndex: 0);
        Assert.Equal(11, world[0].Evaluate(LobbyActions.GetStartingList).Split('\n').Length);
    }

    [Fact]
    public void Clan_team_meets_again_after_a_server_outage()
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.EnterWarLobby(1);
        world.AdvanceUntil(LobbyActions.IsInWarRoom, maxSeconds: 10);
        world.IsServerRunning = false;
        world.Advance(45); // long enough for an ordinary lobby to start a battle without the server
        Assert.Equal([true, true], world.QueryAll(LobbyActions.IsOutsideRooms));
        world.IsServerRunning = true;
        world.AdvanceUntil(LobbyActions.IsInWarRoom, maxSeconds: 15);
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 5);
    }

    [Fact]
    public void Clan_team_meets_again_when_its_players_reconnect_separately()
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.EnterWarLobby(1);
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 10);
        world.Advance(40);
        foreach (var player in (int[])[0, 1])
        {
            world[player].Invoke(MatchActions.BlockConnections, true);
            world[player].Invoke(MatchActions.CutConnection);
        }
        world.Advance(17); // waits until the scheduled start of the war has passed
        world[0].Invoke(MatchActions.BlockConnections, false);
        world.Advance(5);
        world[1].Invoke(MatchActions.BlockConnections, false);
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 10);
        world.Advance(0.1);
        var remainingSeconds = world.QueryAll(LobbyActions.GetRemainingSeconds).Min();
        Assert.True(remainingSeconds > 1, "The countdown has ended, but the war hasn't begun.");
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: remainingSeconds + 2);
        Assert.All(world.QueryAll(LobbyActions.GetStartingList), static list => Assert.Equal(2, list.Split('\n').Length));
    }

    [Fact]
    public void Short_server_outages_do_not_separate_players()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.EnterLobby(1);
        for (var outage = 0; outage < 2; outage++)
        {
            world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 25);
            world.IsServerRunning = false;
            world.Advance(12);
            world.IsServerRunning = true;
        }
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 25);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the early player leaves, but the countdown continues for the late one
    public void Early_and_late_players_see_the_same_countdown_to_their_war(bool doesEarlyPlayerLeave)
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.AdvanceUntil(LobbyActions.IsInWarRoom, maxSeconds: 10, playerIndex: 0);
        world.Advance(20);
        world.EnterWarLobby(1);
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 10);
        world.Advance(1);
        var remainingSeconds = world.QueryAll(LobbyActions.GetRemainingSeconds);
        Assert.Equal(remainingSeconds[0], remainingSeconds[1], tolerance: 1f);
        if (doesEarlyPlayerLeave) world[0].Invoke(LobbyActions.LeaveLobby);
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: remainingSeconds[0] + 3, playerIndex: 1);
    }

    [Fact]
    public void War_starts_without_a_player_whose_lobby_never_opens()
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.EnterWarLobby(1);
        world.AdvanceUntil(LobbyActions.HasOtherPlayers, maxSeconds: 10);
        world[1].Invoke(LobbyActions.LeaveLobbyScene);
        world[1].Invoke(LobbyActions.RenameToMenuNickname);
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 60, playerIndex: 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_without_opponents_wins_the_clan_war(bool isConnectionLostAtStart)
    {
        using var world = new LobbyWorld(1, hasContent: true);
        world.EnterWarLobby(0);
        world.AdvanceUntil(LobbyActions.IsBattleAboutToStart, maxSeconds: 90);
        if (isConnectionLostAtStart) world[0].Invoke(MatchActions.CutConnection);
        world.AdvanceUntil(MatchActions.IsOver, maxSeconds: 20);
        Assert.True(world[0].Evaluate(LobbyActions.HasWon));
    }

    [Fact]
    [ExpectsErrors("is already in the room")]
    public void Player_can_rejoin_the_war_after_a_crash_even_if_they_are_refused_at_first()
    {
        using var world = new LobbyWorld(2);
        world.EnterWarLobby(0);
        world.AdvanceUntil(LobbyActions.IsInWarRoom, maxSeconds: 10, playerIndex: 0);
        world.EnterWarLobby(1, nameIndex: 0);
        world.AdvanceUntil(LobbyActions.CanEnterWar, maxSeconds: 10, playerIndex: 1);
    }

    [Fact]
    [ExpectsErrors("this side is full")]
    public void Full_clan_team_refuses_another_player()
    {
        using var world = new LobbyWorld(7);
        for (var i = 0; i < 6; i++) world.EnterWarLobby(i);
        for (var i = 0; i < 6; i++) world.AdvanceUntil(LobbyActions.IsInWarRoom, maxSeconds: 10, playerIndex: i);
        world.EnterWarLobby(6);
        world.AdvanceUntil(LobbyActions.IsTeamFullMessageShown, maxSeconds: 10, playerIndex: 6);
        world.Advance(1);
        Assert.Equal([true, true, true, true, true, true, false], world.QueryAll(LobbyActions.IsInWarRoom));
    }

    [Fact]
    public void Player_who_arrives_after_the_start_gets_another_battle()
    {
        using var world = new LobbyWorld(2);
        world.EnterLobby(0);
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 30, playerIndex: 0);
        world.EnterLobby(1);
        world.AdvanceUntil(LobbyActions.IsInBattle, maxSeconds: 30);
        Assert.Equal(2, world.QueryAll(LobbyActions.GetRoomName).Distinct().Count());
    }
}
