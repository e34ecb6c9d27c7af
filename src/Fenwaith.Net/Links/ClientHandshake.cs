namespace Fenwaith.Net;

/// <summary>The client's side of the <see cref="Handshake"/> with a server.</summary>
internal sealed class ClientHandshake(SignIn signIn)
{
    private EphemeralKey? _ephemeralKey;

    // The library sends on one thread and receives on another, so what both use is volatile.
    private volatile byte[] _nextMessage = Handshake.ProofRequest;
    private volatile DatagramCipher? _cipher;
    private volatile bool _isRejected;

    /// <summary>The message that the server has to answer next. It is repeated until the answer arrives.</summary>
    public byte[] NextMessage => _nextMessage;

    public DatagramCipher? Cipher => _cipher; // null until the handshake is done

    /// <summary>Whether the server has rejected the sign-in.</summary>
    /// <remarks>This may be forged, so it only counts if no valid answer follows.</remarks>
    public bool IsRejected => _isRejected;

    public void OnAddressProof(ReadOnlySpan<byte> proof)
    {
        _ephemeralKey ??= new();
        _nextMessage = Handshake.CreateHello(proof, _ephemeralKey.PublicKey, signIn.Login, signIn.Secret);
    }

    /// <summary>Finishes the handshake, unless the answer doesn't come from a server that knows the user's secret.</summary>
    /// <param name="answer">The server's public key for this connection, and its authentication code.</param>
    public void OnAnswer(ReadOnlySpan<byte> answer)
    {
        var serverKey = answer[..EphemeralKey.Length];
        if (_ephemeralKey?.DeriveSharedSecret(serverKey) is not { } sharedSecret) return;
        var login = Encoding.UTF8.GetBytes(signIn.Login);
        var keys = Handshake.DeriveKeys(signIn.Secret, sharedSecret, [.. _ephemeralKey.PublicKey, .. serverKey], login);
        if (!CryptographicOperations.FixedTimeEquals(keys.ServerCode, answer[EphemeralKey.Length..])) return;
        _ephemeralKey.Dispose();
        _cipher = new(sendingKey: keys.ClientKey, receivingKey: keys.ServerKey);
    }

    /// <param name="clientKey">The public key from the hello that the server has refused.</param>
    public void OnRefusal(ReadOnlySpan<byte> clientKey) =>
        _isRejected |= _ephemeralKey != null && clientKey.SequenceEqual(_ephemeralKey.PublicKey);
}
