using System.Diagnostics;

/// <summary>Repairs native libraries. .NET extracts them only once, and a power failure soon after that may leave them empty.</summary>
internal static class NativeLibraries
{
    /// <summary>Environment variable that tells the new process about the repair, so that the game never restarts endlessly.</summary>
    private const string RepairVariable = "FENWAITH_MENDED";

    private static readonly string[] _libraryNames =
        OperatingSystem.IsWindows() ? ["raylib.dll", "e_sqlite3.dll"] : ["libraylib.so", "libe_sqlite3.so"];

    /// <summary>Deletes damaged libraries and restarts the game, which extracts them again.</summary>
    /// <returns>Exit code of the new process, or null if nothing was damaged.</returns>
    public static int? RepairAndRestart(string[] args)
    {
        var damagedFiles = FindDamagedFiles();
        if (damagedFiles.Length == 0) return null;
        var wasAlreadyRepaired = Environment.GetEnvironmentVariable(RepairVariable) != null;
        var canRepair = !wasAlreadyRepaired && damagedFiles.All(TryDelete);
        if (!canRepair)
        {
            Terminal.ShowError($"{damagedFiles[0]} is damaged. Delete it, or have your virus scanner leave it alone.");
            return 1;
        }
        Environment.SetEnvironmentVariable(RepairVariable, "yes");
        using var game = Process.Start(Environment.ProcessPath!, args);
        game.WaitForExit();
        return game.ExitCode;
    }

    private static string[] FindDamagedFiles()
    {
        var folders = AppContext.GetData("NATIVE_DLL_SEARCH_DIRECTORIES") as string ?? ""; // set by .NET
        var paths = folders.Split(Path.PathSeparator, StringSplitOptions.RemoveEmptyEntries)
            .SelectMany(static folder => _libraryNames.Select(name => Path.Combine(folder, name)));
        return [.. paths.Where(IsDamaged)];
    }

    /// <summary>Whether a file is empty or starts with zeros, as it may after a power failure.</summary>
    private static bool IsDamaged(string path)
    {
        const int endOfFile = -1;
        if (!File.Exists(path)) return false;
        try
        {
            using var file = File.OpenRead(path);
            return file.ReadByte() is 0 or endOfFile;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return false; }
    }

    private static bool TryDelete(string path)
    {
        try
        {
            File.Delete(path);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return false; }
    }
}
