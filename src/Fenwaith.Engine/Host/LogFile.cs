namespace Fenwaith.Engine;

/// <summary>The log file. When a new one is started, one older file is kept.</summary>
internal sealed class LogFile : IDisposable
{
    public const string FileName = "log.txt", PreviousName = "log-before.txt";
    private const int MaxFileBytes = 1 << 20;

    private readonly string _path, _previousPath;
    private readonly int _maxBytes;
    private readonly System.Threading.Lock _lock = new(); // the room server logs from its own thread
    private StreamWriter? _writer;

    public LogFile(string folder, int maxBytes = MaxFileBytes)
    {
        _path = Path.Combine(folder, FileName);
        _previousPath = Path.Combine(folder, PreviousName);
        _maxBytes = maxBytes;
        TryAccess(StartNewFile);
    }

    public void Write(string line)
    {
        lock (_lock)
        {
            if (_writer == null) return;
            TryAccess(() =>
            {
                if (_writer.BaseStream.Length + line.Length > _maxBytes) StartNewFile();
                _writer.WriteLine(line);
            });
        }
    }

    private void StartNewFile()
    {
        _writer?.Dispose();
        if (File.Exists(_path)) File.Move(_path, _previousPath, overwrite: true);
        // Write each line immediately, so that none is lost if the program crashes.
        _writer = new(_path) { AutoFlush = true };
    }

    /// <summary>Does something with the file. If that fails, for example on a full disk, logging stops.</summary>
    private void TryAccess(Action operation)
    {
        try { operation(); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { _writer = null; }
    }

    public void Dispose()
    {
        lock (_lock)
        {
            if (_writer != null) TryAccess(_writer.Dispose);
            _writer = null;
        }
    }
}
