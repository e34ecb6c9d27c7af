using System.Collections.Concurrent;
using System.IO;
using System.Runtime.InteropServices;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>
/// Writes files on a background thread, so that frames don't wait for the disk. Each new version is written to a temporary file, which
/// replaces the old version once it's complete. So there is always a complete version.
/// </summary>
internal sealed partial class FileWriter : IDisposable
{
    private const int MillisecondsToRetry = 3000;

    /// <summary>
    /// How long to wait for a locked file when reading. This is longer than when writing, because players would have to start over without
    /// their file.
    /// </summary>
    private const int SecondsToRead = 10;

    /// <summary>How long to wait for a locked file when writing. Quitting must not take much longer because of it.</summary>
    private const int SecondsToWrite = 3;

    private const string NewEnding = ".new", UnreadableEnding = ".unreadable";

    private readonly string _folder;
    private readonly bool _isBroken;
    private readonly Thread _thread;

    /// <summary>
    /// New content of each file, or null to delete it. Files are written in the order of the calls, so that an encryption key is saved
    /// before the file that needs it.
    /// </summary>
    private readonly OrderedDictionary<string, byte[]?> _pending = [];

    private readonly ConcurrentQueue<string> _failureMessages = [];

    /// <summary>Pending files whose last write has failed. They are tried again later.</summary>
    private readonly HashSet<string> _failed = [];

    /// <summary>Files whose newest version isn't saved yet because of an error.</summary>
    private readonly HashSet<string> _refused = [];

    /// <summary>Existing files that couldn't be read. They are renamed before a new version is saved.</summary>
    private readonly HashSet<string> _unreadable = [];

    /// <summary>When each locked file was first found to be locked, in milliseconds.</summary>
    private readonly Dictionary<string, long> _lockedSince = [];
    private bool _isClosing;

    /// <param name="isBroken">Whether the folder is known to be read-only. Failures aren't logged then.</param>
    public FileWriter(string folder, bool isBroken)
    {
        (_folder, _isBroken) = (folder, isBroken);
        _thread = new Thread(WriteFiles) { Name = "files", IsBackground = true };
        _thread.Start();
    }

    /// <summary>
    /// Returns the newest version of a file, even if it hasn't been written to the disk yet, or null if the file doesn't exist or can't be
    /// read.
    /// </summary>
    public byte[]? Read(string name)
    {
        lock (_pending)
            if (_pending.TryGetValue(name, out var waiting)) return waiting;
        var path = Path.Combine(_folder, name);
        try
        {
            return HeldFile.Use(SecondsLeftToRead(path), () =>
            {
                ForgetUnlocked();
                return File.ReadAllBytes(path);
            });
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException) { return null; }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            lock (_pending) _unreadable.Add(name);
            Log.Error($"{path} can't be read ({error.Message}). "
                + "The game continues without it, and keeps it next to the new one. Fix its permissions, and rename it back.");
            return null;
        }
    }

    /// <summary>
    /// Returns how long to wait for a locked file. A program that locks one file often locks all of them, and the game's window isn't open
    /// yet while they are read. So the time limit runs for all locked files at once. A file that is locked later gets the full time.
    /// </summary>
    private int SecondsLeftToRead(string path)
    {
        if (!HeldFile.IsLocked(path)) return SecondsToRead;
        var now = Environment.TickCount64;
        foreach (var held in Directory.GetFiles(_folder).Where(HeldFile.IsLocked)) _lockedSince.TryAdd(held, now);
        var waited = (now - _lockedSince.GetValueOrDefault(path, now)) / 1000;
        return (int)Math.Max(1, SecondsToRead - waited);
    }

    /// <summary>Resets the time limit of files that are no longer locked, because virus scanners often lock a file twice.</summary>
    private void ForgetUnlocked()
    {
        foreach (var free in _lockedSince.Keys.Where(static held => !HeldFile.IsLocked(held)).ToArray())
            _lockedSince.Remove(free);
    }

    /// <param name="bytes">New content, or null to delete the file.</param>
    public void Write(string name, byte[]? bytes)
    {
        lock (_pending)
        {
            _pending[name] = bytes; // if several versions are pending, only the newest is written
            _failed.Remove(name);
            Monitor.PulseAll(_pending);
        }
    }

    public bool IsPending(string name)
    {
        lock (_pending) return _pending.ContainsKey(name);
    }

    /// <summary>Whether any file couldn't be written. Its changes would be lost if the game ended now.</summary>
    public bool HasFailedWrites
    {
        get
        {
            lock (_pending) return _refused.Count > 0;
        }
    }

    public string GetFreeName(string name)
    {
        var free = name;
        for (var number = 2; IsPending(free) || File.Exists(Path.Combine(_folder, free)); number++) free = $"{name}-{number}";
        return free;
    }

    /// <summary>Waits until each pending file has been written or has failed.</summary>
    public void Finish()
    {
        lock (_pending)
        {
            _failed.Clear();
            Monitor.PulseAll(_pending);
            while (_pending.Count > _failed.Count) Monitor.Wait(_pending);
        }
        LogFailures();
    }

    /// <summary>Logs the failures of the background thread. Called on the main thread.</summary>
    public void LogFailures()
    {
        while (_failureMessages.TryDequeue(out var complaint)) Log.Error(complaint);
    }

    private void WriteFiles()
    {
        while (TakeNext(out var name, out var bytes))
        {
            string? problem = null;
            try
            {
                // After a failure, don't wait again, or quitting would seem to hang.
                var seconds = HasFailedWrites ? 0 : SecondsToWrite;
                HeldFile.Use(seconds, () =>
                {
                    if (bytes == null) File.Delete(Path.Combine(_folder, name));
                    else Replace(name, bytes);
                });
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException) { problem = error.Message; }
            FinishWrite(name, bytes, problem);
        }
    }

    private bool TakeNext(out string name, out byte[]? bytes)
    {
        lock (_pending)
        {
            while (_pending.Count == _failed.Count)
            {
                (name, bytes) = ("", null);
                if (_isClosing) return false;
                if (!Monitor.Wait(_pending, _failed.Count > 0 ? MillisecondsToRetry : Timeout.Infinite)) _failed.Clear();
            }
            (name, bytes) = _pending.First(file => !_failed.Contains(file.Key));
            return true;
        }
    }

    private void FinishWrite(string name, byte[]? bytes, string? problem)
    {
        lock (_pending)
        {
            var isNewest = ReferenceEquals(_pending.GetValueOrDefault(name), bytes);
            if (problem == null)
            {
                _refused.Remove(name);
                if (isNewest) _pending.Remove(name);
            }
            else
            {
                if (isNewest) _failed.Add(name);
                if (_refused.Add(name) && !_isBroken)
                    _failureMessages.Enqueue($"{Path.Combine(_folder, name)} was not saved: {problem} "
                        + "The previous version is kept, and the game will try again. Free some space, or fix the folder's permissions.");
            }
            Monitor.PulseAll(_pending);
        }
    }

    private void Replace(string name, byte[] bytes)
    {
        var path = Path.Combine(_folder, name);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Directory.CreateDirectory(_folder);
        using (var file = new FileStream(path + NewEnding, options))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        lock (_pending) // keep a file that couldn't be read, because it may be all that the player has
        {
            if (_unreadable.Contains(name) && File.Exists(path))
                File.Move(path, Path.Combine(_folder, GetFreeName(name + UnreadableEnding)));
            _unreadable.Remove(name);
        }
        try { File.Move(path + NewEnding, path, overwrite: true); }
        catch (UnauthorizedAccessException error) when (OperatingSystem.IsWindows())
        {
            throw new IOException(error.Message, HeldFile.WindowsError); // File.Move reports a locked file this way on Windows
        }
        FlushFolder();
    }

    /// <summary>
    /// Flushes the folder too. Otherwise, a power failure could lose the new file name even if the content is on the disk.
    /// </summary>
    private void FlushFolder()
    {
        if (OperatingSystem.IsWindows()) return;
        var folder = Open(_folder, flags: 0);
        if (folder < 0) return;
        _ = Flush(folder);
        _ = Close(folder);
    }

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);

    [LibraryImport("libc", EntryPoint = "fsync")]
    private static partial int Flush(int file);

    [LibraryImport("libc", EntryPoint = "close")]
    private static partial int Close(int file);

    public void Dispose()
    {
        Finish();
        lock (_pending)
        {
            _isClosing = true;
            Monitor.PulseAll(_pending);
        }
        _thread.Join();
    }
}
