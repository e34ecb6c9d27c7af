using System.IO;
using System.Net;
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Fenwaith.Server;

/// <summary>What a server proves itself with: a certificate that it was given, or one of its own.</summary>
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

    /// <summary>What games call the server that it belongs to.</summary>
    public string Name
    {
        get
        {
            if (IsSelfSigned) return Fingerprint;
            var name = _certificate.GetNameInfo(X509NameType.DnsName, forIssuer: false);
            return name != "" ? name : Addresses.Select(OwnAddresses.Write).FirstOrDefault("");
        }
    }

    /// <summary>Whether games that call the server so have checked this certificate.</summary>
    public bool Proves(string name) => IsCalled(name) || IsFor(name);

    /// <summary>Whether that is its fingerprint, which games that were told it call the server.</summary>
    public bool IsCalled(string name) => string.Equals(name, Fingerprint, StringComparison.OrdinalIgnoreCase);

    /// <summary>Nobody else vouches for it, so games must be told its fingerprint.</summary>
    public bool IsSelfSigned => _certificate.SubjectName.RawData.AsSpan().SequenceEqual(_certificate.IssuerName.RawData);

    /// <summary>Only games that were told its fingerprint believe it still.</summary>
    public bool HasRunOut => _certificate.NotAfter.ToUniversalTime() < DateTime.UtcNow;

    /// <param name="name">Empty for an address.</param>
    public bool IsSignedFor(string name) => name == "" ? Addresses.Any() : IsFor(name);

    /// <summary>Anybody can send any name, and a fingerprint is too long for one: .NET would throw.</summary>
    private bool IsFor(string name) => Uri.CheckHostName(name) != UriHostNameType.Unknown && _certificate.MatchesHostname(name);

    /// <summary>Whether it is for all hosts of a domain. Most such certificates name the domain itself too, many of them first.</summary>
    public bool IsForDomain => !IsSelfSigned
        && OtherNames.SelectMany(static names => names.EnumerateDnsNames()).Append(Name).Any(static name => name.StartsWith('*'));

    private IEnumerable<IPAddress> Addresses => OtherNames.SelectMany(static names => names.EnumerateIPAddresses());

    private IEnumerable<X509SubjectAlternativeNameExtension> OtherNames =>
        _certificate.Extensions.OfType<X509SubjectAlternativeNameExtension>();

    public static bool HasOwn(string folder) => File.Exists(Path.Combine(folder, OwnFile));

    /// <summary>The one that this server has drawn at its first start.</summary>
    /// <exception cref="InvalidOperationException">It can't be used any more.</exception>
    public static ServerCertificate Own(string folder)
    {
        var path = Path.Combine(folder, OwnFile);
        if (!HasOwn(folder)) PrivateFile.WriteOnce(path, Draw());
        try { return Load(path); }
        catch (InvalidOperationException error) when (error.InnerException is CryptographicException)
        {
            throw new InvalidOperationException($"{path} is empty or damaged. Players know this server by it: put it back from a backup. "
                + "If there is none, delete it. The server then makes a new one, and all players need the line that it prints.", error);
        }
    }

    /// <param name="path">A PFX without a password, or a PEM with the key and perhaps the certificates of those who signed.</param>
    /// <exception cref="InvalidOperationException">There is no such certificate.</exception>
    public static ServerCertificate Load(string path)
    {
        try
        {
            var text = File.ReadAllText(path);
            var all = text.Contains("-----BEGIN", StringComparison.Ordinal) ? ReadPem(text)
                : X509CertificateLoader.LoadPkcs12CollectionFromFile(path, password: null);
            var own = all.FirstOrDefault(static one => one.HasPrivateKey) ?? throw new CryptographicException("It holds no key.");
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
        // Windows serves only with keys that came out of a PFX.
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
