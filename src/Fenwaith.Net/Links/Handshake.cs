using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// The handshake that opens a connection, before anything is encrypted. The client sends a short request (the knock), the server replies
/// with an address proof, the client returns the proof in its hello, and the server answers. Both sides prove that they know the user's
/// secret and derive keys for this connection only, so a recorded handshake can't be replayed.
/// </summary>
internal static class Handshake
{
    public const int CodeBytes = 16;

    /// <summary>First byte of each handshake message. The library uses it for messages outside of a connection.</summary>
    public const byte UnconnectedMark = 9;

    // Offsets of the fields in a received handshake message
    public const int ContentOffset = 2;
    public const int KeyOffset = ContentOffset + AddressProof.Length;
    public const int CodeOffset = KeyOffset + EphemeralKey.Length;
    public const int LoginOffset = CodeOffset + CodeBytes;

    /// <summary>
    /// The first message of the handshake. It is as long as its reply, so that the server can't be abused to flood a forged address.
    /// </summary>
    public static readonly byte[] Knock = [(byte)Step.Knock, .. new byte[AddressProof.Length]];

    public enum Step : byte
    {
        Knock = 1, Proof, Hello, Answer, Refusal,

        /// <summary>
        /// Not part of the handshake: a reply to a client of the previous version, which is sent unencrypted and without this byte. See
        /// <see cref="LegacyClients"/>.
        /// </summary>
        Legacy,
    }

    public static byte[] CreateProof(ReadOnlySpan<byte> proof) => [(byte)Step.Proof, .. proof];

    public static byte[] CreateHello(ReadOnlySpan<byte> proof, ReadOnlySpan<byte> publicKey, string login, byte[] secret)
    {
        byte[] content = [.. proof, .. publicKey];
        var loginBytes = Encoding.UTF8.GetBytes(login);
        return [(byte)Step.Hello, .. content, .. ComputeCode(secret, content, loginBytes), .. loginBytes];
    }

    /// <summary>Whether a received hello comes from a client that knows the secret.</summary>
    public static bool VerifyHello(ReadOnlySpan<byte> hello, byte[] secret) =>
        CryptographicOperations.FixedTimeEquals(
            hello[CodeOffset..LoginOffset], ComputeCode(secret, hello[ContentOffset..CodeOffset], hello[LoginOffset..]));

    /// <summary>Derives the keys of a connection.</summary>
    /// <param name="sharedSecret">The shared secret from <see cref="EphemeralKey.DeriveSharedSecret"/>.</param>
    /// <param name="publicKeys">The client's public key, followed by the server's.</param>
    public static ConnectionKeys DeriveKeys(byte[] secret, byte[] sharedSecret, ReadOnlySpan<byte> publicKeys, ReadOnlySpan<byte> login)
    {
        var derivedKeys = new byte[ConnectionKeys.Length];
        HKDF.DeriveKey(
            HashAlgorithmName.SHA256, (byte[])[.. sharedSecret, .. secret], derivedKeys,
            salt: publicKeys, info: (byte[])[.. "line"u8, .. login]);
        return new(derivedKeys);
    }

    private static ReadOnlySpan<byte> ComputeCode(byte[] secret, ReadOnlySpan<byte> content, ReadOnlySpan<byte> login) =>
        HMACSHA256.HashData(secret, (byte[])[.. "hello"u8, .. content, .. login]).AsSpan(0, CodeBytes);
}

/// <summary>The keys that client and server derive for one connection.</summary>
internal readonly ref struct ConnectionKeys(ReadOnlySpan<byte> derivedKeys)
{
    public const int Length = 2 * DatagramCipher.KeyBytes + Handshake.CodeBytes;

    /// <summary>Encrypts what the client sends.</summary>
    public ReadOnlySpan<byte> ClientKey { get; } = derivedKeys[..DatagramCipher.KeyBytes];

    /// <summary>Encrypts what the server sends.</summary>
    public ReadOnlySpan<byte> ServerKey { get; } = derivedKeys.Slice(DatagramCipher.KeyBytes, DatagramCipher.KeyBytes);

    /// <summary>Proves to the client that the server knows the user's secret too.</summary>
    public ReadOnlySpan<byte> ServerCode { get; } = derivedKeys[(2 * DatagramCipher.KeyBytes)..];
}
