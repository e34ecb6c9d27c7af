using System.Buffers.Binary;
using System.Buffers.Text;
using System.Security.Cryptography;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Signed data in each device's secret that identifies the account. With it, a server that was restored from a backup can recognize devices
/// that signed in after the backup was made.
/// </summary>
/// <param name="Mark">The account's random number. The account's id isn't enough, because after a backup is restored, it may belong to
/// another account.</param>
/// <param name="Since">When the player had last ended all sign-ins, in seconds since 1970. 0 if never, or if the signature doesn't confirm
/// it.</param>
public readonly record struct LoginStamp(long Mark, long Since)
{
    // There are random bytes between the time and the signature, so that each secret is unique.
    private const int TimeOffset = 8, SignatureOffset = 20, HalfSignatureBytes = 6;

    public DeviceSecret Draw(Vault vault)
    {
        var secret = Base64Url.DecodeFromChars(DeviceSecret.Draw().Text);
        BinaryPrimitives.WriteInt64LittleEndian(secret, Mark);
        BinaryPrimitives.WriteUInt32LittleEndian(secret.AsSpan(TimeOffset), (uint)Since);
        Sign(vault, secret).CopyTo(secret.AsSpan(SignatureOffset));
        return DeviceSecret.Read(Base64Url.EncodeToString(secret))!;
    }

    /// <returns>The stamp; an empty one if this server hasn't signed it.</returns>
    public static LoginStamp Read(Vault vault, DeviceSecret from)
    {
        var secret = Base64Url.DecodeFromChars(from.Text);
        var signature = Sign(vault, secret);
        if (!IsRight(..HalfSignatureBytes)) return default;
        return new(BinaryPrimitives.ReadInt64LittleEndian(secret), IsRight(HalfSignatureBytes..) ? ReadSince(secret) : 0);

        bool IsRight(Range half) => CryptographicOperations.FixedTimeEquals(signature.AsSpan(half), secret.AsSpan(SignatureOffset)[half]);
    }

    /// <summary>
    /// Signs a stamp. The second half of the signature confirms the time, and also needs the salt. Otherwise, somebody who has cracked a
    /// short key could forge a later time for a device that was signed out by a new password. Older backups have no salt. The first half is
    /// then enough for players who have never ended their sign-ins.
    /// </summary>
    private static byte[] Sign(Vault vault, byte[] secret)
    {
        var text = secret.AsSpan(0, SignatureOffset);
        var ofTime = vault.Sign(text, isSalted: ReadSince(secret) != 0); // older servers have no salt
        return [.. vault.Sign(text)[..HalfSignatureBytes], .. ofTime[HalfSignatureBytes..(2 * HalfSignatureBytes)]];
    }

    private static uint ReadSince(byte[] secret) => BinaryPrimitives.ReadUInt32LittleEndian(secret.AsSpan(TimeOffset));
}
