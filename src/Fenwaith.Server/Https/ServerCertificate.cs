using System.IO;
using System.Net;
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Fenwaith.Server;

/// <summary>The certificate that proves the server's identity: one that it was given, or its own.</summary>
public sealed class ServerCertificate
{
    private const string OwnFile = "certificate.pfx";
    private const int OwnYears = 50;

    private readonly X509Certificate2 _certificate;

    private ServerCertificate(X509Certificate2 certificate, X509Certificate2Collection signers)
    {
        _certificate = certificate;
        Options = new() { ServerCertificateContext = SslStreamCertificateContext.Create(certificate, signers, offline: true) };
    }

    public SslServerAuthenticationOptions Options { get; }

    public string Fingerprint => _certificate.GetCertHashString(HashAlgorithmName.SHA256);

    /// <summary>The name by which games know the server: the certificate's host name, or the fingerprint if it is self-signed.</summary>
    public string Name
    {
        get
        {
            if (IsSelfSigned) return Fingerprint;
            var name = _certificate.GetNameInfo(X509NameType.DnsName, forIssuer: false);
            return name != "" ? name : Addresses.Select(OwnAddresses.Write).FirstOrDefault("");
        }
    }

    /// <summary>Whether games that know the server by this name have checked this certificate.</summary>
    public bool MatchesServerName(string name) => HasFingerprint(name) || MatchesHost(name);

    /// <summary>
    /// Whether the name is the certificate's fingerprint. Games that were given the fingerprint use it as the server's name.
    /// </summary>
    public bool HasFingerprint(string name) => string.Equals(name, Fingerprint, StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether no authority has signed it, so that games need its fingerprint.</summary>
    public bool IsSelfSigned => _certificate.SubjectName.RawData.AsSpan().SequenceEqual(_certificate.IssuerName.RawData);

    /// <summary>Whether it has expired. Only games that were given its fingerprint still accept it then.</summary>
    public bool HasExpired => _certificate.NotAfter.ToUniversalTime() < DateTime.UtcNow;

    /// <param name="name">The host name that a client connects to; empty for an IP address.</param>
    public bool IsSignedFor(string name) => name == "" ? Addresses.Any() : MatchesHost(name);

    /// <summary>Clients can send any name, and .NET throws if one isn't valid. A fingerprint, for example, is too long.</summary>
    private bool MatchesHost(string name) => Uri.CheckHostName(name) != UriHostNameType.Unknown && _certificate.MatchesHostname(name);

    /// <summary>
    /// Whether it is for all hosts of a domain. Most such certificates also contain the domain itself, often as the first name.
    /// </summary>
    public bool IsWildcard => !IsSelfSigned
        && AlternativeNames.SelectMany(static names => names.EnumerateDnsNames()).Append(Name).Any(static name => name.StartsWith('*'));

    private IEnumerable<IPAddress> Addresses => AlternativeNames.SelectMany(static names => names.EnumerateIPAddresses());

    private IEnumerable<X509SubjectAlternativeNameExtension> AlternativeNames =>
        _certificate.Extensions.OfType<X509SubjectAlternativeNameExtension>();

    public static bool HasOwn(string folder) => File.Exists(Path.Combine(folder, OwnFile));

    /// <summary>The certificate that this server has created at its first start.</summary>
    /// <exception cref="InvalidOperationException">It can't be used any more.</exception>
    public static ServerCertificate Own(string folder)
    {
        var path = Path.Combine(folder, OwnFile);
        if (!HasOwn(folder)) PrivateFile.WriteOnce(path, Draw());
        try { return Load(path); }
        catch (InvalidOperationException error) when (error.InnerException is CryptographicException)
        {
            throw new InvalidOperationException($"{path} is empty or damaged. Games identify the server by it: restore it from a backup. "
                + "If you have none, delete it. The server then creates a new one, and players need the options that it prints.", error);
        }
    }

    /// <param name="path">A PFX without a password, or a PEM with the key and perhaps the issuers' certificates.</param>
    /// <exception cref="InvalidOperationException">There is no usable certificate.</exception>
    public static ServerCertificate Load(string path)
    {
        try
        {
            var text = File.ReadAllText(path);
            var all = text.Contains("-----BEGIN", StringComparison.Ordinal) ? ReadPem(text)
                : X509CertificateLoader.LoadPkcs12CollectionFromFile(path, password: null);
            var own = all.FirstOrDefault(static one => one.HasPrivateKey) ?? throw new CryptographicException("It has no private key.");
            return new(own, all);
        }
        catch (Exception error) when (error is CryptographicException or IOException or UnauthorizedAccessException)
        {
            throw new InvalidOperationException($"The certificate {path} can't be used: {error.Message}", error);
        }
    }

    private static X509Certificate2Collection ReadPem(string text)
    {
        using var read = X509Certificate2.CreateFromPem(text, text);
        // Windows can only use keys that were loaded from a PFX.
        var all = new X509Certificate2Collection(X509CertificateLoader.LoadPkcs12(read.Export(X509ContentType.Pkcs12), password: null));
        all.ImportFromPem(text);
        return all;
    }

    private static byte[] Draw()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var now = DateTimeOffset.UtcNow;
        var request = new CertificateRequest("CN=Fenwaith server", key, HashAlgorithmName.SHA256);
        using var drawn = request.CreateSelfSigned(now.AddDays(-1), now.AddYears(OwnYears));
        return drawn.Export(X509ContentType.Pkcs12);
    }
}
