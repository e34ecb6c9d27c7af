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
