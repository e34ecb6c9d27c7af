namespace Fenwaith.Net;

public enum ClientState
{
    Disconnected,
    Connecting,

    /// <summary>Connected, in no room.</summary>
    Master,

    /// <summary>As <see cref="Master"/>, reached by joining the lobby automatically.</summary>
    Lobby,
    Joining,
    Room,
    Leaving,
    Disconnecting,
}

/// <summary>Why a connection failed or was lost.</summary>
public enum LossCause : byte
{
    /// <summary>The server was silent for too long.</summary>
    ClientTimeOut,

    /// <summary>The server gave this client up, or has gone.</summary>
    ServerTimeOut,

    /// <summary>No connection could be opened.</summary>
    ExceptionOnConnect,

    /// <summary>The sign-in values were not accepted.</summary>
    SignInRefused,

    /// <summary>The server speaks another version of this protocol.</summary>
    WrongProtocol,

    /// <summary>The server turned this client out for what it sent.</summary>
    TurnedOut,
}

/// <summary>Why a room could not be made or joined.</summary>
public enum RoomFailure : byte
{
    /// <summary>The client can't ask for a room now: it has one, or no connection.</summary>
    NotNow,
    NameTaken,
    NoSuchRoom,
    Full,
    Closed,
    NoMatch,
}
