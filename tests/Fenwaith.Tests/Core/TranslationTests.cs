using System.Reflection;
using System.Text.RegularExpressions;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class TranslationTests
{
    private static readonly Phrase[] _rows =
    [
        .. typeof(Words).GetFields(BindingFlags.Public | BindingFlags.Static)
            .Select(static row => row.GetValue(obj: null))
            .OfType<Phrase>(),
        .. Maps.All.SelectMany(static map => new[] { map.Name, map.Tip }).Select(Phrase.Of),
    ];

    [Fact]
    public void Every_text_is_translated_with_the_same_placeholders()
    {
        Assert.NotEmpty(_rows);
        var missing = _rows.Where(static row => string.IsNullOrWhiteSpace(row.English) || !row.Russian.Any(IsRussian));
        Assert.Empty(missing.Select(static row => row.Name));
        var different = _rows.Where(static row => Places(row.English) != Places(row.Russian));
        Assert.Empty(different.Select(static row => row.Name));

        static bool IsRussian(char letter) => letter is >= '\u0400' and <= '\u04FF';
    }

    private static string Places(string text) =>
        string.Join(' ', Regex.Matches(text, @"\{\d+[^}]*\}").Select(static place => place.Value).Order());

    [Theory]
    [InlineData("Russian", "", "Продолжить")]
    [InlineData("Russian", "EN", "Resume")]
    [InlineData("German", "", "Resume")]
    [InlineData("German", "RU", "Продолжить")]
    public void Texts_use_the_chosen_language_or_else_the_system_language(string system, string chosen, string expected)
    {
        using var game = GameHost.Start();
        Device.Language = system;
        if (chosen != "") UserSettings.Instance.Translation = chosen;
        Assert.Equal(expected, Words.Resume);
    }
}
