using System.Diagnostics;
using System.IO;

/// <summary>
/// The packed game lays its libraries into a folder at its first start and never looks at them again. A computer that is switched off
/// or reset soon after leaves them empty, and no later start would open a window.
/// </summary>
internal static class Libraries
{
    /// <summary>Tells the new process that this was tried: where a virus scanner empties them each time, the next would not end it.</summary>
    private const string MendedMark = "FENWAITH_MENDED";

    private static readonly string[] _names =
        OperatingSystem.IsWindows() ? ["raylib.dll", "e_sqlite3.dll"] : ["libraylib.so", "libe_sqlite3.so"];

    /// <summary>Lays them down again, which takes a new process.</summary>
    /// <returns>How that one has ended; none when nothing was damaged.</returns>
    public static int? Mend(string[] args)
    {
        var folders = AppContext.GetData("NATIVE_DLL_SEARCH_DIRECTORIES") as string ?? "";
        var damaged = folders.Split(Path.PathSeparator, StringSplitOptions.RemoveEmptyEntries)
            .SelectMany(static folder => _names.Select(name => Path.Combine(folder, name)))
            .Where(IsDamaged)
            .ToArray();
        if (damaged.Length == 0) return null;
        if (Environment.GetEnvironmentVariable(MendedMark) != null || !damaged.All(IsRemoved))
        {
            Terminal.Tell($"{damaged[0]} is damaged. Delete it, or have your virus scanner leave it alone.");
            return 1;
        }
        Environment.SetEnvironmentVariable(MendedMark, "yes");
        using var game = Process.Start(Environment.ProcessPath!, args);
        game.WaitForExit();
        return game.ExitCode;
    }

    /// <summary>Some disks keep the length and fill it with zeros.</summary>
    private static bool IsDamaged(string path) => File.Exists(path) && Succeeds(() =>
    {
        using var file = File.OpenRead(path);
        return file.ReadByte() <= 0;
    });

    private static bool IsRemoved(string path) => Succeeds(() =>
    {
        File.Delete(path);
        return true;
    });

    private static bool Succeeds(Func<bool> step)
    {
        try { return step(); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return false; }
    }
}
