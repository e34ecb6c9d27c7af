namespace Fenwaith.Net;

public enum ClientState
{
    Disconnected,
    Connecting,

    /// <summary>Connected, but not in a room. "Master" means the server here, not the room's leading player.</summary>
    ConnectedToMaster,

    /// <summary>Connected and in the lobby, if <see cref="ConnectSettings.AutoJoinLobby"/> is set.</summary>
    Lobby,
    Joining,
    Room,
    Leaving,
    Disconnecting,
}

/// <summary>Why a connection failed or was lost.</summary>
public enum ConnectionError : byte
{
    /// <summary>The server was silent for too long.</summary>
    ClientTimeOut,
    ServerTimeOut, // the server has closed the connection
    ExceptionOnConnect, // no connection could be opened

    /// <summary>The sign-in was rejected, or revoked later. Before the connection is open, the rejection may be forged.</summary>
    SignInRefused,

    /// <summary>The server speaks another version of this protocol.</summary>
    WrongProtocol,

    /// <summary>The server disconnected this client for breaking its rules, for example by sending invalid messages.</summary>
    TurnedOut,
}

/// <summary>Why a room could not be created or joined.</summary>
public enum RoomFailure : byte
{
    /// <summary>The client is already in a room, isn't connected, or may not create a room with these properties.</summary>
    NotNow,
    NameTaken,
    NoSuchRoom,
    Full,
    Closed,
    NoMatch,
}
