namespace Fenwaith.Engine;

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
