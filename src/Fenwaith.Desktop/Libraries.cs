using System.Diagnostics;
using System.IO;

/// <summary>
/// The packed game lays its libraries into a folder at its first start and never looks at them again. A computer that is switched off
/// or reset soon after leaves them empty, and no later start would open a window.
/// </summary>
internal static class Libraries
{
    /// <summary>Lays them down again, which takes a new process.</summary>
    /// <returns>How that one has ended; none when nothing was damaged.</returns>
    public static int? Mend(string[] args)
    {
        var folder = (AppContext.GetData("NATIVE_DLL_SEARCH_DIRECTORIES") as string ?? "").Split(Path.PathSeparator)[0];
        var damaged = Directory.Exists(folder) ? Directory.GetFiles(folder).Where(IsDamaged).ToArray() : [];
        if (damaged.Length == 0) return null;
        foreach (var file in damaged) File.Delete(file);
        using var game = Process.Start(Environment.ProcessPath!, args);
        game.WaitForExit();
        return game.ExitCode;
    }

    /// <summary>Some disks keep the length and fill it with zeros.</summary>
    private static bool IsDamaged(string path)
    {
        if (Path.GetExtension(path) is not (".so" or ".dll")) return false;
        using var file = File.OpenRead(path);
        return file.ReadByte() <= 0;
    }
}
