using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>The client's side of the encryption. Performs the handshake with the server and encrypts everything after it.</summary>
internal sealed class ClientEncryptionLayer(SignIn signIn) : EncryptionLayer
{
    private const int MaxAttemptsAfterRejection = 2;

    private EphemeralKey? _ephemeralKey;

    // The library sends on one thread and receives on another, so what both use is volatile.

    /// <summary>The message that the server has to answer next. It is repeated until the answer arrives.</summary>
    private volatile byte[] _handshakeMessage = Handshake.Knock;

    /// <summary>The library's own request to connect, which is held back until it can be encrypted.</summary>
    private volatile byte[] _connectionRequest = [];
    private volatile IPEndPoint? _serverAddress;

    /// <summary>Set once the handshake is done.</summary>
    private volatile DatagramCipher? _cipher;

    /// <summary>
    /// Whether the server has rejected the sign-in. The rejection could be forged, so it only counts if no valid answer follows.
    /// </summary>
    public bool IsRejected { get; private set; }

    public override void ProcessOutBoundPacket(ref IPEndPoint receiver, ref byte[] data, ref int offset, ref int length)
    {
        var isUnconnectedMessage = data[offset] == Handshake.UnconnectedMark;
        if (_cipher == null && !isUnconnectedMessage)
        {
            // The library repeats its connection request. Until the handshake is done, send a handshake message in place of each request.
            _serverAddress = receiver;
            _connectionRequest = data.AsSpan(offset, length).ToArray();
            data = [Handshake.UnconnectedMark, .. _handshakeMessage, .. new byte[DatagramCipher.NumberBytes]];
            (offset, length) = (0, data.Length - DatagramCipher.NumberBytes);
        }
        else if (_cipher != null && isUnconnectedMessage)
        {
            offset++;
            length--;
        }
        base.ProcessOutBoundPacket(ref receiver, ref data, ref offset, ref length);
    }

    protected override DatagramCipher? FindCipher(IPEndPoint endpoint) => _cipher;

    protected override void OnHandshake(IPEndPoint sender, ReadOnlySpan<byte> message)
    {
        if (_cipher != null || !sender.Equals(_serverAddress)) return;
        var content = message[Handshake.ContentOffset..];
        switch ((Handshake.Step)message[1])
        {
            case Handshake.Step.Proof when content.Length == AddressProof.Length:
                _ephemeralKey ??= new();
                _handshakeMessage = Handshake.CreateHello(content, _ephemeralKey.PublicKey, signIn.Login, signIn.Secret);
                SendUnconnected(sender, _handshakeMessage);
                break;
            case Handshake.Step.Answer when content.Length == EphemeralKey.Length + Handshake.CodeBytes:
                OnServerReply(sender, publicKey: content[..EphemeralKey.Length], authenticationCode: content[EphemeralKey.Length..]);
                break;
            case Handshake.Step.Refusal when content.SequenceEqual(_ephemeralKey?.PublicKey):
                IsRejected = true;
                Manager!.MaxConnectAttempts = MaxAttemptsAfterRejection;
                break;
        }
    }

    /// <param name="publicKey">The server's public key for this connection.</param>
    /// <param name="authenticationCode">Proves that the server also knows the user's secret.</param>
    private void OnServerReply(IPEndPoint sender, ReadOnlySpan<byte> publicKey, ReadOnlySpan<byte> authenticationCode)
    {
        if (_ephemeralKey?.DeriveSharedSecret(publicKey) is not { } sharedSecret) return;
        var login = Encoding.UTF8.GetBytes(signIn.Login);
        var keys = Handshake.DeriveKeys(signIn.Secret, sharedSecret, [.. _ephemeralKey.PublicKey, .. publicKey], login);
        if (!CryptographicOperations.FixedTimeEquals(keys.ServerCode, authenticationCode)) return;
        _ephemeralKey.Dispose();
        _cipher = new(sendingKey: keys.ClientKey, receivingKey: keys.ServerKey);
        SendUnconnected(sender, _connectionRequest); // resend the connection request, which is now encrypted
    }
}
