using System.IO;

namespace Fenwaith.Engine;

/// <summary>
/// The log file, next to the player's files. A new one is started with the game, and whenever the file grows too large. Only one older file
/// is kept.
/// </summary>
internal sealed class LogFile : IDisposable
{
    public const string Name = "log.txt", OlderName = "log-before.txt";

    private readonly string _path, _olderPath;
    private readonly int _maxBytes;
    private readonly System.Threading.Lock _gate = new(); // the room server logs from its own thread
    private StreamWriter? _writer;

    public LogFile(string folder, int mostBytes = 1 << 20)
    {
        (_path, _olderPath, _maxBytes) = (Path.Combine(folder, Name), Path.Combine(folder, OlderName), mostBytes);
        lock (_gate) Try(StartNewFile);
    }

    public void Write(string line)
    {
        lock (_gate)
        {
            if (_writer == null) return;
            Try(() =>
            {
                if (_writer.BaseStream.Length + line.Length > _maxBytes) StartNewFile();
                _writer.WriteLine(line);
            });
        }
    }

    /// <summary>Renames the current file to the older one, and starts a new one.</summary>
    private void StartNewFile()
    {
        _writer?.Dispose();
        if (File.Exists(_path)) File.Move(_path, _olderPath, overwrite: true);
        _writer = new(_path) { AutoFlush = true }; // so that nothing is lost if the program crashes
    }

    /// <summary>Writes to the file. If that fails, for example on a full disk, logging stops but the game keeps running.</summary>
    private void Try(Action write)
    {
        try { write(); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { _writer = null; }
    }

    public void Dispose()
    {
        lock (_gate)
        {
            if (_writer != null) Try(_writer.Dispose);
            _writer = null;
        }
    }
}
