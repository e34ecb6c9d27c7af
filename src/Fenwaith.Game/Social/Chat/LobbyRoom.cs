namespace Fenwaith.Game;

/// <summary>The network room for everyone who is in the main menu.</summary>
internal static class LobbyRoom
{
    private static RoomClient Client => GameNetwork.Session.Client;

    public static bool IsJoined => Client.Room?.Name == Protocol.LobbyRoom;

    public static IReadOnlyList<Player> OtherPlayers => Client.Room?.OtherPlayers ?? [];

    public static bool Contains(string nick) => OtherPlayers.Any(player => player.Name.Trim() == nick.Trim());

    /// <summary>Finds a player's latest entry. After a crash and restart, they are listed twice until the old connection ends.</summary>
    public static Player? Find(string nick) => OtherPlayers.LastOrDefault(player => player.Name == nick);

    public static void Join() => Client.JoinOrCreateRoom(new() { Name = Protocol.LobbyRoom });
    public static void Create() => Client.CreateRoom(new() { Name = Protocol.LobbyRoom });

    /// <summary>Returns to the lobby room after an attempt to join a battle.</summary>
    public static void Return()
    {
        if (Client.Room != null && !IsJoined) Client.LeaveRoom(); // LobbyMember then joins the lobby room
        else if (Client.State == ClientState.Lobby) Join();
    }
}
