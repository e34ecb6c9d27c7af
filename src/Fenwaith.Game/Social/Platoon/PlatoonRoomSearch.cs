namespace Fenwaith.Game;

/// <summary>Looks for a room in which players are waiting for a battle, so that a platoon can join it, or creates one.</summary>
internal sealed class PlatoonRoomSearch(NetworkSession network, int level)
{
    public const double TimeoutSeconds = 5;
    private const int RoomNameLength = 9;

    /// <summary>Players in the room, including this one. If there were more, it might be full before both of them arrive.</summary>
    private const int MaxPlayersInRoom = 8;

    /// <summary>If bots filled the room sooner, the battle might start before a platoon with a slow connection arrives.</summary>
    private const double MinSecondsBeforeBots = 2;

    private RoomClient Client => network.Client;

    /// <summary>Name of the room to join. If it doesn't exist, the leader creates it. Null if the search has failed.</summary>
    public string? RoomName { get; private set; }

    /// <summary>Leaves the lobby room, looks at one other room, and returns.</summary>
    public IEnumerator<Wait> Run()
    {
        string? foundRoomName = null;
        var hasSearched = false;
        var deadline = Clock.Now + TimeoutSeconds;
        Client.LeaveRoom();
        while (Clock.Now < deadline && !(hasSearched && LobbyRoom.IsJoined))
        {
            if (Client.Room is { } room && !LobbyRoom.IsJoined)
            {
                if (HasTimeAndSpace(room)) foundRoomName = room.Name;
                Client.LeaveRoom();
            }
            else if (Client.State == ClientState.Lobby && !hasSearched)
            {
                new RoomFinder(Client).JoinOrCreateForPlatoon(level);
                hasSearched = true;
            }
            else if (Client.State == ClientState.Lobby) LobbyRoom.Join();
            yield return Wait.ForFrames(1);
        }
        if (LobbyRoom.IsJoined) RoomName = foundRoomName ?? RandomText.CreateName(RoomNameLength);
    }

    private bool HasTimeAndSpace(Room room) =>
        network.ParticipantCount <= MaxPlayersInRoom && room.GetSecondsToBots() is not < MinSecondsBeforeBots;
}
