using System.Buffers.Binary;
using System.Buffers.Text;
using System.Security.Cryptography;

namespace Fenwaith.Server;

/// <summary>
/// Data in each device's secret that identifies the account, signed with the server's key. With it, a server that was
/// restored from a backup recognises devices that signed in after the backup was made.
/// </summary>
/// <param name="Mark">A random number that identifies the account. The account's id isn't enough: after a backup is
/// restored, it may belong to another account.</param>
/// <param name="SignOutTime">When the player last signed all devices out, in seconds since 1970. 0 if never, or if the
/// signature doesn't confirm the time.</param>
public readonly record struct LoginStamp(long Mark, long SignOutTime)
{
    private const int TimeOffset = 8;
    private const int SignatureOffset = 20; // the bytes between the time and the signature are random, so that each secret is unique
    private const int HalfSignatureBytes = 6;

    public DeviceSecret CreateSecret(Vault vault)
    {
        var secretBytes = Base64Url.DecodeFromChars(DeviceSecret.Generate().Text);
        BinaryPrimitives.WriteInt64LittleEndian(secretBytes, Mark);
        BinaryPrimitives.WriteUInt32LittleEndian(secretBytes.AsSpan(TimeOffset), (uint)SignOutTime);
        Sign(vault, secretBytes).CopyTo(secretBytes.AsSpan(SignatureOffset));
        return DeviceSecret.Parse(Base64Url.EncodeToString(secretBytes))!;
    }

    /// <returns>The stamp, or an empty one if it wasn't signed with this server's key.</returns>
    public static LoginStamp Read(Vault vault, DeviceSecret deviceSecret)
    {
        var secretBytes = Base64Url.DecodeFromChars(deviceSecret.Text);
        var signature = Sign(vault, secretBytes);
        if (!IsHalfValid(..HalfSignatureBytes)) return default;
        var mark = BinaryPrimitives.ReadInt64LittleEndian(secretBytes);
        return new(mark, IsHalfValid(HalfSignatureBytes..) ? ReadSignOutTime(secretBytes) : 0);

        bool IsHalfValid(Range half) =>
            CryptographicOperations.FixedTimeEquals(signature.AsSpan(half), secretBytes.AsSpan(SignatureOffset)[half]);
    }

    /// <summary>Signs a stamp. The second half of the signature confirms the time, and also needs the salt.</summary>
    private static byte[] Sign(Vault vault, byte[] secretBytes)
    {
        var signedBytes = secretBytes.AsSpan(0, SignatureOffset);
        var signature = vault.Sign(signedBytes);
        // A time of 0 means that the player has never signed all devices out. Sign it without the salt, which backups
        // from older servers don't have.
        var timeSignature = ReadSignOutTime(secretBytes) == 0 ? signature : vault.SignWithSalt(signedBytes);
        return [.. signature[..HalfSignatureBytes], .. timeSignature[HalfSignatureBytes..(2 * HalfSignatureBytes)]];
    }

    private static uint ReadSignOutTime(byte[] secretBytes) => BinaryPrimitives.ReadUInt32LittleEndian(secretBytes.AsSpan(TimeOffset));
}
