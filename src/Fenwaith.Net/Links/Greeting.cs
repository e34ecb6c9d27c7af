using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// How a connection begins, before anything is sealed: a knock, the proof of the address, a hello from there, and the answer. Both ends
/// show that they have the user's secret and add a key for this one time, so that nothing of it helps another time.
/// </summary>
internal static class Greeting
{
    public const int CodeBytes = 16;

    /// <summary>Stands first in each greeting, for the library sends them as messages without a connection.</summary>
    public const byte Mark = 9;

    /// <summary>Where the parts of a greeting begin, as it arrives.</summary>
    public const int Start = 2;
    public const int KeyStart = Start + AddressProof.Length;
    public const int CodeStart = KeyStart + OneTimeKey.Length;
    public const int UserStart = CodeStart + CodeBytes;

    /// <summary>As long as the answer to it, so that nobody floods an address by knocking in its name.</summary>
    public static readonly byte[] Knock = [(byte)Step.Knock, .. new byte[AddressProof.Length]];

    public enum Step : byte
    {
        Knock = 1, Proof, Hello, Answer, Refusal,

        /// <summary>None, but a way out for <see cref="FormerGames"/>: what follows leaves as it is.</summary>
        Bare,
    }

    public static byte[] Proof(ReadOnlySpan<byte> proof) => [(byte)Step.Proof, .. proof];

    public static byte[] Hello(ReadOnlySpan<byte> proof, ReadOnlySpan<byte> key, string user, byte[] secret)
    {
        byte[] said = [.. proof, .. key];
        var name = Encoding.UTF8.GetBytes(user);
        return [(byte)Step.Hello, .. said, .. Code(secret, said, name), .. name];
    }

    /// <summary>Whether a hello, as it arrived, comes from somebody who has the secret.</summary>
    public static bool Holds(ReadOnlySpan<byte> hello, byte[] secret) =>
        CryptographicOperations.FixedTimeEquals(hello[CodeStart..UserStart], Code(secret, hello[Start..CodeStart], hello[UserStart..]));

    /// <summary>
    /// What both ends make of it all for this one connection: the client's key, the server's,
    /// and the code that the server shows.
    /// </summary>
    /// <param name="found">See <see cref="OneTimeKey.Find"/>.</param>
    /// <param name="told">What the client has told for it, and then the server.</param>
    public static byte[] Keys(byte[] secret, byte[] found, ReadOnlySpan<byte> told, ReadOnlySpan<byte> user)
    {
        var keys = new byte[2 * Seal.KeyBytes + CodeBytes];
        HKDF.DeriveKey(HashAlgorithmName.SHA256, (byte[])[.. found, .. secret], keys, salt: told, info: (byte[])[.. "line"u8, .. user]);
        return keys;
    }

    private static ReadOnlySpan<byte> Code(byte[] secret, ReadOnlySpan<byte> said, ReadOnlySpan<byte> user) =>
        HMACSHA256.HashData(secret, (byte[])[.. "hello"u8, .. said, .. user]).AsSpan(0, CodeBytes);
}
