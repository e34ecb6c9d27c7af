using System.IO;
using System.Threading;

namespace Fenwaith.Server;

/// <summary>
/// The certificate that the server currently uses. A certificate from an authority expires after some months, and the operator then
/// replaces its file. The server therefore reads the file for each new connection, which takes almost no time compared to the TLS
/// handshake.
/// </summary>
internal sealed class CurrentCertificate(HostSettings settings)
{
    private readonly Lock _lock = new();
    private ServerCertificate? _currentCertificate;
    private ServerCertificate? _selfSignedCertificate;
    private byte[] _fileContent = [];

    /// <exception cref="InvalidOperationException">Thrown if there is no usable certificate.</exception>
    public ServerCertificate Value
    {
        get
        {
            lock (_lock)
            {
                if (settings.CertificateFile == "")
                    return _currentCertificate ??= CertificateFiles.LoadOrCreateSelfSigned(settings.DataFolder);
                var content = ReadFile();
                if (_currentCertificate != null && content.AsSpan().SequenceEqual(_fileContent)) return _currentCertificate;
                _fileContent = content;
                try
                {
                    _currentCertificate = CertificateFiles.Load(settings.CertificateFile);
                }
                catch (InvalidOperationException error) when (_currentCertificate != null)
                {
                    settings.Log(error.Message); // keep the old certificate until the file changes again
                }
                return _currentCertificate;
            }
        }
    }

    /// <summary>
    /// The server's self-signed certificate if it has one, because players may have been given its fingerprint. Otherwise, the current
    /// certificate.
    /// </summary>
    public ServerCertificate FingerprintCertificate
    {
        get
        {
            var certificate = Value;
            if (certificate.IsSelfSigned || !CertificateFiles.HasSelfSigned(settings.DataFolder)) return certificate;
            lock (_lock) return _selfSignedCertificate ??= CertificateFiles.LoadOrCreateSelfSigned(settings.DataFolder);
        }
    }

    /// <param name="hostName">The host name that the client connects to, or an empty string for an IP address.</param>
    public ServerCertificate GetCertificateForHost(string hostName) =>
        Value is var certificate && certificate.IsValidFor(hostName) ? certificate : FingerprintCertificate;

    /// <returns>The file's content. It is empty if the file can't be read; loading the certificate then reports the reason.</returns>
    private byte[] ReadFile()
    {
        try { return File.ReadAllBytes(settings.CertificateFile); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return []; }
    }
}
