namespace Fenwaith.Game;

/// <summary>Takes a player of a platoon into the room that the leader has chosen, and waits there for the other one.</summary>
internal sealed class PlatoonMeeting(NetworkSession network, Platoon platoon, PlatoonMessage.RoomChoice room, PlatoonBattle battle)
{
    private const double TimeoutSeconds = 7, RetrySeconds = 0.2;

    private RoomClient Client => network.Client;

    /// <param name="onFailed">Called if the players haven't met in time, or this one is no longer ready.</param>
    public IEnumerator<Wait> Run(Action onFailed)
    {
        TeamPlay.Platoon = battle; // without an ID, the battle doesn't count as one of a platoon yet
        Client.LeaveRoom();
        var deadline = Clock.Now + TimeoutSeconds;
        while (!AreBothInRoom())
        {
            if (Clock.Now >= deadline || !platoon.State.IsReady)
            {
                onFailed();
                yield break;
            }
            if (Client.State == ClientState.Lobby) RequestRoom();
            yield return Wait.ForSeconds(RetrySeconds);
        }
        TeamPlay.Platoon = battle with { Id = room.PlatoonId };
        GameScenes.LoadLobby(); // the screen on which the players in the room wait for the battle
    }

    private bool AreBothInRoom() =>
        Client.Room?.Name == room.RoomName && Client.Room.OtherPlayers.Any(player => PlayerNames.GetNick(player.Name) == battle.Teammate);

    private void RequestRoom()
    {
        if (battle.IsLeader) new RoomFinder(Client).JoinOrCreateMeetingRoom(room.RoomName, battle.Level);
        else Client.JoinRoom(room.RoomName); // fails until the leader has created the room
    }
}
