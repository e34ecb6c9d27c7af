using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Fenwaith.Server;

/// <summary>The certificate that proves the server's identity, from the operator or created by the server itself.</summary>
public sealed class ServerCertificate
{
    private readonly X509Certificate2 _certificate;

    internal ServerCertificate(X509Certificate2 certificate, X509Certificate2Collection issuers)
    {
        _certificate = certificate;
        AuthenticationOptions =
            new() { ServerCertificateContext = SslStreamCertificateContext.Create(certificate, issuers, offline: true) };
    }

    public SslServerAuthenticationOptions AuthenticationOptions { get; }

    public string Fingerprint => _certificate.GetCertHashString(HashAlgorithmName.SHA256);

    /// <summary>The name that the game knows the server by: a host name or address, or the fingerprint.</summary>
    public string Name
    {
        get
        {
            if (IsSelfSigned) return Fingerprint;
            var name = _certificate.GetNameInfo(X509NameType.DnsName, forIssuer: false);
            return name != "" ? name : Addresses.Select(LocalAddresses.FormatForUrl).FirstOrDefault("");
        }
    }

    /// <summary>Whether no authority has issued the certificate. Players then need its fingerprint.</summary>
    public bool IsSelfSigned => _certificate.SubjectName.RawData.AsSpan().SequenceEqual(_certificate.IssuerName.RawData);

    /// <summary>Whether the certificate has expired. Only clients that know its fingerprint still accept it then.</summary>
    public bool HasExpired => _certificate.NotAfter.ToUniversalTime() < DateTime.UtcNow;

    /// <summary>
    /// Whether any of the names is a wildcard. Most such certificates also contain the domain itself.
    /// </summary>
    public bool IsWildcard => !IsSelfSigned
        && AlternativeNames.SelectMany(static names => names.EnumerateDnsNames()).Append(Name)
            .Any(static name => name.StartsWith('*'));

    /// <summary>Whether the certificate proves a server's name, which is a fingerprint or a host name.</summary>
    public bool MatchesServerName(string name) => HasFingerprint(name) || MatchesHost(name);

    /// <summary>Whether a name is the certificate's fingerprint, by which players know a server without a host name.</summary>
    public bool HasFingerprint(string name) => string.Equals(name, Fingerprint, StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether clients that connect to this host accept the certificate.</summary>
    /// <param name="hostName">The host name that a client connects to. It is empty if the client connects to an IP
    /// address, because TLS doesn't tell which one.</param>
    public bool IsValidFor(string hostName) => hostName == "" ? Addresses.Any() : MatchesHost(hostName);

    /// <summary>
    /// Whether the certificate is valid for a host name. The name is checked first, because clients can send any text,
    /// and .NET throws an exception for invalid names. Fingerprints, for example, are too long for a host name.
    /// </summary>
    private bool MatchesHost(string hostName) =>
        Uri.CheckHostName(hostName) != UriHostNameType.Unknown && _certificate.MatchesHostname(hostName);

    private IEnumerable<IPAddress> Addresses => AlternativeNames.SelectMany(static names => names.EnumerateIPAddresses());

    private IEnumerable<X509SubjectAlternativeNameExtension> AlternativeNames =>
        _certificate.Extensions.OfType<X509SubjectAlternativeNameExtension>();
}
