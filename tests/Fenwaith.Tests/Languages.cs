namespace Fenwaith.Tests;

/// <summary>Systems whose numbers, dates and capitals differ from the usual ones.</summary>
public sealed class Languages : TheoryData<string>
{
    public Languages() => AddRange("", "ru-RU", "tr-TR", "fa-IR");

    /// <summary>Starts a game on a system of that language.</summary>
    public static GameHost Start(string language, string? folder = null)
    {
        System.Globalization.CultureInfo.CurrentCulture = new(language);
        return TestGame.Start(new() { DataFolder = folder, Seed = 7 });
    }
}
