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
    private ServerCertificate? _current;
    private ServerCertificate? _own;
    private byte[] _fileContent = [];

    /// <exception cref="InvalidOperationException">There is no usable certificate.</exception>
    public ServerCertificate Value
    {
        get
        {
            lock (_lock)
            {
                if (settings.Certificate == "")
                    return _current ??= ServerCertificate.LoadOrCreateOwn(settings.Folder);
                var file = Read();
                if (_current != null && file.AsSpan().SequenceEqual(_fileContent)) return _current;
                _fileContent = file;
                try
                {
                    _current = ServerCertificate.Load(settings.Certificate);
                }
                catch (InvalidOperationException error) when (_current != null)
                {
                    settings.Log(error.Message); // keep the old certificate until the file changes again
                }
                return _current;
            }
        }
    }

    /// <summary>
    /// The certificate whose fingerprint players were given. The game uses the fingerprint to recognise the server that has its account, so
    /// the server's self-signed certificate stays in use even if there is another one from an authority.
    /// </summary>
    public ServerCertificate FingerprintCertificate
    {
        get
        {
            var given = Value;
            if (given.IsSelfSigned || !ServerCertificate.HasOwn(settings.Folder)) return given;
            lock (_lock) return _own ??= ServerCertificate.LoadOrCreateOwn(settings.Folder);
        }
    }

    /// <param name="calledName">The host name that the client connects to, or an empty text for an IP address.</param>
    public ServerCertificate GetForHost(string calledName) =>
        Value is var given && given.IsSignedFor(calledName) ? given : FingerprintCertificate;

    /// <returns>The file's content. It is empty if the file can't be read; loading the certificate then reports the reason.</returns>
    private byte[] Read()
    {
        try { return File.ReadAllBytes(settings.Certificate); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return []; }
    }
}
