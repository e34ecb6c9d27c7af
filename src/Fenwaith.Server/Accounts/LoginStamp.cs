using System.Buffers.Binary;
using System.Buffers.Text;
using System.Security.Cryptography;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Stands in the secret of each machine and says whose it is. So a server that has gone back to a backup
/// also knows the machines that have signed in since then, and are in none of its tables.
/// </summary>
/// <param name="Mark">The account's. Its number may be another's by now.</param>
/// <param name="Since">When the player had last ended all sign-ins, in seconds since 1970. 0: never, or nobody vouches for it.</param>
public readonly record struct LoginStamp(long Mark, long Since)
{
    // Drawn bytes stay between the time and the signature, so no two secrets are the same.
    private const int TimeAt = 8, SignatureAt = 20, HalfOfSignature = 6;

    public MachineSecret Draw(Vault vault)
    {
        var secret = Base64Url.DecodeFromChars(MachineSecret.Draw().Text);
        BinaryPrimitives.WriteInt64LittleEndian(secret, Mark);
        BinaryPrimitives.WriteUInt32LittleEndian(secret.AsSpan(TimeAt), (uint)Since);
        Sign(vault, secret).CopyTo(secret.AsSpan(SignatureAt));
        return MachineSecret.Read(Base64Url.EncodeToString(secret))!;
    }

    /// <returns>Nobody's, when this server has not signed it.</returns>
    public static LoginStamp Read(Vault vault, MachineSecret from)
    {
        var secret = Base64Url.DecodeFromChars(from.Text);
        var signature = Sign(vault, secret);
        if (!IsRight(..HalfOfSignature)) return default;
        return new(BinaryPrimitives.ReadInt64LittleEndian(secret), IsRight(HalfOfSignature..) ? SinceOf(secret) : 0);

        bool IsRight(Range half) => CryptographicOperations.FixedTimeEquals(signature.AsSpan(half), secret.AsSpan(SignatureAt)[half]);
    }

    /// <summary>
    /// The second half vouches for the time, and needs the salt too: whoever has found out a short key could otherwise let a machine
    /// that a new password has signed out say that it has come since. Without that salt, which an older backup doesn't have,
    /// the first half still opens the accounts of those who have ended nothing.
    /// </summary>
    private static byte[] Sign(Vault vault, byte[] secret)
    {
        var text = secret.AsSpan(0, SignatureAt);
        var ofTime = vault.Sign(text, isSalted: SinceOf(secret) != 0); // older servers know none
        return [.. vault.Sign(text)[..HalfOfSignature], .. ofTime[HalfOfSignature..(2 * HalfOfSignature)]];
    }

    private static uint SinceOf(byte[] secret) => BinaryPrimitives.ReadUInt32LittleEndian(secret.AsSpan(TimeAt));
}
