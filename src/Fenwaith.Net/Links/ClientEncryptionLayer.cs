using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>The client's side of the encryption. Performs the handshake with the server and encrypts everything after it.</summary>
internal sealed class ClientEncryptionLayer(SignIn signIn) : EncryptionLayer
{
    private const int TriesWhenRefused = 2;

    private EphemeralKey? _ephemeralKey;
    private volatile byte[] _handshake = Handshake.Knock, _connectionRequest = [];
    private volatile IPEndPoint? _server;
    private volatile LinkCipher? _cipher;

    /// <summary>
    /// Whether the server has rejected the sign-in. The rejection could be forged, so it only counts if no valid answer follows.
    /// </summary>
    public bool IsRefused { get; private set; }

    public override void ProcessOutBoundPacket(ref IPEndPoint to, ref byte[] data, ref int offset, ref int length)
    {
        var isMarked = data[offset] == Handshake.UnconnectedMark;
        if (_cipher == null && !isMarked)
        {
            // The library repeats its connection request. Until the handshake is done, send a handshake message in place of each request.
            _server = to;
            _connectionRequest = data.AsSpan(offset, length).ToArray();
            data = [Handshake.UnconnectedMark, .. _handshake, .. new byte[LinkCipher.NumberBytes]];
            (offset, length) = (0, data.Length - LinkCipher.NumberBytes);
        }
        else if (_cipher != null && isMarked)
        {
            offset++;
            length--;
        }
        base.ProcessOutBoundPacket(ref to, ref data, ref offset, ref length);
    }

    protected override LinkCipher? FindCipher(IPEndPoint end) => _cipher;

    protected override void OnHandshake(IPEndPoint from, ReadOnlySpan<byte> greeting)
    {
        if (_cipher != null || !from.Equals(_server)) return;
        var said = greeting[Handshake.Start..];
        switch ((Handshake.Step)greeting[1])
        {
            case Handshake.Step.Proof when said.Length == AddressProof.Length:
                _ephemeralKey ??= new();
                _handshake = Handshake.CreateHello(said, _ephemeralKey.PublicKey, signIn.Login, signIn.Secret);
                SendUnconnected(from, _handshake);
                break;
            case Handshake.Step.Answer when said.Length == EphemeralKey.Length + Handshake.CodeBytes:
                OnAnswer(from, key: said[..EphemeralKey.Length], code: said[EphemeralKey.Length..]);
                break;
            case Handshake.Step.Refusal when said.SequenceEqual(_ephemeralKey?.PublicKey):
                IsRefused = true;
                Manager!.MaxConnectAttempts = TriesWhenRefused;
                break;
        }
    }

    /// <param name="key">The server's public key for this connection.</param>
    /// <param name="code">Proves that the server also knows the user's secret.</param>
    private void OnAnswer(IPEndPoint from, ReadOnlySpan<byte> key, ReadOnlySpan<byte> code)
    {
        if (_ephemeralKey?.DeriveSharedSecret(key) is not { } found) return;
        var keys =
            Handshake.Keys(signIn.Secret, found, [.. _ephemeralKey.PublicKey, .. key], Encoding.UTF8.GetBytes(signIn.Login));
        if (!CryptographicOperations.FixedTimeEquals(keys.AsSpan(2 * LinkCipher.KeyBytes), code)) return;
        _ephemeralKey.Dispose();
        _cipher = new(
            sendingKey: keys.AsSpan(0, LinkCipher.KeyBytes),
            receivingKey: keys.AsSpan(LinkCipher.KeyBytes, LinkCipher.KeyBytes));
        SendUnconnected(from, _connectionRequest); // now encrypted; the library itself would wait before repeating the request
    }
}
