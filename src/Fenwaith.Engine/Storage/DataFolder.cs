namespace Fenwaith.Engine;

/// <summary>The folder that holds a player's files. Only one running game can use it at a time.</summary>
public sealed class DataFolder : IDisposable
{
    private const string LockFileName = "in-use";

    /// <summary>Maximum number of games with the same folder at once. All but the first use one next to it, with a number.</summary>
    private const int MaxFolders = 99;

    /// <summary>How long to wait for a locked folder. Virus scanners only lock it briefly, but another running game keeps it.</summary>
    private const int LockTimeoutSeconds = 1;

    private readonly FileStream? _lock;
    private readonly bool _isTemporary;

    private DataFolder(string folderPath, FileStream? lockFile, bool isTemporary)
    {
        FolderPath = folderPath;
        _lock = lockFile;
        _isTemporary = isTemporary;
    }

    public string FolderPath { get; }

    /// <summary>Whether the folder can't be written to, not even to lock it. The player has been informed.</summary>
    internal bool IsReadOnly => _lock == null && !_isTemporary;

    public static string GetPath(string folderName)
    {
        var appDataPath = Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        var safeName = string.Concat(folderName.Where(static character => char.IsLetterOrDigit(character) || character is '-' or '_'));
        return Path.Combine(appDataPath == "" ? AppContext.BaseDirectory : appDataPath, "Fenwaith", safeName == "" ? "player" : safeName);
    }

    internal static DataFolder CreateTemporary() =>
        new(Directory.CreateTempSubdirectory("fenwaith-").FullName, lockFile: null, isTemporary: true);

    /// <summary>Locks the folder or, if another game uses it, the next free one next to it.</summary>
    internal static DataFolder OpenFreeFolder(string path)
    {
        for (var number = 1; number <= MaxFolders; number++)
        {
            var folderPath = number == 1 ? path : $"{path}-{number}";
            try
            {
                Directory.CreateDirectory(folderPath);
                var lockPath = Path.Combine(folderPath, LockFileName);
                var timeoutSeconds = number == 1 ? LockTimeoutSeconds : 0;
                var lockFile = LockedFile.RetryWhileLocked(
                    timeoutSeconds, () => new FileStream(lockPath, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
                if (number > 1) Log.WarnPlayer($"Another running game uses {path}, so this one keeps its files in {folderPath}.");
                return new(folderPath, lockFile, isTemporary: false);
            }
            catch (IOException error) when (LockedFile.IsLocked(error)) { } // another game is using this folder, so try the next one
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"{folderPath} can't be written ({error.Message}), so progress may be lost. "
                    + "Start the game with --data and another name, or fix the folder's permissions.");
                return new(folderPath, lockFile: null, isTemporary: false);
            }
        }
        throw new InvalidOperationException($"All folders beside {path} are in use.");
    }

    public void Dispose()
    {
        _lock?.Dispose();
        if (!_isTemporary) return;
        try { Directory.Delete(FolderPath, recursive: true); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { } // leave the temporary folder behind
    }
}
