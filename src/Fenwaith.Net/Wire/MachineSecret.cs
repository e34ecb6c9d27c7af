using System.Buffers;
using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// Secret that a server gives to a device when its player signs in there. From then on it opens the account in place of the password. It is
/// only sent over HTTPS; everything else uses keys that are derived from it.
/// </summary>
public sealed class MachineSecret
{
    private const int Bytes = 32, NameBytes = 16;

    private readonly byte[] _secret;
    private Cipher? _cipher;

    private MachineSecret(byte[] secret) => _secret = secret;

    public static MachineSecret Draw() => new(RandomNumberGenerator.GetBytes(Bytes));

    /// <returns>Null when the text isn't a valid secret.</returns>
    public static MachineSecret? Read(string? text)
    {
        var secret = new byte[Bytes];
        var isRead = Base64Url.DecodeFromChars(text, secret, out _, out var length) == OperationStatus.Done;
        return isRead && length == Bytes ? new(secret) : null;
    }

    public string Text => Base64Url.EncodeToString(_secret);

    /// <summary>Identifies this sign-in where others may listen. It reveals neither the secret nor the player.</summary>
    public string Name => Base64Url.EncodeToString(KeyFor("name"u8).AsSpan(0, NameBytes));

    /// <summary>The key for connections to the room server.</summary>
    public byte[] RoomKey => KeyFor("rooms"u8);

    /// <summary>Encrypts the fields of requests to the backend.</summary>
    public Cipher Cipher => _cipher ??= new(KeyFor("requests"u8), Encoding.ASCII.GetBytes(Cipher.SharedVector));

    private byte[] KeyFor(ReadOnlySpan<byte> use) => HMACSHA256.HashData(_secret, use);
}
