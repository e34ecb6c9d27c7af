using System.IO;

/// <summary>Adds the game and its icon to the application menu on Linux, where executable files can't contain an icon.</summary>
internal static class ApplicationMenu
{
    /// <summary>Adds the game to the menu. If it is already there, its entry is replaced.</summary>
    /// <param name="options">Command-line options for starting the game from the menu.</param>
    public static void Add(IEnumerable<string> options)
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
            Exec={string.Join(' ', options.Prepend(Environment.ProcessPath!).Select(Quoted))}
            Icon=fenwaith
            Categories=Game;ActionGame;
            StartupWMClass=Fenwaith

            """);
    }

    /// <summary>
    /// Quotes an argument for the command in a menu entry. Some characters have a special meaning there, and backslashes are unescaped
    /// twice.
    /// </summary>
    private static string Quoted(string word)
    {
        foreach (var sign in new[] { "\\", "\"", "`", "$" })
            word = word.Replace(sign, "\\" + sign, StringComparison.Ordinal);
        return $"\"{word.Replace("\\", "\\\\", StringComparison.Ordinal).Replace("%", "%%", StringComparison.Ordinal)}\"";
    }
}
