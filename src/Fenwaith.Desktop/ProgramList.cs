using System.IO;

/// <summary>
/// The desktop's list of programs, on Linux. There a program's file has no icon of its own,
/// so players look for it in that list.
/// </summary>
internal static class ProgramList
{
    /// <summary>Puts the game there, or tells the list where it lies now.</summary>
    public static void Add()
    {
        var share = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
        var entries = Path.Combine(share, "applications");
        var icons = Path.Combine(share, "icons", "hicolor", "256x256", "apps");
        Directory.CreateDirectory(entries);
        Directory.CreateDirectory(icons);
        File.WriteAllBytes(Path.Combine(icons, "fenwaith.png"), GameIcon.Pictures[^1]);
        File.WriteAllText(Path.Combine(entries, "fenwaith.desktop"), $"""
            [Desktop Entry]
            Type=Application
            Name=Fenwaith
            Comment=Armed drones, six against six
            Comment[ru]=Боевые дроны, шесть на шесть
            Exec={Quoted(Environment.ProcessPath!)}
            Icon=fenwaith
            Categories=Game;ActionGame;
            StartupWMClass=Fenwaith

            """);
    }

    /// <summary>As such lists read a command: some signs have a meaning there, and backslashes are read twice.</summary>
    private static string Quoted(string path)
    {
        foreach (var sign in new[] { "\\", "\"", "`", "$" }) path = path.Replace(sign, "\\" + sign, StringComparison.Ordinal);
        return $"\"{path.Replace("\\", "\\\\", StringComparison.Ordinal).Replace("%", "%%", StringComparison.Ordinal)}\"";
    }
}
