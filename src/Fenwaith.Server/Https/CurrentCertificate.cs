namespace Fenwaith.Server;

/// <summary>
/// The certificate that the server currently uses. A certificate from an authority expires after some months, and the
/// operator then replaces its file. The server therefore reads the file for each new connection, which takes almost no
/// time compared to the TLS handshake.
/// </summary>
internal sealed class CurrentCertificate(HostSettings settings)
{
    private readonly Lock _lock = new();
    private ServerCertificate? _operatorCertificate;
    private ServerCertificate? _selfSignedCertificate;
    private byte[] _lastTriedContent = []; // the content of the operator's file when the server last tried to load it

    /// <summary>Returns the operator's certificate, or a self-signed one if the operator has none.</summary>
    /// <exception cref="InvalidOperationException">Thrown if there is no usable certificate.</exception>
    public ServerCertificate Get()
    {
        if (settings.CertificateFile == "") return GetSelfSigned();
        lock (_lock)
        {
            var content = ReadFile();
            var hasChanged = !content.AsSpan().SequenceEqual(_lastTriedContent);
            if (_operatorCertificate != null && !hasChanged) return _operatorCertificate;

            _lastTriedContent = content;
            try { _operatorCertificate = CertificateFiles.Load(settings.CertificateFile); }
            catch (InvalidOperationException error) when (_operatorCertificate != null)
            {
                settings.Log(error.Message); // keep the old certificate until the file changes again
            }
            return _operatorCertificate;
        }
    }

    /// <summary>Returns the certificate whose fingerprint players may know: the self-signed one, if any.</summary>
    public ServerCertificate GetFingerprintCertificate()
    {
        var certificate = Get();
        if (certificate.IsSelfSigned) return certificate;
        return CertificateFiles.HasSelfSigned(settings.DataFolder) ? GetSelfSigned() : certificate;
    }

    /// <summary>Returns the certificate to show to a client.</summary>
    /// <param name="hostName">The host name that the client connects to, or an empty string for an IP address.</param>
    public ServerCertificate GetForHost(string hostName)
    {
        var certificate = Get();
        return certificate.IsValidFor(hostName) ? certificate : GetFingerprintCertificate();
    }

    private ServerCertificate GetSelfSigned()
    {
        lock (_lock) return _selfSignedCertificate ??= CertificateFiles.LoadOrCreateSelfSigned(settings.DataFolder);
    }

    /// <returns>The file's content; empty if it can't be read. Loading the certificate then reports the reason.</returns>
    private byte[] ReadFile()
    {
        try { return File.ReadAllBytes(settings.CertificateFile); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return []; }
    }
}
