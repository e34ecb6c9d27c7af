using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Decides whether the player can stay in the room that they have joined, and whether they take part in its battle once that starts.
/// </summary>
/// <param name="enterBattle">Called with the map's scene when a battle with this player has started.</param>
internal sealed class RoomEntry(
    BattleSearch search, LobbyPlayer player, LobbyExit exit, Action<Room, StartingList, string> enterBattle)
{
    /// <summary>Called when the client has joined a room. Gives up the search if the player can't fight there.</summary>
    /// <returns>Whether the player can stay.</returns>
    public bool TryEnter(Room room)
    {
        Log.Info($"OnJoinedRoom: {room}");
        if (search.RoomName == null && TeamPlay.TeamPlayId != 0) player.SetRecord(); // platoon members join under a plain name
        search.OnRoomEntered(room.Name);
        var playerName = UserSettings.Instance.PlayerName;
        if (room.IsModernEra() != player.Tank.IsModernEra) exit.GiveUp(UiText.WrongEra, "LeaveLobbyOnEraNotMatched");
        else if (room.OtherPlayers.Any(other => HasNick(other, playerName)))
            exit.GiveUp(UiText.AlreadyInBattle, $"{playerName} is already in the room");
        else return true;
        return false;
    }

    private static bool HasNick(Player other, string playerName)
    {
        if (!PlayerNames.IsRecord(other.Name)) return false;
        var nick = ParticipantRecord.Parse(other.Name).GetDisplayNick(isOwn: false);
        return StringUtils.RemoveClanTagFromNick(nick) == playerName;
    }

    /// <summary>Enters the battle if it has started.</summary>
    public void ApplyStartingList(Room room)
    {
        if (search.IsLeaving || !room.HasStartingList()) return;
        search.OnBattleStarted();
        var startingList = room.ReadStartingList(GameNetwork.NetPlayerName);
        if (!startingList.IsMyPlayerOnList()) LeaveStartedRoom(startingList);
        else if (GameNetwork.GetRoomGameScene() is { } sceneName) enterBattle(room, startingList, sceneName);
        else exit.GiveUp(UiText.BattleNotStarted, "Failed gameScene is null");
    }

    /// <summary>Called if the battle started just before this player joined the room.</summary>
    private void LeaveStartedRoom(StartingList startingList)
    {
        Log.Info("Lobby: Sorry my player is not on StartingList.");
        search.OnRoomLost();
        switch (TeamPlay.Party)
        {
            case BattleParty.ClanTeam: exit.OnClanWarMissed(); break;
            case BattleParty.Platoon when IsTeammateOnList(startingList): exit.OnTeammateMissed(); break;
            default: FindOtherBattle(); break;
        }
    }

    private static bool IsTeammateOnList(StartingList startingList) =>
        startingList.All.Any(static record => PlayerNames.GetTeam(record) == TeamPlay.TeamPlayId);

    private void FindOtherBattle()
    {
        search.OnBattleMissed();
        if (search.HasMissedTooManyBattles) exit.GoBackToMenu();
        else GameNetwork.Client.LeaveRoom(); // searches for another room once the client has left this one
    }
}
