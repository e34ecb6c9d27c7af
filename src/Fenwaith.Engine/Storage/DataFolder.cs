using System.IO;

namespace Fenwaith.Engine;

/// <summary>The folder that holds a player's files. Only one running game can use it at a time.</summary>
public sealed class DataFolder : IDisposable
{
    private const string LockName = "in-use";

    /// <summary>
    /// How long to wait for a locked folder. A virus scanner or a backup releases it quickly, while another running game keeps it. Without
    /// waiting, the game would use the next folder, where the player's files are missing.
    /// </summary>
    private const int LockTimeoutSeconds = 1;

    private readonly FileStream? _lock;
    private readonly bool _isTemporary;

    private DataFolder(string path, FileStream? locked, bool isTemporary) => (Path, _lock, _isTemporary) = (path, locked, isTemporary);

    public string Path { get; }

    /// <summary>Whether the folder can't be written to. The player has been informed.</summary>
    internal bool IsBroken => _lock == null && !_isTemporary;

    /// <summary>Returns the path of a folder in the user's application data.</summary>
    public static string GetPath(string name)
    {
        var place = Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        var plain = string.Concat(name.Where(static letter => char.IsLetterOrDigit(letter) || letter is '-' or '_'));
        return System.IO.Path.Combine(
            place == "" ? AppContext.BaseDirectory : place, "Fenwaith", plain == "" ? "player" : plain);
    }

    /// <summary>Locks the folder or, if another game uses it, the next free one next to it.</summary>
    /// <param name="path">Path of the folder, or null for a new temporary folder, which is deleted when the game ends.</param>
    internal static DataFolder OpenFree(string? path)
    {
        if (path == null) return new(Directory.CreateTempSubdirectory("fenwaith-").FullName, locked: null, isTemporary: true);
        for (var number = 1; number < 100; number++)
        {
            var place = number == 1 ? path : $"{path}-{number}";
            try
            {
                Directory.CreateDirectory(place);
                var file = System.IO.Path.Combine(place, LockName);
                var seconds = number == 1 ? LockTimeoutSeconds : 0;
                var locked = HeldFile.Use(
                    seconds, () => new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
                if (number > 1) Log.WarnPlayer($"Another running game uses {path}, so this one keeps its files in {place}.");
                return new(place, locked, isTemporary: false);
            }
            catch (IOException error) when (HeldFile.IsLocked(error)) { } // try the next folder
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"{place} can't be written ({error.Message}), so progress may be lost. "
                    + "Start the game with --data and another name, or fix the folder's permissions.");
                return new(place, locked: null, isTemporary: false);
            }
        }
        throw new InvalidOperationException($"All folders beside {path} are in use.");
    }

    public void Dispose()
    {
        _lock?.Dispose();
        if (!_isTemporary) return;
        try { Directory.Delete(Path, recursive: true); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { } // a temporary folder may stay behind
    }
}
