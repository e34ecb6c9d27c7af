namespace Fenwaith.Game;

/// <summary>The encrypted file with the player's profile.</summary>
/// <remarks>
/// The file is never overwritten before it has been read, and an unreadable file is kept under another name. Saving
/// happens in the background and takes about 20 ms. If the game is killed during that time, the previous file stays
/// intact, but the latest purchase may be lost. Waiting for the disk instead would make the game stutter.
/// </remarks>
/// <param name="getEntries">Returns the current profile, whenever it is saved.</param>
internal sealed class ProfileFile(ProfileFormat format, Func<Dictionary<string, ProfileEntry>> getEntries)
{
    public const float SecondsBetweenSaves = 2; // minimum time between two scheduled saves
    private const string FileName = "stringpref";
    private const string UnreadableFileName = "stringpref.unreadable", BackupFileName = "stringpref.before";

    private readonly List<Action> _saveCallbacks = [];
    private double _lastScheduledSaveTime;
    private bool _mayOverwrite; // false until the file has been read or deleted
    private bool _isSaveDue;
    // The copy of an unreadable file, which has to be on the disk before that file is overwritten.
    private string? _unreadableCopyName;

    /// <returns>Null if there is no file.</returns>
    public Dictionary<string, ProfileEntry>? Read()
    {
        _mayOverwrite = true;
        if (Files.Read(FileName) is not { } bytes) return null;
        var content = format.Read(bytes);
        if (content.UsesPreviousKey) ScheduleSave();
        if (content.UnreadableCount > 0) KeepUnreadableFile(bytes, content.UnreadableCount);
        return content.Entries;
    }

    private void KeepUnreadableFile(byte[] bytes, int unreadableCount)
    {
        _unreadableCopyName = Files.GetFreeName(UnreadableFileName);
        Files.Write(_unreadableCopyName, bytes);
        Files.Finish(); // wait until the copy is on the disk
        Log.Error($"{unreadableCount} entries of the profile can't be read, because they are damaged or come from another device. "
            + $"The old file is kept as {_unreadableCopyName}.");
    }

    /// <summary>Schedules a save for the next frame, or later if the last scheduled one was a moment ago.</summary>
    /// <remarks>Never saves immediately, so that related changes are saved together.</remarks>
    public void ScheduleSave() => _isSaveDue = true;

    /// <summary>Allows the next scheduled save to happen without a delay.</summary>
    public void SkipDelay() => _lastScheduledSaveTime = 0;

    /// <summary>Starts writing the profile to the disk. If that isn't possible yet, tries again later.</summary>
    public void Save()
    {
        var isCopyMissing = _unreadableCopyName != null && Files.IsPending(_unreadableCopyName); // the disk may be full
        if (!_mayOverwrite || isCopyMissing)
        {
            _isSaveDue = true; // Update() tries again
            return;
        }
        _isSaveDue = false;
        _unreadableCopyName = null;
        Files.Write(FileName, format.Write(getEntries()));
    }

    /// <summary>Saves immediately, and runs a callback once the current profile is safely on the disk.</summary>
    public void Save(Action onSaved)
    {
        Save();
        _saveCallbacks.Add(onSaved);
    }

    /// <summary>Runs a scheduled save, and the callbacks of a finished one. Call this in every frame.</summary>
    public void Update()
    {
        if (_saveCallbacks.Count > 0 && IsSaved) RunSaveCallbacks();

        var nextSaveTime = _lastScheduledSaveTime + SecondsBetweenSaves;
        if (!_isSaveDue || Clock.Now < nextSaveTime) return;
        _lastScheduledSaveTime = Clock.Now;
        Save();
    }

    private bool IsSaved => !_isSaveDue && !Files.IsPending(FileName);

    private void RunSaveCallbacks()
    {
        Action[] callbacks = [.. _saveCallbacks];
        _saveCallbacks.Clear(); // first, because a callback may save again
        foreach (var callback in callbacks) callback();
    }

    /// <summary>Saves a copy of the profile before another one replaces it. Only the newest copy is kept.</summary>
    public void SaveBackup() => Files.Write(BackupFileName, format.Write(getEntries()));

    public void Delete()
    {
        Files.Delete(FileName);
        _lastScheduledSaveTime = 0;
        _isSaveDue = false;
        _mayOverwrite = true;
    }
}
