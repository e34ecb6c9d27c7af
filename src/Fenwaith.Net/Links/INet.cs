using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Makes links. Client and server know the network only through it, so tests can play one in memory.</summary>
public interface INet
{
    /// <summary>Opens the end that others connect to.</summary>
    ILink Listen(int port);

    /// <summary>Begins to connect as that user; the link's first event tells how it went.</summary>
    ILink Connect(string address, int port, SignIn signIn);
}

/// <summary>One end of the wire. A client's only peer is 0. Receiving and keep-alive go on apart from its caller.</summary>
public interface ILink : IDisposable
{
    /// <summary>Seconds of silence that count as a loss.</summary>
    double TimeOut { get; set; }

    /// <summary>Seconds that the message taken last had waited here, so that a slow caller still measures the way and not itself.</summary>
    double Waited { get; }

    /// <summary>
    /// What a listening end and a user of that name both have and never send: only who has it too gets in. None when he may not; an empty
    /// one when anybody may. It is asked on any thread, and may answer later.
    /// </summary>
    Func<string, ValueTask<byte[]?>> SecretOf { set; }

    /// <summary>The next event. Its bytes hold until the next call.</summary>
    LinkEvent Take(out int peer, out ReadOnlySpan<byte> message);

    /// <summary>
    /// Sends a message: reliable ones arrive whole, once and in order, others perhaps and perhaps late,
    /// and hold at most <see cref="Wire.LooseBytes"/>.
    /// </summary>
    void Send(int peer, ReadOnlySpan<byte> message, bool reliable);

    /// <summary>
    /// Closes the way to a peer once everything sent before has left; <see cref="LinkEvent.Closed"/> tells that it is done.
    /// </summary>
    void Close(int peer);
}

public enum LinkEvent
{
    None,

    /// <summary>At the listening end the message is the user's name in UTF-8: he has shown that he is it.</summary>
    Opened,
    Message,

    /// <summary>Closed by the other end, or by this one as asked.</summary>
    Closed,

    /// <summary>The other end was silent for too long.</summary>
    Silent,

    /// <summary>Never opened.</summary>
    Refused,

    /// <summary>Never opened, because the other end knows no such user or has another secret for him.</summary>
    NotBelieved,
}
