namespace Fenwaith.Net;

public enum ClientState
{
    Disconnected,
    Connecting,
    ConnectedToMaster, // but not in a room. "Master" means the server here, not the room's leading player.
    Lobby, // joined automatically after that, if ConnectSettings.AutoJoinLobby is set
    Joining,
    Room,
    Leaving,
    Disconnecting,
}

/// <summary>Why a connection failed or was lost.</summary>
public enum ConnectionError : byte
{
    ClientTimeOut, // the server was silent for too long
    ServerTimeOut, // the server has closed the connection
    ExceptionOnConnect, // no connection could be opened
    SignInRefused, // the sign-in was rejected, or revoked later. Before the connection is open, this may be forged.
    WrongProtocol, // the server speaks another version of this protocol
    TurnedOut, // the server disconnected this client for breaking its rules, for example by sending invalid messages
}

/// <summary>Why a room could not be created or joined.</summary>
public enum RoomFailure : byte
{
    NotNow, // the client is already in a room, isn't connected, or may not create a room with these properties
    NameTaken,
    NoSuchRoom,
    Full,
    Closed,
    NoMatch,
}
