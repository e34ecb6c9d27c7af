using System.Collections.Concurrent;
using System.IO;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>
/// Writes files on a background thread, so that frames don't wait for the disk. Each new version is written to a temporary file, which
/// replaces the old version once it's complete. So there is always a complete version.
/// </summary>
internal sealed class FileWriter : IDisposable
{
    private const int RetryMilliseconds = 3000;

    /// <summary>Maximum wait for a locked file when writing. It is short, because it can delay quitting.</summary>
    private const int WriteTimeoutSeconds = 3;

    private const string TemporaryExtension = ".new", UnreadableExtension = ".unreadable";

    private readonly string _folder;
    private readonly bool _isReadOnly;
    private readonly Thread _thread;

    /// <summary>
    /// New content of each file, or null to delete it. Files are written in the order of the calls, so that an encryption key is saved
    /// before the file that needs it.
    /// </summary>
    private readonly OrderedDictionary<string, byte[]?> _pendingWrites = [];

    private readonly ConcurrentQueue<string> _failureMessages = [];

    /// <summary>Pending files whose last write has failed. They are tried again later.</summary>
    private readonly HashSet<string> _filesToRetry = [];

    /// <summary>Files whose newest version isn't saved yet because of an error.</summary>
    private readonly HashSet<string> _unsavedFiles = [];

    /// <summary>Existing files that couldn't be read. They are renamed before a new version is saved.</summary>
    private readonly HashSet<string> _unreadableFiles = [];

    private readonly ReadTimeouts _readTimeouts;
    private bool _isClosing;

    /// <param name="isReadOnly">Whether the folder is known to be read-only. Failures aren't logged then.</param>
    public FileWriter(string folder, bool isReadOnly)
    {
        (_folder, _isReadOnly) = (folder, isReadOnly);
        _readTimeouts = new(folder);
        _thread = new Thread(WriteFiles) { Name = "files", IsBackground = true };
        _thread.Start();
    }

    /// <summary>
    /// Returns the newest version of a file, even if it hasn't been written to the disk yet, or null if the file doesn't exist or can't be
    /// read.
    /// </summary>
    public byte[]? Read(string name)
    {
        lock (_pendingWrites)
            if (_pendingWrites.TryGetValue(name, out var pendingBytes)) return pendingBytes;
        var path = Path.Combine(_folder, name);
        try
        {
            return LockedFile.RetryWhileLocked(_readTimeouts.GetSeconds(path), () =>
            {
                _readTimeouts.ForgetUnlockedFiles();
                return File.ReadAllBytes(path);
            });
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException) { return null; }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            lock (_pendingWrites) _unreadableFiles.Add(name);
            Log.Error($"{path} can't be read ({error.Message}). "
                + "The game continues without it, and keeps it next to the new one. Fix its permissions, and rename it back.");
            return null;
        }
    }

    /// <param name="bytes">New content, or null to delete the file.</param>
    public void Write(string name, byte[]? bytes)
    {
        lock (_pendingWrites)
        {
            _pendingWrites[name] = bytes; // replaces any older version that hasn't been written yet
            _filesToRetry.Remove(name);
            Monitor.PulseAll(_pendingWrites);
        }
    }

    public bool IsPending(string name)
    {
        lock (_pendingWrites) return _pendingWrites.ContainsKey(name);
    }

    /// <summary>Whether any file couldn't be written. Its changes would be lost if the game ended now.</summary>
    public bool HasFailedWrites
    {
        get
        {
            lock (_pendingWrites) return _unsavedFiles.Count > 0;
        }
    }

    public string GetFreeName(string name)
    {
        var freeName = name;
        for (var number = 2; IsPending(freeName) || File.Exists(Path.Combine(_folder, freeName)); number++) freeName = $"{name}-{number}";
        return freeName;
    }

    /// <summary>Waits until each pending file has been written or has failed.</summary>
    public void Finish()
    {
        lock (_pendingWrites)
        {
            _filesToRetry.Clear();
            Monitor.PulseAll(_pendingWrites);
            while (_pendingWrites.Count > _filesToRetry.Count) Monitor.Wait(_pendingWrites);
        }
        LogFailures();
    }

    /// <summary>Logs the failures of the background thread. Called on the main thread.</summary>
    public void LogFailures()
    {
        while (_failureMessages.TryDequeue(out var message)) Log.Error(message);
    }

    private void WriteFiles()
    {
        while (TakeNextWrite(out var name, out var bytes))
        {
            string? errorMessage = null;
            try
            {
                // Once a write has failed, don't wait for locked files any more, or quitting would seem to hang.
                var timeoutSeconds = HasFailedWrites ? 0 : WriteTimeoutSeconds;
                LockedFile.RetryWhileLocked(timeoutSeconds, () =>
                {
                    if (bytes == null) File.Delete(Path.Combine(_folder, name));
                    else Replace(name, bytes);
                });
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException) { errorMessage = error.Message; }
            FinishWrite(name, bytes, errorMessage);
        }
    }

    private bool TakeNextWrite(out string name, out byte[]? bytes)
    {
        lock (_pendingWrites)
        {
            while (_pendingWrites.Count == _filesToRetry.Count)
            {
                (name, bytes) = ("", null);
                if (_isClosing) return false;
                if (!Monitor.Wait(_pendingWrites, _filesToRetry.Count > 0 ? RetryMilliseconds : Timeout.Infinite)) _filesToRetry.Clear();
            }
            (name, bytes) = _pendingWrites.First(file => !_filesToRetry.Contains(file.Key));
            return true;
        }
    }

    private void FinishWrite(string name, byte[]? bytes, string? errorMessage)
    {
        lock (_pendingWrites)
        {
            var isNewest = ReferenceEquals(_pendingWrites.GetValueOrDefault(name), bytes);
            if (errorMessage == null)
            {
                _unsavedFiles.Remove(name);
                if (isNewest) _pendingWrites.Remove(name);
            }
            else
            {
                if (isNewest) _filesToRetry.Add(name);
                if (_unsavedFiles.Add(name) && !_isReadOnly)
                    _failureMessages.Enqueue($"{Path.Combine(_folder, name)} was not saved: {errorMessage} "
                        + "The previous version is kept, and the game will try again. Free some space, or fix the folder's permissions.");
            }
            Monitor.PulseAll(_pendingWrites);
        }
    }

    private void Replace(string name, byte[] bytes)
    {
        var path = Path.Combine(_folder, name);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Directory.CreateDirectory(_folder);
        using (var file = new FileStream(path + TemporaryExtension, options))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        lock (_pendingWrites) // keep the old file if it couldn't be read, because it may hold the player's only data
        {
            if (_unreadableFiles.Contains(name) && File.Exists(path))
                File.Move(path, Path.Combine(_folder, GetFreeName(name + UnreadableExtension)));
            _unreadableFiles.Remove(name);
        }
        try { File.Move(path + TemporaryExtension, path, overwrite: true); }
        catch (UnauthorizedAccessException error) when (OperatingSystem.IsWindows())
        {
            throw new IOException(error.Message, LockedFile.WindowsLockError); // thrown by File.Move if the file is locked
        }
        DiskFolder.Flush(_folder);
    }

    public void Dispose()
    {
        Finish();
        lock (_pendingWrites)
        {
            _isClosing = true;
            Monitor.PulseAll(_pendingWrites);
        }
        _thread.Join();
    }
}
