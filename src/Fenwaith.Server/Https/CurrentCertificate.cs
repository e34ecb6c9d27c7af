using System.IO;
using System.Threading;

namespace Fenwaith.Server;

/// <summary>
/// The certificate of the moment. A given one runs out after some months, and whoever renews it puts it in the place of the old file; players
/// who come after that are shown the new one.
/// </summary>
internal sealed class CurrentCertificate(HostSettings settings)
{
    private static readonly TimeSpan _betweenLooks = TimeSpan.FromMinutes(1);

    private readonly Lock _turn = new();
    private ServerCertificate? _known;
    private byte[] _file = [];
    private DateTimeOffset _looksAgainAt;

    /// <exception cref="InvalidOperationException">There is none that can be used.</exception>
    public ServerCertificate Value
    {
        get
        {
            lock (_turn)
            {
                if (settings.Certificate == "") return _known ??= ServerCertificate.Own(settings.Folder);
                if (_known != null && settings.Calendar.GetUtcNow() < _looksAgainAt) return _known;
                _looksAgainAt = settings.Calendar.GetUtcNow() + _betweenLooks;
                var file = Read();
                if (_known != null && file.AsSpan().SequenceEqual(_file)) return _known;
                try { (_known, _file) = (ServerCertificate.Load(settings.Certificate), file); }
                catch (InvalidOperationException error) when (_known != null) { settings.Log(error.Message); } // the old one holds a while longer
                return _known;
            }
        }
    }

    /// <returns>Nothing when it can't be read: who loads it then says why.</returns>
    private byte[] Read()
    {
        try { return File.ReadAllBytes(settings.Certificate); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return []; }
    }
}
