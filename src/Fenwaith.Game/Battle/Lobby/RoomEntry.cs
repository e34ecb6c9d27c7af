using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Decides whether the player can stay in a room that they have joined, and whether its battle starts with them.</summary>
/// <param name="enterBattle">Called with the map's scene when a battle with this player has started.</param>
internal sealed class RoomEntry(
    NetworkSession network, BattleSearch search, LobbyPlayer player, LobbyExit exit, Action<Room, StartingList, string> enterBattle)
{
    /// <summary>Called when the client has joined a room. Gives up the search if the player can't fight there.</summary>
    /// <returns>Whether the player can stay.</returns>
    public bool OnRoomJoined(Room room)
    {
        Log.Info($"OnJoinedRoom: {room}");
        var comesFromMenu = search.RoomName == null && TeamPlay.Party != BattleParty.Alone; // teams meet there and join the room together
        if (comesFromMenu) player.SetRecord();
        search.OnRoomEntered(room.Name);
        if (room.IsModernEra() != player.Tank.IsModernEra)
        {
            exit.GiveUp(UiText.WrongEra, "LeaveLobbyOnEraNotMatched");
            return false;
        }
        var playerName = UserSettings.Instance.PlayerName;
        if (room.OtherPlayers.Any(other => HasNick(other, playerName)))
        {
            exit.GiveUp(UiText.AlreadyInBattle, $"{playerName} is already in the room");
            return false;
        }
        return true;
    }

    private static bool HasNick(Player other, string playerName)
    {
        if (!PlayerNames.IncludesVehicle(other.Name)) return false;
        var nick = ParticipantRecord.Parse(other.Name).GetDisplayNick(isOwn: false);
        return StringUtils.RemoveClanTagFromNick(nick) == playerName;
    }

    /// <summary>Enters the battle if it has started with this player. Otherwise, looks for another one.</summary>
    public void EnterStartedBattle(Room room)
    {
        if (search.IsLeaving || !room.HasStartingList()) return;
        search.OnBattleStarted();
        var startingList = room.ReadStartingList(network.Client.PlayerName);
        if (!startingList.IsMyPlayerOnList()) OnBattleMissed(startingList);
        else if (room.GetMapScene() is { } sceneName) enterBattle(room, startingList, sceneName);
        else exit.GiveUp(UiText.BattleNotStarted, "Failed gameScene is null");
    }

    /// <summary>Called if the battle started just before this player joined the room.</summary>
    private void OnBattleMissed(StartingList startingList)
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
        else network.Client.LeaveRoom(); // searches for another room once the client has left this one
    }
}
