namespace Fenwaith.Engine;

/// <summary>Reads the files of a folder, and keeps those that can't be read from being overwritten.</summary>
internal sealed class FileReader(string folder)
{
    private const string UnreadableExtension = ".unreadable";

    private readonly ReadTimeouts _timeouts = new(folder);

    /// <summary>Existing files that couldn't be read. The writing thread uses them, too.</summary>
    private readonly HashSet<string> _unreadableFiles = [];

    /// <summary>Returns the content of a file, or null if it doesn't exist or can't be read. Waits for a while if it is locked.</summary>
    public byte[]? Read(string name)
    {
        var path = Path.Combine(folder, name);
        try
        {
            return LockedFile.RetryWhileLocked(_timeouts.GetSeconds(path), () =>
            {
                _timeouts.ForgetUnlockedFiles(); // at each attempt, so that those that are locked a second time get the full time limit
                return File.ReadAllBytes(path);
            });
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException) { return null; }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            lock (_unreadableFiles) _unreadableFiles.Add(name);
            Log.Error($"{path} can't be read ({error.Message}). "
                + "The game continues without it, and keeps it next to the new one. Fix its permissions, and rename it back.");
            return null;
        }
    }

    /// <summary>Renames a file that couldn't be read before it's replaced, because it may hold the player's only data.</summary>
    /// <param name="getFreeName">Appends a number to a file name if that is in use.</param>
    public void KeepUnreadable(string name, Func<string, string> getFreeName)
    {
        lock (_unreadableFiles)
        {
            var path = Path.Combine(folder, name);
            if (_unreadableFiles.Contains(name) && File.Exists(path))
                File.Move(path, Path.Combine(folder, getFreeName(name + UnreadableExtension)));
            _unreadableFiles.Remove(name);
        }
    }
}

/// <summary>How long to wait for locked files when reading. The limit applies to all of them together.</summary>
internal sealed class ReadTimeouts(string folder)
{
    /// <summary>This is long, because players would have to start over without their saved file.</summary>
    private const int MaxSeconds = 10;

    /// <summary>When each locked file was first found to be locked, in milliseconds.</summary>
    private readonly Dictionary<string, long> _lockedSince = [];

    public int GetSeconds(string path)
    {
        if (!LockedFile.IsLocked(path)) return MaxSeconds;
        var now = Environment.TickCount64;
        foreach (var lockedFile in Directory.GetFiles(folder).Where(LockedFile.IsLocked)) _lockedSince.TryAdd(lockedFile, now);
        var waitedSeconds = (now - _lockedSince.GetValueOrDefault(path, now)) / 1000;
        return (int)Math.Max(1, MaxSeconds - waitedSeconds);
    }

    /// <summary>Resets the time limit of files that are no longer locked, because virus scanners often lock a file twice.</summary>
    public void ForgetUnlockedFiles()
    {
        foreach (var unlockedFile in _lockedSince.Keys.Where(static lockedFile => !LockedFile.IsLocked(lockedFile)).ToArray())
            _lockedSince.Remove(unlockedFile);
    }
}
