using System.Diagnostics;
using System.IO;

/// <summary>
/// Repairs damaged native libraries. The packed game extracts them to a folder on first start and never checks them again. If the computer
/// loses power soon after, they may be left empty, and the game could never open its window again.
/// </summary>
internal static class NativeLibraries
{
    /// <summary>
    /// Environment variable that tells the restarted game that a repair has already been tried. This prevents endless restarts if a virus
    /// scanner keeps emptying the files.
    /// </summary>
    private const string RepairedVariableName = "FENWAITH_MENDED";

    private static readonly string[] _libraryNames =
        OperatingSystem.IsWindows() ? ["raylib.dll", "e_sqlite3.dll"] : ["libraylib.so", "libe_sqlite3.so"];

    /// <summary>Deletes damaged libraries and restarts the game, which extracts them again.</summary>
    /// <returns>Exit code of the new process, or null if nothing was damaged.</returns>
    public static int? RepairAndRestart(string[] args)
    {
        var folders = AppContext.GetData("NATIVE_DLL_SEARCH_DIRECTORIES") as string ?? "";
        var damagedFiles = folders.Split(Path.PathSeparator, StringSplitOptions.RemoveEmptyEntries)
            .SelectMany(static folder => _libraryNames.Select(name => Path.Combine(folder, name)))
            .Where(IsDamaged)
            .ToArray();
        if (damagedFiles.Length == 0) return null;
        if (Environment.GetEnvironmentVariable(RepairedVariableName) != null || !damagedFiles.All(TryDelete))
        {
            Terminal.ShowError($"{damagedFiles[0]} is damaged. Delete it, or have your virus scanner leave it alone.");
            return 1;
        }
        Environment.SetEnvironmentVariable(RepairedVariableName, "yes");
        using var game = Process.Start(Environment.ProcessPath!, args);
        game.WaitForExit();
        return game.ExitCode;
    }

    /// <summary>
    /// Whether a file is empty or starts with zeros. After a power failure, a file can keep its length but lose its content.
    /// </summary>
    private static bool IsDamaged(string path) => File.Exists(path) && Succeeds(() =>
    {
        using var file = File.OpenRead(path);
        return file.ReadByte() <= 0;
    });

    private static bool TryDelete(string path) => Succeeds(() =>
    {
        File.Delete(path);
        return true;
    });

    private static bool Succeeds(Func<bool> operation)
    {
        try { return operation(); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return false; }
    }
}
