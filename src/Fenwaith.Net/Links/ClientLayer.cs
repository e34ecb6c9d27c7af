using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>The client's side of the encryption: performs the handshake with the server and encrypts everything after it.</summary>
internal sealed class ClientLayer(SignIn signIn) : SealedLayer
{
    private const int TriesWhenRefused = 2;

    private OneTimeKey? _key;
    private volatile byte[] _greeting = Greeting.Knock, _request = [];
    private volatile IPEndPoint? _server;
    private volatile Seal? _seal;

    /// <summary>
    /// The server has refused the sign-in. Others could have forged this answer, so it only counts if no valid answer follows.
    /// </summary>
    public bool IsRefused { get; private set; }

    public override void ProcessOutBoundPacket(ref IPEndPoint to, ref byte[] data, ref int offset, ref int length)
    {
        var isMarked = data[offset] == Greeting.Mark;
        if (_seal == null && !isMarked)
        {
            // The library repeats its connection request. Until the handshake is done, each repeat sends a handshake message instead.
            _server = to;
            _request = data.AsSpan(offset, length).ToArray();
            data = [Greeting.Mark, .. _greeting, .. new byte[Seal.NumberBytes]];
            (offset, length) = (0, data.Length - Seal.NumberBytes);
        }
        else if (_seal != null && isMarked)
        {
            offset++;
            length--;
        }
        base.ProcessOutBoundPacket(ref to, ref data, ref offset, ref length);
    }

    protected override Seal? SealOf(IPEndPoint end) => _seal;

    protected override void Hear(IPEndPoint from, ReadOnlySpan<byte> greeting)
    {
        if (_seal != null || !from.Equals(_server)) return;
        var said = greeting[Greeting.Start..];
        switch ((Greeting.Step)greeting[1])
        {
            case Greeting.Step.Proof when said.Length == AddressProof.Length:
                _key ??= new();
                _greeting = Greeting.Hello(said, _key.Told, signIn.Login, signIn.Secret);
                Say(from, _greeting);
                break;
            case Greeting.Step.Answer when said.Length == OneTimeKey.Length + Greeting.CodeBytes:
                HearAnswer(from, key: said[..OneTimeKey.Length], code: said[OneTimeKey.Length..]);
                break;
            case Greeting.Step.Refusal when said.SequenceEqual(_key?.Told):
                IsRefused = true;
                Manager!.MaxConnectAttempts = TriesWhenRefused;
                break;
        }
    }

    /// <param name="key">The server's public key for this connection.</param>
    /// <param name="code">Proves that the server also has the user's secret.</param>
    private void HearAnswer(IPEndPoint from, ReadOnlySpan<byte> key, ReadOnlySpan<byte> code)
    {
        if (_key?.Find(key) is not { } found) return;
        var keys = Greeting.Keys(signIn.Secret, found, [.. _key.Told, .. key], Encoding.UTF8.GetBytes(signIn.Login));
        if (!CryptographicOperations.FixedTimeEquals(keys.AsSpan(2 * Seal.KeyBytes), code)) return;
        _key.Dispose();
        _seal = new(sendingKey: keys.AsSpan(0, Seal.KeyBytes), receivingKey: keys.AsSpan(Seal.KeyBytes, Seal.KeyBytes));
        Say(from, _request); // encrypted now; the library would wait before it repeats the request
    }
}
