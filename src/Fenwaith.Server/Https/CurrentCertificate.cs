using System.IO;
using System.Threading;

namespace Fenwaith.Server;

/// <summary>
/// The certificate of the moment. A given one runs out after some months, and whoever renews it puts it in the place
/// of the old file. So each new connection looks at the file, which costs next to nothing beside its handshake.
/// </summary>
internal sealed class CurrentCertificate(HostSettings settings)
{
    private readonly Lock _turn = new();
    private ServerCertificate? _known, _own;
    private byte[] _file = [];

    /// <exception cref="InvalidOperationException">There is none that can be used.</exception>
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
                    settings.Log(error.Message); // the old one holds until the file changes again
                }
                return _known;
            }
        }
    }

    /// <summary>
    /// The one whose fingerprint games were told. Their accounts hang on the server's own, so it stays beside one for the server's name.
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

    /// <param name="calledName">Empty when a game calls an address.</param>
    public ServerCertificate For(string calledName) => Value is var given && given.IsSignedFor(calledName) ? given : Told;

    /// <returns>Nothing when it can't be read: who loads it then says why.</returns>
    private byte[] Read()
    {
        try { return File.ReadAllBytes(settings.Certificate); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return []; }
    }
}
