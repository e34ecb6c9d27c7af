using System.Buffers.Binary;

/// <summary>Adds the game and its icon to the application menu on Linux, where executable files can't contain an icon.</summary>
internal static class ApplicationMenu
{
    /// <summary>Adds the game to the menu. If it is already there, its entry is replaced.</summary>
    /// <param name="options">Command-line options for starting the game from the menu.</param>
    public static void AddGame(IEnumerable<string> options)
    {
        var dataFolder = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
        var entriesFolder = Path.Combine(dataFolder, "applications");
        var iconsFolder = Path.Combine(dataFolder, "icons", "hicolor", "256x256", "apps");
        Directory.CreateDirectory(entriesFolder);
        Directory.CreateDirectory(iconsFolder);
        File.WriteAllBytes(Path.Combine(iconsFolder, "fenwaith.png"), GameIcon.Images[^1]);
        File.WriteAllText(Path.Combine(entriesFolder, "fenwaith.desktop"), $"""
            [Desktop Entry]
            Type=Application
            Name=Fenwaith
            Comment=Armed drones, six against six
            Comment[ru]=Боевые дроны, шесть на шесть
            Exec={string.Join(' ', GetStartCommand().Concat(options).Select(QuoteArgument))}
            Icon=fenwaith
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

    /// <summary>Quotes an argument for a menu entry. Some characters are special there, and backslashes are unescaped twice.</summary>
    private static string QuoteArgument(string argument)
    {
        foreach (var specialCharacter in new[] { "\\", "\"", "`", "$" })
            argument = argument.Replace(specialCharacter, "\\" + specialCharacter, StringComparison.Ordinal);
        return $"\"{argument.Replace("\\", "\\\\", StringComparison.Ordinal).Replace("%", "%%", StringComparison.Ordinal)}\"";
    }
}

/// <summary>The game's icon, which on Windows is also embedded in the executable.</summary>
internal static class GameIcon
{
    /// <summary>The icon in several sizes as PNG files, smallest first.</summary>
    public static IReadOnlyList<byte[]> Images { get; } = ReadImages();

    private static byte[][] ReadImages()
    {
        using var file = typeof(GameIcon).Assembly.GetManifestResourceStream("icon")!;
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        var images = new byte[BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(4))][];
        for (var i = 0; i < images.Length; i++)
        {
            var entry = bytes.AsSpan(6 + i * 16, 16);
            var imageSize = BinaryPrimitives.ReadInt32LittleEndian(entry[8..]);
            var imageStart = BinaryPrimitives.ReadInt32LittleEndian(entry[12..]);
            images[i] = bytes[imageStart..(imageStart + imageSize)];
        }
        return images;
    }
}
