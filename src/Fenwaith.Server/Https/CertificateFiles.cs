using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Fenwaith.Server;

/// <summary>Loads the operator's certificate, or the self-signed one that the server creates for itself.</summary>
public static class CertificateFiles
{
    private const string SelfSignedFileName = "certificate.pfx";
    private const int SelfSignedYears = 50;

    public static bool HasSelfSigned(string folder) => File.Exists(Path.Combine(folder, SelfSignedFileName));

    /// <summary>Returns the server's self-signed certificate. It is created when the server first needs it.</summary>
    /// <exception cref="InvalidOperationException">Thrown if the certificate is damaged or can't be read.</exception>
    public static ServerCertificate LoadOrCreateSelfSigned(string folder)
    {
        var path = Path.Combine(folder, SelfSignedFileName);
        if (!HasSelfSigned(folder)) PrivateFile.ReadOrCreate(path, CreateSelfSigned()); // another server may create it at the same time
        try { return Load(path); }
        catch (InvalidOperationException error) when (error.InnerException is CryptographicException)
        {
            // A new certificate has another fingerprint, which is one of the options that players start the game with.
            throw new InvalidOperationException($"{path} is empty or damaged. Games identify the server by it: restore it from a backup. "
                + "If you have none, delete it. The server then creates a new one, and players need the options that it prints.", error);
        }
    }

    /// <param name="path">A PFX file without a password, or a PEM file that contains the key and optionally the
    /// issuers' certificates.</param>
    /// <exception cref="InvalidOperationException">Thrown if there is no usable certificate.</exception>
    public static ServerCertificate Load(string path)
    {
        try
        {
            var text = File.ReadAllText(path);
            var isPem = text.Contains("-----BEGIN", StringComparison.Ordinal);
            var certificates = isPem ? ReadPem(text) : X509CertificateLoader.LoadPkcs12CollectionFromFile(path, password: null);
            var ownCertificate = certificates.FirstOrDefault(static certificate => certificate.HasPrivateKey)
                ?? throw new CryptographicException("It has no private key.");
            return new(ownCertificate, issuers: certificates);
        }
        catch (Exception error) when (error is CryptographicException or IOException or UnauthorizedAccessException)
        {
            throw new InvalidOperationException($"The certificate {path} can't be used: {error.Message}", error);
        }
    }

    private static X509Certificate2Collection ReadPem(string text)
    {
        using var pemCertificate = X509Certificate2.CreateFromPem(certPem: text, keyPem: text);
        // Windows can only use keys that were loaded from a PFX.
        var certificates = new X509Certificate2Collection(
            X509CertificateLoader.LoadPkcs12(pemCertificate.Export(X509ContentType.Pkcs12), password: null));
        certificates.ImportFromPem(text);
        return certificates;
    }

    private static byte[] CreateSelfSigned()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var now = DateTimeOffset.UtcNow;
        var request = new CertificateRequest("CN=Fenwaith server", key, HashAlgorithmName.SHA256);
        using var certificate = request.CreateSelfSigned(now.AddDays(-1), now.AddYears(SelfSignedYears));
        return certificate.Export(X509ContentType.Pkcs12);
    }
}
