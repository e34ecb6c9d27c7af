namespace Fenwaith.Game;

/// <summary>Decides whether the player can stay in a room that they have joined, and whether its battle starts with them.</summary>
/// <param name="enterBattle">Called with the map's scene when a battle with this player has started.</param>
internal sealed class RoomEntry(
    NetworkSession network, BattleSearch search, LobbyPlayer player, LobbyExit exit,
    Action<Room, StartingList, string> enterBattle)
{
    /// <summary>Waits for the battle in a room that the client has joined. If the player can't fight there, returns to the menu.</summary>
    public bool TryStay(Room room)
    {
        Log.Info($"OnJoinedRoom: {room}");
        // Teams join the room before they open the lobby.
        var hasMetInMenu = player.Party != BattleParty.Alone && !search.HasRoom;
        if (hasMetInMenu) player.SetRecordAsName(); // the others only know the player's nickname yet
        search.OnRoomEntered(room.Name);
        var isWrongEra = room.IsModernEra() != player.Tank.IsModernEra;
        if (isWrongEra) exit.ShowReasonAndLeave(UiText.WrongEra, "LeaveLobbyOnEraNotMatched");
        else if (HasNamesake(room))
            exit.ShowReasonAndLeave(UiText.AlreadyInBattle, $"{player.Nick} is already in the room");
        return !search.IsLeaving; // the player may also have left on their own
    }

    /// <summary>Whether another player has the same nickname. It may be the same player, on another computer.</summary>
    private bool HasNamesake(Room room)
    {
        foreach (var other in room.OtherPlayers)
        {
            if (!PlayerNames.IncludesVehicle(other.Name)) continue;
            var nick = ParticipantRecord.Parse(other.Name).GetDisplayNick(isOwn: false);
            if (StringUtils.RemoveClanTagFromNick(nick) == player.Nick) return true;
        }
        return false;
    }

    /// <summary>Enters the battle if it has started with this player. Otherwise, looks for another one.</summary>
    public void EnterStartedBattle(Room room)
    {
        if (search.IsLeaving || !room.HasStartingList()) return;
        search.OnBattleStarted();
        var startingList = room.ReadStartingList(network.Client.PlayerName);
        if (!startingList.IsMyPlayerOnList()) LeaveMissedBattle(startingList);
        else if (room.GetMapScene() is { } sceneName) enterBattle(room, startingList, sceneName);
        else exit.ShowReasonAndLeave(UiText.BattleNotStarted, "Failed gameScene is null");
    }

    /// <summary>Called if the battle started just before this player joined the room.</summary>
    private void LeaveMissedBattle(StartingList startingList)
    {
        Log.Info("Lobby: Sorry my player is not on StartingList.");
        search.ForgetRoom();
        var isTeammateFighting = startingList.All.Any(record => PlayerNames.GetTeam(record) == player.TeamId);
        switch (player.Party)
        {
            case BattleParty.ClanTeam: exit.LeaveMissedWar(); break;
            case BattleParty.Platoon when isTeammateFighting: exit.LeaveWithoutTeammate(); break;
            default: FindOtherBattle(); break;
        }
    }

    private void FindOtherBattle()
    {
        search.OnBattleMissed();
        if (search.HasMissedTooManyBattles) exit.GoBackToMenu();
        else network.Client.LeaveRoom(); // searches for another room once the client has left this one
    }
}
