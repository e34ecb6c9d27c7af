using System.Reflection;
using System.Text.RegularExpressions;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class TranslationTests
{
    private static readonly Phrase[] _phrases =
    [
        .. typeof(UiText).GetFields(BindingFlags.Public | BindingFlags.Static)
            .Select(static field => field.GetValue(obj: null))
            .OfType<Phrase>(),
        .. Maps.All.SelectMany(static map => new[] { map.Name, map.Tip }).Select(Phrase.FromLocalizedText),
    ];

    [Fact]
    public void Every_text_is_translated_with_the_same_placeholders()
    {
        Assert.NotEmpty(_phrases);
        var untranslatedPhrases =
            _phrases.Where(static phrase => string.IsNullOrWhiteSpace(phrase.English) || !phrase.Russian.Any(IsRussian));
        Assert.Empty(untranslatedPhrases.Select(static phrase => phrase.Name));
        var mismatchedPhrases = _phrases.Where(static phrase => GetPlaceholders(phrase.English) != GetPlaceholders(phrase.Russian));
        Assert.Empty(mismatchedPhrases.Select(static phrase => phrase.Name));

        static bool IsRussian(char character) => character is >= '\u0400' and <= '\u04FF';
    }

    private static string GetPlaceholders(string text) =>
        string.Join(' ', Regex.Matches(text, @"\{\d+[^}]*\}").Select(static match => match.Value).Order());

    [Theory]
    [InlineData("Russian", "", "Продолжить")]
    [InlineData("Russian", "EN", "Resume")]
    [InlineData("German", "", "Resume")]
    [InlineData("German", "RU", "Продолжить")]
    public void Texts_use_the_chosen_language_or_else_the_system_language(string systemLanguage, string chosenLanguage, string expectedText)
    {
        using var game = GameHost.Start();
        Device.Language = systemLanguage;
        if (chosenLanguage != "") UserSettings.Instance.Translation = chosenLanguage;
        Assert.Equal(expectedText, UiText.Resume);
    }
}
