namespace Fenwaith.Net;

/// <summary>Why a connection failed or was lost.</summary>
public enum ConnectionError : byte
{
    /// <summary>The server was silent for too long.</summary>
    ClientTimeOut,

    /// <summary>The server has closed the connection.</summary>
    ServerTimeOut,

    /// <summary>No connection could be opened.</summary>
    ExceptionOnConnect,

    /// <summary>
    /// The sign-in was rejected, or revoked later. A rejection that arrives before the connection is open could be forged.
    /// </summary>
    SignInRefused,

    /// <summary>The server speaks another version of this protocol.</summary>
    WrongProtocol,

    /// <summary>The server disconnected this client for breaking its rules, for example by sending invalid messages.</summary>
    TurnedOut,
}
