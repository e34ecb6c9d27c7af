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
/// <param name="Since">When the player had last ended all sign-ins, in seconds since 1970.</param>
public readonly record struct LoginStamp(long Mark, long Since)
{
    // Drawn bytes stay between the time and the signature, so no two secrets are the same.
    private const int TimeAt = 8, SignatureAt = 20;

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
        if (!CryptographicOperations.FixedTimeEquals(Sign(vault, secret), secret.AsSpan(SignatureAt))) return default;
        return new(BinaryPrimitives.ReadInt64LittleEndian(secret), BinaryPrimitives.ReadUInt32LittleEndian(secret.AsSpan(TimeAt)));
    }

    private static ReadOnlySpan<byte> Sign(Vault vault, byte[] secret) =>
        vault.Sign(secret.AsSpan(0, SignatureAt)).AsSpan(0, secret.Length - SignatureAt);
}
