using System.Net;

namespace Fenwaith.Net;

/// <summary>The client's side of the encryption. Performs the handshake with the server and encrypts everything after it.</summary>
internal sealed class ClientEncryptionLayer(SignIn signIn) : EncryptionLayer
{
    private const int MaxAttemptsAfterRejection = 2;

    private readonly ClientHandshake _handshake = new(signIn);

    // The library sends on one thread and receives on another, so what both use is volatile.
    private volatile IPEndPoint? _serverAddress;

    /// <summary>The library's own request to connect, which is held back until it can be encrypted.</summary>
    private volatile byte[] _connectionRequest = [];

    public bool IsRejected => _handshake.IsRejected;

    public override void ProcessOutBoundPacket(ref IPEndPoint receiver, ref byte[] data, ref int offset, ref int length)
    {
        var isUnconnectedMessage = data[offset] == Handshake.UnconnectedMark;
        if (_handshake.Cipher == null && !isUnconnectedMessage)
        {
            // The library repeats its connection request. Until the handshake is done, send a handshake message in place of each request.
            _serverAddress = receiver;
            _connectionRequest = data.AsSpan(offset, length).ToArray();
            byte[] message = [Handshake.UnconnectedMark, .. _handshake.NextMessage];
            data = [.. message, .. new byte[DatagramCipher.NumberBytes]]; // the base class needs space for a number
            (offset, length) = (0, message.Length);
        }
        else if (_handshake.Cipher != null && isUnconnectedMessage)
        {
            // This is the connection request that OnHandshake sends at the end. Remove the mark that the library has put before it.
            offset++;
            length--;
        }
        base.ProcessOutBoundPacket(ref receiver, ref data, ref offset, ref length);
    }

    protected override DatagramCipher? FindCipher(IPEndPoint endpoint) => _handshake.Cipher;

    protected override void OnHandshake(IPEndPoint sender, Handshake.Step step, ReadOnlySpan<byte> content)
    {
        if (_handshake.Cipher != null || !sender.Equals(_serverAddress)) return;
        switch (step)
        {
            case Handshake.Step.Proof when content.Length == AddressProof.Length:
                _handshake.OnAddressProof(content);
                SendUnconnected(sender, _handshake.NextMessage);
                break;
            case Handshake.Step.Answer when content.Length == EphemeralKey.Length + Handshake.CodeBytes:
                _handshake.OnAnswer(content);
                if (_handshake.Cipher != null) SendUnconnected(sender, _connectionRequest);
                break;
            case Handshake.Step.Refusal:
                _handshake.OnRefusal(content);
                if (IsRejected) Manager!.MaxConnectAttempts = MaxAttemptsAfterRejection;
                break;
        }
    }
}
