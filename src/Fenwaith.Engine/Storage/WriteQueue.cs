using System.Threading;

namespace Fenwaith.Engine;

/// <summary>The files that still have to be written, in order.</summary>
/// <remarks>One thread takes and writes the files. All other threads only add files and wait.</remarks>
internal sealed class WriteQueue
{
    private const int RetryMilliseconds = 3000;

    private readonly OrderedDictionary<string, PendingFile> _files = [];
    private bool _isClosed;

    /// <summary>Adds a file, or replaces its older content if that hasn't been written yet.</summary>
    /// <param name="content">New content, or null to delete the file.</param>
    public void Add(string name, byte[]? content)
    {
        lock (_files)
        {
            if (!_files.TryGetValue(name, out var file)) _files[name] = file = new(name);
            file.Replace(content);
            Monitor.PulseAll(_files);
        }
    }

    /// <summary>Waits for the next file to write, which stays in the queue until it is marked.</summary>
    /// <returns>False if the queue has been closed, and there is nothing left to write.</returns>
    public bool TryTakeNext(out string name, out byte[]? content)
    {
        lock (_files)
        {
            while (true)
            {
                if (FindNext() is { } next)
                {
                    (name, content) = (next.Name, next.Content);
                    return true;
                }
                if (_isClosed)
                {
                    (name, content) = ("", null);
                    return false;
                }
                var wasPulsed = Monitor.Wait(_files, _files.Count > 0 ? RetryMilliseconds : Timeout.Infinite);
                if (!wasPulsed) RetryFailedFiles();
            }
        }
    }

    /// <summary>Removes a file after it was written, unless it has got new content in the meantime.</summary>
    public void MarkWritten(string name, byte[]? writtenContent)
    {
        lock (_files)
        {
            var file = _files[name];
            file.MarkWritten(writtenContent);
            if (file.IsFinished) _files.Remove(name);
            Monitor.PulseAll(_files);
        }
    }

    /// <summary>Keeps a file for another attempt. If it has new content, this can follow at once.</summary>
    public void MarkFailed(string name, byte[]? failedContent)
    {
        lock (_files)
        {
            _files[name].MarkFailed(failedContent);
            Monitor.PulseAll(_files);
        }
    }

    /// <summary>Waits until each file has been written, or has failed once more.</summary>
    public void WaitUntilWritten()
    {
        lock (_files)
        {
            RetryFailedFiles();
            Monitor.PulseAll(_files);
            while (FindNext() != null) Monitor.Wait(_files);
        }
    }

    /// <summary>Lets the writing thread end when nothing is left to write.</summary>
    public void Close()
    {
        lock (_files)
        {
            _isClosed = true;
            Monitor.PulseAll(_files);
        }
    }

    public bool HasFailedFiles
    {
        get
        {
            lock (_files)
            {
                foreach (var (_, file) in _files)
                    if (file.HasFailed) return true;
                return false;
            }
        }
    }

    public bool HasFailed(string name)
    {
        lock (_files) return _files.TryGetValue(name, out var file) && file.HasFailed;
    }

    public bool Contains(string name)
    {
        lock (_files) return _files.ContainsKey(name);
    }

    /// <summary>Returns whether a file is in the queue, and what will be written.</summary>
    /// <param name="content">The content to be written, or null if the file is to be deleted.</param>
    public bool TryGetContent(string name, out byte[]? content)
    {
        lock (_files)
        {
            var isPending = _files.TryGetValue(name, out var file);
            content = file?.Content;
            return isPending;
        }
    }

    private void RetryFailedFiles()
    {
        foreach (var (_, file) in _files) file.AllowRetry();
    }

    private PendingFile? FindNext()
    {
        foreach (var (_, file) in _files)
            if (file.CanBeWritten) return file;
        return null;
    }
}
