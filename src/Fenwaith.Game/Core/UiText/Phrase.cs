using System.Runtime.CompilerServices;

namespace Fenwaith.Game;

/// <summary>The languages of the user interface, as stored in the profile.</summary>
public static class TextLanguages
{
    public const string English = "EN", Russian = "RU";
}

/// <summary>A text in all languages of the game. Converts to a string in the player's language.</summary>
/// <param name="Name">Name of the field that holds the phrase. Elements on a screen are named after the phrases they show, so that code can
/// find them in any language.</param>
public sealed record Phrase(string English, string Russian, [CallerMemberName] string Name = "")
{
    /// <summary>Creates a phrase that is the same in every language, such as a name.</summary>
    public static Phrase FromText(string text) => new(text, text, text);

    /// <summary>Creates a phrase from text that the game shares with the servers.</summary>
    public static Phrase FromLocalizedText(LocalizedText localizedText) =>
        new(localizedText.English, localizedText.Russian, localizedText.English);

    public override string ToString() =>
        UserSettings.Instance.Options.TextLanguage == TextLanguages.Russian ? Russian : English;

    public static implicit operator string(Phrase phrase) => phrase.ToString();

    /// <summary>Replaces the placeholders {0}, {1} and so on with values.</summary>
    public Phrase Format(params ReadOnlySpan<object?> values) => this with
    {
        English = FormatText(English, values, static phrase => phrase.English),
        Russian = FormatText(Russian, values, static phrase => phrase.Russian),
    };

    /// <param name="getLanguage">Selects the language of values that are phrases themselves.</param>
    private static string FormatText(string text, ReadOnlySpan<object?> values, Func<Phrase, string> getLanguage)
    {
        var arguments = values.ToArray();
        for (var i = 0; i < arguments.Length; i++)
            if (arguments[i] is Phrase phrase) arguments[i] = getLanguage(phrase);
        return string.Format(CultureInfo.InvariantCulture, text, arguments);
    }
}
