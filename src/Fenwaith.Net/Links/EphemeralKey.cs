namespace Fenwaith.Net;

/// <summary>A temporary key pair, so that even someone with the user's secret can't decrypt a recorded connection later.</summary>
internal sealed class EphemeralKey : IDisposable
{
    public const int Length = 2 * CoordinateBytes; // the length of a public key in bytes
    private const int CoordinateBytes = 32;

    private static readonly ECCurve _curve = ECCurve.NamedCurves.nistP256;

    private readonly ECDiffieHellman _keyPair = ECDiffieHellman.Create(_curve);

    public EphemeralKey()
    {
        var point = _keyPair.ExportParameters(includePrivateParameters: false).Q;
        PublicKey = [.. point.X!, .. point.Y!];
    }

    public byte[] PublicKey { get; }

    /// <summary>Derives the shared secret from the other end's public key; null if that key is invalid.</summary>
    public byte[]? DeriveSharedSecret(ReadOnlySpan<byte> otherPublicKey)
    {
        try
        {
            var point = new ECPoint { X = otherPublicKey[..CoordinateBytes].ToArray(), Y = otherPublicKey[CoordinateBytes..].ToArray() };
            using var otherKeyPair = ECDiffieHellman.Create(new ECParameters { Curve = _curve, Q = point });
            using var importedKey = otherKeyPair.PublicKey;
            return _keyPair.DeriveRawSecretAgreement(importedKey);
        }
        catch (CryptographicException)
        {
            return null;
        }
    }

    public void Dispose() => _keyPair.Dispose();
}
