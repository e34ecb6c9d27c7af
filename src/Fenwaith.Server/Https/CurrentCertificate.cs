using System.IO;
using System.Threading;

namespace Fenwaith.Server;

/// <summary>
/// The certificate that is valid at the moment. A given one expires after some months, and the host replaces its file. So the file is
/// checked for each new connection, which costs almost nothing compared to the handshake.
/// </summary>
internal sealed class CurrentCertificate(HostSettings settings)
{
    private readonly Lock _turn = new();
    private ServerCertificate? _known, _own;
    private byte[] _file = [];

    /// <exception cref="InvalidOperationException">There is no usable certificate.</exception>
    public ServerCertificate Value
    {
        get
        {
            lock (_turn)
            {
                if (settings.Certificate == "") return _known ??= ServerCertificate.Own(settings.Folder);
                var file = Read();
                if (_known != null && file.AsSpan().SequenceEqual(_file)) return _known;
                _file = file;
                try
                {
                    _known = ServerCertificate.Load(settings.Certificate);
                }
                catch (InvalidOperationException error) when (_known != null)
                {
                    settings.Log(error.Message); // keep the old one until the file changes again
                }
                return _known;
            }
        }
    }

    /// <summary>
    /// The certificate whose fingerprint players were given. Games use it to recognize the server that has their accounts, so the server's
    /// own certificate stays in use beside one for the server's name.
    /// </summary>
    public ServerCertificate Told
    {
        get
        {
            var given = Value;
            if (given.IsSelfSigned || !ServerCertificate.HasOwn(settings.Folder)) return given;
            lock (_turn) return _own ??= ServerCertificate.Own(settings.Folder);
        }
    }

    /// <param name="calledName">The host name that the game connects to; empty for an IP address.</param>
    public ServerCertificate For(string calledName) => Value is var given && given.IsSignedFor(calledName) ? given : Told;

    /// <returns>Empty if it can't be read. Loading it then reports the reason.</returns>
    private byte[] Read()
    {
        try { return File.ReadAllBytes(settings.Certificate); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return []; }
    }
}
