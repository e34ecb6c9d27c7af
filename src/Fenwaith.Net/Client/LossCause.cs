namespace Fenwaith.Net;

/// <summary>Why a connection failed or was lost.</summary>
public enum LossCause : byte
{
    /// <summary>The server was silent for too long.</summary>
    ClientTimeOut,

    /// <summary>The server gave this client up, or has gone.</summary>
    ServerTimeOut,

    /// <summary>No connection could be opened.</summary>
    ExceptionOnConnect,

    /// <summary>
    /// The sign-in was not accepted, or has ended since then.
    /// Before a connection, others may have said so in the server's name.
    /// </summary>
    SignInRefused,

    /// <summary>The server speaks another version of this protocol.</summary>
    WrongProtocol,

    /// <summary>The server turned this client out for what it sent.</summary>
    TurnedOut,
}
