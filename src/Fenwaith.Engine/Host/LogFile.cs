using System.IO;

namespace Fenwaith.Engine;

/// <summary>The log file, next to the player's files. To keep it small, only the newest lines and one older file are kept.</summary>
internal sealed class LogFile : IDisposable
{
    public const string Name = "log.txt", OlderName = "log-before.txt";

    private readonly string _path, _olderPath;
    private readonly int _maxBytes;
    private readonly System.Threading.Lock _gate = new(); // the room server writes from a thread of its own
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

    /// <summary>Turns the current file into the older one, and starts a new one.</summary>
    private void StartNewFile()
    {
        _writer?.Dispose();
        if (File.Exists(_path)) File.Move(_path, _olderPath, overwrite: true);
        _writer = new(_path) { AutoFlush = true }; // nothing is lost when the program crashes
    }

    /// <summary>A full disk ends the log, not the game.</summary>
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
