using System.Net;

namespace Fenwaith.Net;

/// <summary>A client that has proved to the server that it knows a user's secret.</summary>
internal sealed class AuthenticatedClient(IPEndPoint address, byte[] login, byte[] publicKey)
{
    public IPEndPoint Address => address;

    /// <summary>The user's login in UTF-8.</summary>
    public byte[] Login => login;
    public required byte[] HandshakeReply { get; init; }
    public required DatagramCipher Cipher { get; init; }

    /// <summary>Whether the network library has an open connection with the client.</summary>
    public bool IsConnected { get; set; }

    /// <summary>When the client was admitted or disconnected, in milliseconds since the system started.</summary>
    public long UnconnectedSince { get; set; }

    /// <summary>
    /// Whether this is the handshake message with which the client was admitted. If that message arrives again, the server repeats its
    /// reply.
    /// </summary>
    public bool MatchesHello(ReadOnlySpan<byte> hello) =>
        hello[Handshake.KeyOffset..Handshake.CodeOffset].SequenceEqual(publicKey) && hello[Handshake.LoginOffset..].SequenceEqual(login);
}
