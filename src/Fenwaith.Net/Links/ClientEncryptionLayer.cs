namespace Fenwaith.Net;

/// <summary>The client's side of the encryption. Performs the handshake, and encrypts everything after it.</summary>
/// <remarks>
/// The network library knows nothing of the handshake: it sends a request to connect, and repeats it until the server
/// accepts it. Each time, this layer sends the next message of the <see cref="Handshake"/> instead. Once the handshake
/// is done, it sends the request itself, encrypted.
/// </remarks>
internal sealed class ClientEncryptionLayer(SignIn signIn) : EncryptionLayer
{
    /// <summary>How often the library may repeat its request after the server has rejected the sign-in.</summary>
    private const int MaxAttemptsAfterRejection = 2;

    private readonly ClientHandshake _handshake = new(signIn);

    // The library sends on one thread and receives on another, so what both use is volatile.
    private volatile IPEndPoint? _serverAddress;
    private volatile byte[] _heldBackRequest = []; // the library's request to connect

    public override LinkEvent ConnectFailure => _handshake.IsRejected ? LinkEvent.WrongSecret : LinkEvent.Refused;

    public override void ProcessOutBoundPacket(ref IPEndPoint receiver, ref byte[] data, ref int offset, ref int length)
    {
        var isHandshakeDone = _handshake.Cipher != null;
        // The library puts this mark before everything that SendHandshakeMessage sends.
        var isMarkedAsHandshake = data[offset] == Handshake.MessageMark;
        if (!isHandshakeDone && !isMarkedAsHandshake)
        {
            // This is the library's request to connect. Keep it, and send a handshake message instead.
            _serverAddress = receiver;
            _heldBackRequest = data.AsSpan(offset, length).ToArray();
            data = CreateHandshakeDatagram(out length);
            offset = 0;
        }
        else if (isHandshakeDone && isMarkedAsHandshake)
        {
            // This is the request that was held back, sent by OnHandshake. Without the mark, it gets encrypted.
            offset++;
            length--;
        }
        base.ProcessOutBoundPacket(ref receiver, ref data, ref offset, ref length);
    }

    /// <param name="length">The message's length. The base class needs the space behind it for a number.</param>
    private byte[] CreateHandshakeDatagram(out int length)
    {
        byte[] message = [Handshake.MessageMark, .. _handshake.NextMessage];
        length = message.Length;
        return [.. message, .. new byte[DatagramCipher.NumberBytes]];
    }

    protected override DatagramCipher? FindCipher(IPEndPoint endpoint) => _handshake.Cipher;

    protected override void OnHandshake(IPEndPoint sender, Handshake.Step step, ReadOnlySpan<byte> content)
    {
        if (_handshake.Cipher != null || !sender.Equals(_serverAddress)) return;
        switch (step)
        {
            case Handshake.Step.Proof when content.Length == AddressProof.Length:
                _handshake.OnAddressProof(content);
                SendHandshakeMessage(sender, _handshake.NextMessage);
                break;
            case Handshake.Step.Answer when content.Length == EphemeralKey.Length + Handshake.CodeBytes:
                _handshake.OnAnswer(content);
                if (_handshake.Cipher != null) SendHandshakeMessage(sender, _heldBackRequest);
                break;
            case Handshake.Step.Refusal:
                _handshake.OnRefusal(content);
                if (_handshake.IsRejected) Manager!.MaxConnectAttempts = MaxAttemptsAfterRejection;
                break;
        }
    }
}
