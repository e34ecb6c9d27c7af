namespace Fenwaith.Tests;

/// <summary>
/// System languages that often reveal bugs because of their number formats, date formats or rules for upper and lower case.
/// </summary>
public sealed class SystemLanguages : TheoryData<string>
{
    public SystemLanguages() => AddRange("", "ru-RU", "tr-TR", "fa-IR");

    /// <summary>Starts a game on a system with this language.</summary>
    public static GameHost StartGame(string languageCode, string? dataFolder = null)
    {
        System.Globalization.CultureInfo.CurrentCulture = new(languageCode);
        return TestGame.StartGame(new() { DataFolder = dataFolder, Seed = 7 });
    }
}
