using System.IO;

namespace Fenwaith.Engine;

/// <summary>
/// The log file, next to the player's files. A new one is started with the game, and whenever the file grows too large. Only one older file
/// is kept.
/// </summary>
internal sealed class LogFile : IDisposable
{
    public const string FileName = "log.txt", PreviousName = "log-before.txt";

    private readonly string _path, _previousPath;
    private readonly int _maxBytes;
    private readonly System.Threading.Lock _lock = new(); // the room server logs from its own thread
    private StreamWriter? _writer;

    public LogFile(string folder, int maxBytes = 1 << 20)
    {
        (_path, _previousPath, _maxBytes) = (Path.Combine(folder, FileName), Path.Combine(folder, PreviousName), maxBytes);
        lock (_lock) TryWrite(StartNewFile);
    }

    public void Write(string line)
    {
        lock (_lock)
        {
            if (_writer == null) return;
            TryWrite(() =>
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
        if (File.Exists(_path)) File.Move(_path, _previousPath, overwrite: true);
        _writer = new(_path) { AutoFlush = true }; // write each line immediately, so that none is lost if the program crashes
    }

    /// <summary>Writes to the file. If that fails, for example on a full disk, logging stops but the game keeps running.</summary>
    private void TryWrite(Action write)
    {
        try { write(); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { _writer = null; }
    }

    public void Dispose()
    {
        lock (_lock)
        {
            if (_writer != null) TryWrite(_writer.Dispose);
            _writer = null;
        }
    }
}
