using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Opens links. Client and server only use the network through it, so that tests can simulate one in memory.</summary>
public interface INet
{
    /// <summary>Opens a port that clients can connect to.</summary>
    ILink Listen(int port);

    /// <summary>Starts to connect as that user. The link's first event tells whether it worked.</summary>
    ILink Connect(string address, int port, SignIn signIn);
}

/// <summary>
/// One end of the network: a client with the server as its only peer, number 0, or a server with many peers. Receiving and keep-alive run
/// independently of the caller.
/// </summary>
public interface ILink : IDisposable
{
    /// <summary>Seconds of silence after which a connection counts as lost.</summary>
    double TimeOut { get; set; }

    /// <summary>
    /// Seconds that the last taken message had waited in the queue. Without them, a slow caller would measure a longer ping.
    /// </summary>
    double SecondsInQueue { get; }

    /// <summary>
    /// Finds the secret of a login for a listening end. The secret itself is never sent, but only clients that have it get in. Null refuses
    /// the login, and an empty secret lets anybody in. It is called on any thread and may answer later.
    /// </summary>
    Func<string, ValueTask<byte[]?>> FindSecret { set; }

    /// <summary>Takes the next event. The message is only valid until the next call.</summary>
    LinkEvent Take(out int peer, out ReadOnlySpan<byte> message);

    /// <summary>
    /// Sends a message. Reliable messages arrive complete, once and in order. Others may be late or lost, and have at most <see
    /// cref="Wire.MaxUnreliableBytes"/>.
    /// </summary>
    void Send(int peer, ReadOnlySpan<byte> message, bool reliable);

    /// <summary>
    /// Closes the connection to a peer, once everything written before has been sent. <see cref="LinkEvent.Closed"/> follows when it is
    /// done.
    /// </summary>
    void Close(int peer);
}

public enum LinkEvent
{
    None,

    /// <summary>
    /// Connected. At a listening end, the message is the user's login in UTF-8, and the client has proved to have its secret.
    /// </summary>
    Opened,
    Message,

    /// <summary>Closed by the other end, or by this one on request.</summary>
    Closed,

    /// <summary>Lost, because the other end was silent for too long.</summary>
    TimedOut,

    /// <summary>No connection could be opened.</summary>
    Refused,

    /// <summary>No connection was opened, because the other end doesn't know the user or has another secret for them.</summary>
    WrongSecret,
}
