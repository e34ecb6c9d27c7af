using System.Buffers;
using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// What a server gives a machine when its player signs in there, and what opens his account from then on in place
/// of the password. Itself it leaves the player's machine only inside HTTPS; each use has a key of its own that is made of it.
/// </summary>
public sealed class MachineSecret
{
    private const int Bytes = 32, NameBytes = 16;

    private readonly byte[] _secret;
    private Cipher? _cipher;

    private MachineSecret(byte[] secret) => _secret = secret;

    public static MachineSecret Draw() => new(RandomNumberGenerator.GetBytes(Bytes));

    /// <returns>None for any other text.</returns>
    public static MachineSecret? Read(string? text)
    {
        var secret = new byte[Bytes];
        var isRead = Base64Url.DecodeFromChars(text, secret, out _, out var length) == OperationStatus.Done;
        return isRead && length == Bytes ? new(secret) : null;
    }

    public string Text => Base64Url.EncodeToString(_secret);

    /// <summary>What this sign-in is called where others may listen. It tells nothing of the secret, nor of the player.</summary>
    public string Name => Base64Url.EncodeToString(KeyFor("name"u8).AsSpan(0, NameBytes));

    /// <summary>Opens the line to the rooms.</summary>
    public byte[] RoomKey => KeyFor("rooms"u8);

    /// <summary>Enciphers the fields of requests.</summary>
    public Cipher Cipher => _cipher ??= new(KeyFor("requests"u8), Encoding.ASCII.GetBytes(Cipher.SharedVector));

    private byte[] KeyFor(ReadOnlySpan<byte> use) => HMACSHA256.HashData(_secret, use);
}
