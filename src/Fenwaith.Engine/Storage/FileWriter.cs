using System.Collections.Concurrent;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>The files of a folder. They are written in the background, and never left half written.</summary>
internal sealed class FileWriter : IDisposable
{
    /// <summary>Maximum wait for a locked file when writing. It is short, because it can delay quitting.</summary>
    private const int WriteTimeoutSeconds = 3;

    private const string TemporaryExtension = ".new";

    private readonly string _folder;
    private readonly bool _isReadOnly;
    private readonly Thread _thread;
    private readonly WriteQueue _queue = new();
    private readonly FileReader _reader;

    /// <summary>Messages from the background thread, which the main thread has to log.</summary>
    private readonly ConcurrentQueue<string> _failureMessages = [];

    /// <param name="isReadOnly">Whether the folder is known to be read-only. Failures aren't logged then.</param>
    public FileWriter(string folder, bool isReadOnly)
    {
        _folder = folder;
        _isReadOnly = isReadOnly;
        _reader = new(folder);
        _thread = new Thread(WriteFiles) { Name = "files", IsBackground = true };
        _thread.Start();
    }

    public byte[]? Read(string name)
    {
        var isPending = _queue.TryGetContent(name, out var pendingBytes);
        return isPending ? pendingBytes : _reader.Read(name);
    }

    /// <summary>Lets the background thread write or delete a file.</summary>
    /// <param name="bytes">New content, or null to delete the file.</param>
    public void Write(string name, byte[]? bytes) => _queue.Add(name, bytes);

    public bool IsPending(string name) => _queue.Contains(name);

    /// <summary>Whether any file couldn't be written. Its changes would be lost if the game ended now.</summary>
    public bool HasFailedWrites => _queue.HasFailedFiles;

    /// <summary>Appends a number to a file name if that is in use.</summary>
    public string GetFreeName(string name)
    {
        var freeName = name;
        for (var number = 2; IsInUse(freeName); number++) freeName = $"{name}-{number}";
        return freeName;

        bool IsInUse(string candidate) => IsPending(candidate) || File.Exists(Path.Combine(_folder, candidate));
    }

    /// <summary>Waits until all files have been written, or have failed once more.</summary>
    public void Finish()
    {
        _queue.WaitUntilWritten();
        LogFailures();
    }

    /// <summary>Logs the failures of the background thread. Called on the main thread.</summary>
    public void LogFailures()
    {
        while (_failureMessages.TryDequeue(out var message)) Log.Error(message);
    }

    private void WriteFiles()
    {
        while (_queue.TryTakeNext(out var name, out var bytes))
        {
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
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                if (!_isReadOnly && !_queue.HasFailed(name)) AddFailureMessage(name, error);
                // After adding the message, because Finish logs it as soon as the file has failed.
                _queue.MarkFailed(name, bytes);
                continue;
            }
            _queue.MarkWritten(name, bytes);
        }
    }

    private void AddFailureMessage(string name, Exception error) =>
        _failureMessages.Enqueue($"{Path.Combine(_folder, name)} was not saved: {error.Message} "
            + "The previous version is kept, and the game will try again. Free some space, or fix the folder's permissions.");

    /// <summary>Replaces a file by a new version once that is safely on the disk.</summary>
    private void Replace(string name, byte[] bytes)
    {
        var path = Path.Combine(_folder, name);
        Directory.CreateDirectory(_folder);
        DurableFile.Write(path + TemporaryExtension, bytes);
        _reader.SetAsideIfUnreadable(name, GetFreeName); // only now, when the new version is safe
        DurableFile.Move(path + TemporaryExtension, path);
        DurableFile.FlushFolder(_folder);
    }

    public void Dispose()
    {
        Finish();
        _queue.Close();
        _thread.Join();
    }
}
