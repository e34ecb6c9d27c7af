using System.Buffers;
using System.Buffers.Text;

namespace Fenwaith.Net;

/// <summary>Replaces the password once a player has signed in on a device. Servers only send it over HTTPS.</summary>
public sealed class DeviceSecret
{
    private const int SecretBytes = 32, PublicIdBytes = 16;

    private readonly byte[] _secret;
    private Cipher? _cipher;

    private DeviceSecret(byte[] secret) => _secret = secret;

    public static DeviceSecret Generate() => new(RandomNumberGenerator.GetBytes(SecretBytes));

    public static DeviceSecret? Parse(string? text)
    {
        var secret = new byte[SecretBytes];
        var isDecoded = Base64Url.DecodeFromChars(text, secret, out _, out var length) == OperationStatus.Done;
        return isDecoded && length == SecretBytes ? new(secret) : null;
    }

    public string Text => Base64Url.EncodeToString(_secret);

    /// <summary>Public id of this sign-in, which may be sent unencrypted. It reveals neither the secret nor the player.</summary>
    public string Name => Base64Url.EncodeToString(DeriveKey("name"u8).AsSpan(0, PublicIdBytes));

    /// <summary>The key for connections to the room server.</summary>
    public byte[] RoomServerKey => DeriveKey("rooms"u8);

    /// <summary>Encrypts the fields of requests to the backend.</summary>
    public Cipher Cipher => _cipher ??= new(DeriveKey("requests"u8), Encoding.ASCII.GetBytes(Cipher.SharedIV));

    private byte[] DeriveKey(ReadOnlySpan<byte> purpose) => HMACSHA256.HashData(_secret, purpose);
}
