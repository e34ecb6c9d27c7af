namespace Fenwaith.Net;

public enum ClientState
{
    Disconnected,
    Connecting,

    /// <summary>Connected, but not in a room. "Master" means the server here, not the room's leading player.</summary>
    ConnectedToMaster,

    /// <summary>
    /// Connected and in the lobby, which clients enter automatically if <see cref="ConnectSettings.AutoJoinLobby"/> is set.
    /// </summary>
    Lobby,
    Joining,
    Room,
    Leaving,
    Disconnecting,
}
