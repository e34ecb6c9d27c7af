namespace Fenwaith.Engine;

/// <summary>Reads the files of a folder. If one can't be read, it is renamed before a new one replaces it.</summary>
internal sealed class FileReader(string folder)
{
    private const string UnreadableExtension = ".unreadable";

    private readonly LockedFileWaits _waits = new(folder);

    /// <summary>Names of existing files that couldn't be read. The thread that saves files uses them, too.</summary>
    private readonly HashSet<string> _unreadableFiles = [];

    /// <summary>Returns the content of a file, or null if it can't be read. May wait for a locked file.</summary>
    public byte[]? Read(string name)
    {
        var path = Path.Combine(folder, name);
        try
        {
            var timeoutSeconds = _waits.BeginWait(path);
            return LockedFile.RetryWhileLocked(timeoutSeconds, () =>
            {
                _waits.ForgetUnlockedFiles();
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

    /// <summary>Renames an unreadable file before it is replaced, as it may be the player's only data.</summary>
    /// <param name="getFreeName">Appends a number to a file name if that is in use.</param>
    public void SetAsideIfUnreadable(string name, Func<string, string> getFreeName)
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

/// <summary>Limits how long the game waits until locked files can be read.</summary>
/// <remarks>
/// The waits for all locked files begin together, so that they don't add up: if the first file has taken 8 of the 10
/// seconds, only 2 are left for the second.
/// </remarks>
internal sealed class LockedFileWaits(string folder)
{
    /// <summary>This is long, because players would have to start over without their saved file.</summary>
    private const int MaxSeconds = 10;

    /// <summary>When the wait for each locked file has begun, in milliseconds.</summary>
    private readonly Dictionary<string, long> _startTimes = [];

    /// <summary>Begins to wait for a file and, if it's locked, for all others that are.</summary>
    /// <returns>How many seconds are left to wait for the file: at least one, even if its time is up.</returns>
    public int BeginWait(string path)
    {
        if (!LockedFile.IsLocked(path)) return MaxSeconds;
        var now = Environment.TickCount64;
        foreach (var lockedFile in Directory.GetFiles(folder).Where(LockedFile.IsLocked))
            _startTimes.TryAdd(lockedFile, now);
        var waitedSeconds = (now - _startTimes.GetValueOrDefault(path, now)) / 1000;
        return (int)Math.Max(1, MaxSeconds - waitedSeconds);
    }

    /// <summary>Ends the wait for unlocked files. If a virus scanner locks one again, a new wait begins.</summary>
    public void ForgetUnlockedFiles()
    {
        var unlockedFiles = _startTimes.Keys.Where(static file => !LockedFile.IsLocked(file)).ToArray();
        foreach (var file in unlockedFiles) _startTimes.Remove(file);
    }
}
