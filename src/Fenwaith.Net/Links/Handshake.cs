namespace Fenwaith.Net;

/// <summary>Opens a connection. Both sides prove that they know the user's secret, and derive keys from it.</summary>
internal static class Handshake
{
    /// <summary>The length of the code with which one side proves to the other that it knows the secret.</summary>
    public const int CodeBytes = 16;

    /// <summary>First byte of handshake messages: the library's mark for messages without a connection.</summary>
    public const byte MessageMark = 9;

    /// <summary>Where a received message's content begins: after the library's mark and the step.</summary>
    public const int ContentOffset = 2;

    /// <summary>The first message. It is as long as its reply, so that it can't be used to flood others.</summary>
    public static readonly byte[] ProofRequest = [(byte)Step.ProofRequest, .. new byte[AddressProof.Length]];

    /// <summary>The messages of the handshake, in order, with their senders and contents.</summary>
    public enum Step : byte
    {
        ProofRequest = 1, // client: a short request
        Proof, // server: a code that the client has to send back, which proves that its address isn't forged
        Hello, // client: this code, the client's public key, an authentication code, and the user's login
        Answer, // server: its own public key, and an authentication code
        Refusal, // server, instead of the answer if the client's secret is wrong: the client's public key
        Legacy, // not part of the handshake: the server's reply to a client of the previous version, see LegacyClients
    }

    public static byte[] CreateMessage(Step step, params ReadOnlySpan<byte> content) => [(byte)step, .. content];

    public static byte[] CreateHello(
        ReadOnlySpan<byte> proof, ReadOnlySpan<byte> publicKey, string login, byte[] secret)
    {
        byte[] proofAndKey = [.. proof, .. publicKey];
        var loginBytes = Encoding.UTF8.GetBytes(login);
        var code = ComputeHelloCode(secret, proofAndKey, loginBytes);
        return CreateMessage(Step.Hello, [.. proofAndKey, .. code, .. loginBytes]);
    }

    /// <summary>Derives the keys of a connection.</summary>
    /// <param name="sharedSecret">The shared secret from <see cref="EphemeralKey.DeriveSharedSecret"/>.</param>
    public static ConnectionKeys DeriveKeys(
        byte[] secret, byte[] sharedSecret, ReadOnlySpan<byte> publicKeys, ReadOnlySpan<byte> login)
    {
        var derivedKeys = new byte[ConnectionKeys.Length];
        HKDF.DeriveKey(
            HashAlgorithmName.SHA256, (byte[])[.. sharedSecret, .. secret], derivedKeys,
            // The word keeps these keys apart from those for other purposes.
            salt: publicKeys, info: (byte[])[.. "line"u8, .. login]);
        return new(derivedKeys);
    }

    /// <summary>Computes the authentication code of a hello.</summary>
    public static ReadOnlySpan<byte> ComputeHelloCode(
        byte[] secret, ReadOnlySpan<byte> proofAndKey, ReadOnlySpan<byte> login) =>
        HMACSHA256.HashData(secret, (byte[])[.. "hello"u8, .. proofAndKey, .. login]).AsSpan(0, CodeBytes);
}

/// <summary>The content of a received hello. Only read it if <see cref="HasValidLength"/> is true.</summary>
internal readonly ref struct Hello(ReadOnlySpan<byte> content)
{
    private const int KeyOffset = AddressProof.Length;
    private const int CodeOffset = KeyOffset + EphemeralKey.Length;
    private const int LoginOffset = CodeOffset + Handshake.CodeBytes;

    private readonly ReadOnlySpan<byte> _content = content;

    public bool HasValidLength => _content.Length is > LoginOffset and <= LoginOffset + Protocol.MaxNameBytes;
    public ReadOnlySpan<byte> Proof => _content[..KeyOffset];
    public ReadOnlySpan<byte> PublicKey => _content[KeyOffset..CodeOffset];
    public ReadOnlySpan<byte> Login => _content[LoginOffset..];

    public bool HasValidCode(byte[] secret) => CryptographicOperations.FixedTimeEquals(
        _content[CodeOffset..LoginOffset], Handshake.ComputeHelloCode(secret, _content[..CodeOffset], Login));
}

/// <summary>The keys that client and server derive for one connection.</summary>
internal readonly ref struct ConnectionKeys(ReadOnlySpan<byte> derivedKeys)
{
    public const int Length = 2 * DatagramCipher.KeyBytes + Handshake.CodeBytes;

    public ReadOnlySpan<byte> ClientKey { get; } = derivedKeys[..DatagramCipher.KeyBytes];
    public ReadOnlySpan<byte> ServerKey { get; } = derivedKeys.Slice(DatagramCipher.KeyBytes, DatagramCipher.KeyBytes);

    /// <summary>Proves to the client that the server knows the user's secret too.</summary>
    public ReadOnlySpan<byte> ServerCode { get; } = derivedKeys[(2 * DatagramCipher.KeyBytes)..];
}
