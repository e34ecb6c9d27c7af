using System.Security.Cryptography;

namespace Fenwaith.Net;

/// <summary>
/// One end's part in a secret that both ends of a connection find together and forget with it. Who records a line can't open it later,
/// even if he comes by the user's secret.
/// </summary>
internal sealed class OneTimeKey : IDisposable
{
    /// <summary>Of what the other end is told.</summary>
    public const int Length = 2 * CoordinateBytes;
    private const int CoordinateBytes = 32;

    private static readonly ECCurve _curve = ECCurve.NamedCurves.nistP256;

    private readonly ECDiffieHellman _own = ECDiffieHellman.Create(_curve);

    public OneTimeKey()
    {
        var point = _own.ExportParameters(includePrivateParameters: false).Q;
        Told = [.. point.X!, .. point.Y!];
    }

    /// <summary>What the other end is told, and anybody may hear.</summary>
    public byte[] Told { get; }

    /// <summary>What both ends find, or nothing when the other one's part is none.</summary>
    public byte[]? Find(ReadOnlySpan<byte> told)
    {
        try
        {
            var point = new ECPoint { X = told[..CoordinateBytes].ToArray(), Y = told[CoordinateBytes..].ToArray() };
            using var other = ECDiffieHellman.Create(new ECParameters { Curve = _curve, Q = point });
            using var part = other.PublicKey;
            return _own.DeriveRawSecretAgreement(part);
        }
        catch (CryptographicException)
        {
            return null;
        }
    }

    public void Dispose() => _own.Dispose();
}
