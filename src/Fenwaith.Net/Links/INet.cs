namespace Fenwaith.Net;

/// <summary>Opens network connections.</summary>
/// <remarks>Client and server only use this interface, so that tests can simulate the network.</remarks>
public interface INet
{
    /// <summary>Opens a port that clients can connect to. Throws an exception if it is taken.</summary>
    ILink Listen(int port);

    /// <summary>Starts connecting with the given sign-in. The link's first event reports success or failure.</summary>
    ILink Connect(string address, int port, SignIn signIn);
}

/// <summary>One end of the network: either a client, whose only peer is the server, or a server with many peers.</summary>
public interface ILink : IDisposable
{
    /// <summary>The peer id that a client uses for the server.</summary>
    const int ServerId = 0;

    /// <summary>Seconds without a message after which a connection counts as lost.</summary>
    double TimeoutSeconds { get; set; }

    /// <summary>How long the last message was queued before it was taken, to subtract it from pings.</summary>
    /// <remarks>Slow frames make it longer.</remarks>
    double SecondsInQueue { get; }

    /// <summary>On a server, looks up the secret of a login, on any thread.</summary>
    /// <remarks>Null rejects the login, and an empty secret lets anybody in.</remarks>
    Func<string, ValueTask<byte[]?>> FindSecret { set; }

    /// <summary>Takes the next event. The message is only valid until the next call.</summary>
    LinkEvent TakeEvent(out int peerId, out ReadOnlySpan<byte> message);

    /// <summary>Sends a message.</summary>
    /// <remarks>Unreliable ones may be lost, and have at most <see cref="Protocol.MaxUnreliableBytes"/>.</remarks>
    void Send(int peerId, ReadOnlySpan<byte> message, bool isReliable);

    /// <summary>Closes a connection after sending all pending messages. <see cref="LinkEvent.Closed"/> follows.</summary>
    void Close(int peerId);
}

public enum LinkEvent
{
    None,
    Opened, // the connection is open. On a server, the message is the client's login in UTF-8, which has been verified.
    Message,
    Closed,
    TimedOut, // the connection was lost, because the other end was silent for too long
    Refused, // no connection could be opened
    WrongSecret, // no connection could be opened, because the login or its secret is wrong
}
