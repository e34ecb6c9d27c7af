/// <summary>Adds the game and its icon to the application menu on Linux, where executable files can't contain an icon.</summary>
internal static class ApplicationMenu
{
    private const string EntryName = "fenwaith"; // name of the menu entry's file, and of the icon that it refers to

    public static void AddGame(IEnumerable<string> options)
    {
        var dataFolder = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
        var entriesFolder = Path.Combine(dataFolder, "applications");
        var iconsFolder = Path.Combine(dataFolder, "icons", "hicolor", "256x256", "apps");
        Directory.CreateDirectory(entriesFolder);
        Directory.CreateDirectory(iconsFolder);
        File.WriteAllBytes(Path.Combine(iconsFolder, EntryName + ".png"), GameIcon.Images[^1]);
        File.WriteAllText(Path.Combine(entriesFolder, EntryName + ".desktop"), $"""
            [Desktop Entry]
            Type=Application
            Name=Fenwaith
            Comment=Armed drones, six against six
            Comment[ru]=Боевые дроны, шесть на шесть
            Exec={string.Join(' ', GetStartCommand().Concat(options).Select(QuoteArgument))}
            Icon={EntryName}
            Categories=Game;ActionGame;
            StartupWMClass=Fenwaith

            """);
    }

    /// <summary>Returns the program that is running. If it was started as "dotnet Fenwaith.dll", that file has to follow.</summary>
    private static string[] GetStartCommand()
    {
        var program = Environment.ProcessPath!;
        var isDotnet = Path.GetFileNameWithoutExtension(program) == "dotnet";
        return isDotnet ? [program, Path.Combine(AppContext.BaseDirectory, "Fenwaith.dll")] : [program];
    }

    /// <summary>Quotes an argument by the rules of desktop entries, which are unescaped twice: as a string, and as a command.</summary>
    private static string QuoteArgument(string argument)
    {
        foreach (var specialCharacter in new[] { "\\", "\"", "`", "$" }) // the backslash first, because it escapes the others
            argument = argument.Replace(specialCharacter, "\\" + specialCharacter, StringComparison.Ordinal);
        var escapedString = argument.Replace("\\", "\\\\", StringComparison.Ordinal).Replace("%", "%%", StringComparison.Ordinal);
        return $"\"{escapedString}\"";
    }
}
