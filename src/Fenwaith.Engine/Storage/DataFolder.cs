namespace Fenwaith.Engine;

/// <summary>The folder that holds a player's files. Only one running game can use it at a time.</summary>
public sealed class DataFolder : IDisposable
{
    private const string LockFileName = "in-use";

    /// <summary>Maximum number of games with the same folder. All but the first use "folder-2" and so on.</summary>
    private const int MaxFolders = 99;

    /// <summary>How long to wait for a locked folder: long enough for a virus scanner.</summary>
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

    /// <summary>Returns the path of a folder with this name among the user's application data.</summary>
    public static string GetPath(string folderName)
    {
        var appDataPath = Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        if (appDataPath == "") appDataPath = AppContext.BaseDirectory;
        var safeName = string.Concat(folderName.Where(IsSafe));
        return Path.Combine(appDataPath, "Fenwaith", safeName == "" ? "player" : safeName);

        static bool IsSafe(char character) => char.IsLetterOrDigit(character) || character is '-' or '_';
    }

    internal static DataFolder CreateTemporary() =>
        new(Directory.CreateTempSubdirectory("fenwaith-").FullName, lockFile: null, isTemporary: true);

    /// <summary>Locks the folder or, if another game uses it, the next free one next to it.</summary>
    internal static DataFolder OpenFreeFolder(string path)
    {
        for (var number = 1; number <= MaxFolders; number++)
        {
            var isRequestedFolder = number == 1;
            var folderPath = isRequestedFolder ? path : $"{path}-{number}";
            try
            {
                Directory.CreateDirectory(folderPath);
                var lockPath = Path.Combine(folderPath, LockFileName);
                var timeoutSeconds = isRequestedFolder ? LockTimeoutSeconds : 0;
                var lockFile = LockedFile.RetryWhileLocked(timeoutSeconds, () =>
                    new FileStream(lockPath, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
                if (!isRequestedFolder)
                    Log.WarnPlayer($"Another running game uses {path}, so this one keeps its files in {folderPath}.");
                return new(folderPath, lockFile, isTemporary: false);
            }
            catch (IOException error) when (LockedFile.IsLocked(error)) { } // in use, so try the next folder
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
