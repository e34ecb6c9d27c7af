using System.Buffers.Binary;
using System.Buffers.Text;
using System.Security.Cryptography;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Signed data inside each device's secret that tells whose device it is. With it, a server that was restored from a backup also recognizes
/// devices that have signed in since and are missing in its tables.
/// </summary>
/// <param name="Mark">The account's random number. Its id may belong to another account after a restored backup.</param>
/// <param name="Since">When the player had last ended all sign-ins, in seconds since 1970. 0 if never, or if the signature doesn't confirm
/// it.</param>
public readonly record struct LoginStamp(long Mark, long Since)
{
    // Random bytes remain between the time and the signature, so no two secrets are the same.
    private const int TimeOffset = 8, SignatureOffset = 20, HalfSignatureBytes = 6;

    public DeviceSecret Draw(Vault vault)
    {
        var secret = Base64Url.DecodeFromChars(DeviceSecret.Draw().Text);
        BinaryPrimitives.WriteInt64LittleEndian(secret, Mark);
        BinaryPrimitives.WriteUInt32LittleEndian(secret.AsSpan(TimeOffset), (uint)Since);
        Sign(vault, secret).CopyTo(secret.AsSpan(SignatureOffset));
        return DeviceSecret.Read(Base64Url.EncodeToString(secret))!;
    }

    /// <returns>An empty stamp if this server hasn't signed it.</returns>
    public static LoginStamp Read(Vault vault, DeviceSecret from)
    {
        var secret = Base64Url.DecodeFromChars(from.Text);
        var signature = Sign(vault, secret);
        if (!IsRight(..HalfSignatureBytes)) return default;
        return new(BinaryPrimitives.ReadInt64LittleEndian(secret), IsRight(HalfSignatureBytes..) ? ReadSince(secret) : 0);

        bool IsRight(Range half) => CryptographicOperations.FixedTimeEquals(signature.AsSpan(half), secret.AsSpan(SignatureOffset)[half]);
    }

    /// <summary>
    /// The second half of the signature confirms the time, and also needs the salt. Otherwise somebody who has found out a short key could
    /// forge a later time for a device that a new password has signed out. An older backup doesn't have the salt; then the first half still
    /// lets in players who have never ended their sign-ins.
    /// </summary>
    private static byte[] Sign(Vault vault, byte[] secret)
    {
        var text = secret.AsSpan(0, SignatureOffset);
        var ofTime = vault.Sign(text, isSalted: ReadSince(secret) != 0); // older servers have no salt
        return [.. vault.Sign(text)[..HalfSignatureBytes], .. ofTime[HalfSignatureBytes..(2 * HalfSignatureBytes)]];
    }

    private static uint ReadSince(byte[] secret) => BinaryPrimitives.ReadUInt32LittleEndian(secret.AsSpan(TimeOffset));
}
