using System.IO;
using System.Net;
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Fenwaith.Server;

/// <summary>The certificate that proves the server's identity. It comes from the operator, or the server has created it itself.</summary>
public sealed class ServerCertificate
{
    private const string SelfSignedFileName = "certificate.pfx";
    private const int SelfSignedYears = 50;

    private readonly X509Certificate2 _certificate;

    private ServerCertificate(X509Certificate2 certificate, X509Certificate2Collection issuers)
    {
        _certificate = certificate;
        AuthenticationOptions =
            new() { ServerCertificateContext = SslStreamCertificateContext.Create(certificate, issuers, offline: true) };
    }

    public SslServerAuthenticationOptions AuthenticationOptions { get; }

    public string Fingerprint => _certificate.GetCertHashString(HashAlgorithmName.SHA256);

    /// <summary>
    /// The name by which the game knows the server. This is the certificate's host name or IP address, or the fingerprint if the
    /// certificate is self-signed.
    /// </summary>
    public string Name
    {
        get
        {
            if (IsSelfSigned) return Fingerprint;
            var name = _certificate.GetNameInfo(X509NameType.DnsName, forIssuer: false);
            return name != "" ? name : Addresses.Select(LocalAddresses.FormatForUrl).FirstOrDefault("");
        }
    }

    /// <summary>Whether this certificate proves that the server has a certain name. The name is a fingerprint or a host name.</summary>
    public bool MatchesServerName(string name) => HasFingerprint(name) || MatchesHost(name);

    /// <summary>
    /// Whether a name is the certificate's fingerprint. Players who were given the fingerprint use it as the server's name.
    /// </summary>
    public bool HasFingerprint(string name) => string.Equals(name, Fingerprint, StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether the certificate wasn't issued by an authority. Players then need its fingerprint.</summary>
    public bool IsSelfSigned => _certificate.SubjectName.RawData.AsSpan().SequenceEqual(_certificate.IssuerName.RawData);

    /// <summary>Whether the certificate has expired. Only clients that know its fingerprint still accept it then.</summary>
    public bool HasExpired => _certificate.NotAfter.ToUniversalTime() < DateTime.UtcNow;

    /// <param name="hostName">The host name that a client connects to, or an empty string for an IP address.</param>
    public bool IsValidFor(string hostName) => hostName == "" ? Addresses.Any() : MatchesHost(hostName);

    /// <summary>
    /// Whether the certificate is valid for a host name. The name is checked first, because clients can send any text, and .NET throws an
    /// exception for invalid names. Fingerprints, for example, are too long for a host name.
    /// </summary>
    private bool MatchesHost(string hostName) =>
        Uri.CheckHostName(hostName) != UriHostNameType.Unknown && _certificate.MatchesHostname(hostName);

    /// <summary>
    /// Whether this is a wildcard certificate. This checks all of its names, because most wildcard certificates also contain the domain
    /// itself, often as the first name.
    /// </summary>
    public bool IsWildcard => !IsSelfSigned
        && AlternativeNames.SelectMany(static names => names.EnumerateDnsNames()).Append(Name).Any(static name => name.StartsWith('*'));

    private IEnumerable<IPAddress> Addresses => AlternativeNames.SelectMany(static names => names.EnumerateIPAddresses());

    private IEnumerable<X509SubjectAlternativeNameExtension> AlternativeNames =>
        _certificate.Extensions.OfType<X509SubjectAlternativeNameExtension>();

    public static bool HasSelfSigned(string folder) => File.Exists(Path.Combine(folder, SelfSignedFileName));

    /// <summary>Returns the server's self-signed certificate. It is created when the server first needs it.</summary>
    /// <exception cref="InvalidOperationException">Thrown if the certificate is damaged or can't be read.</exception>
    public static ServerCertificate LoadOrCreateSelfSigned(string folder)
    {
        var path = Path.Combine(folder, SelfSignedFileName);
        if (!HasSelfSigned(folder)) PrivateFile.ReadOrCreate(path, CreateSelfSigned());
        try { return Load(path); }
        catch (InvalidOperationException error) when (error.InnerException is CryptographicException)
        {
            throw new InvalidOperationException($"{path} is empty or damaged. Games identify the server by it: restore it from a backup. "
                + "If you have none, delete it. The server then creates a new one, and players need the options that it prints.", error);
        }
    }

    /// <param name="path">A PFX file without a password, or a PEM file that contains the key and optionally the issuers'
    /// certificates.</param>
    /// <exception cref="InvalidOperationException">Thrown if there is no usable certificate.</exception>
    public static ServerCertificate Load(string path)
    {
        try
        {
            var text = File.ReadAllText(path);
            var certificates = text.Contains("-----BEGIN", StringComparison.Ordinal) ? ReadPem(text)
                : X509CertificateLoader.LoadPkcs12CollectionFromFile(path, password: null);
            var ownCertificate = certificates.FirstOrDefault(static certificate => certificate.HasPrivateKey)
                ?? throw new CryptographicException("It has no private key.");
            return new(ownCertificate, certificates);
        }
        catch (Exception error) when (error is CryptographicException or IOException or UnauthorizedAccessException)
        {
            throw new InvalidOperationException($"The certificate {path} can't be used: {error.Message}", error);
        }
    }

    private static X509Certificate2Collection ReadPem(string text)
    {
        using var pemCertificate = X509Certificate2.CreateFromPem(text, text);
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
