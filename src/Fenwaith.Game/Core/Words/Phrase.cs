using System.Runtime.CompilerServices;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A text of the game in all its languages. Converts to a string in the player's language.</summary>
/// <param name="Name">Name of the phrase's field. Identifies the parts of a screen by the phrase that they show, regardless of the
/// language.</param>
public sealed record Phrase(string English, string Russian, [CallerMemberName] string Name = "")
{
    /// <summary>Creates a phrase that is the same in every language, such as a name.</summary>
    public static Phrase Untranslated(string text) => new(text, text, text);

    /// <summary>Creates a phrase from a table that servers use too.</summary>
    public static Phrase Of(LocalizedText text) => new(text.English, text.Russian, text.English);

    public override string ToString() => UserSettings.Instance.Translation == StaticIdentifiers.RU_TRANS ? Russian : English;

    public static implicit operator string(Phrase phrase) => phrase.ToString();

    /// <summary>Replaces {0}, {1} and so on by values.</summary>
    public Phrase With(params ReadOnlySpan<object?> values) => this with
    {
        English = Fill(English, values, static phrase => phrase.English),
        Russian = Fill(Russian, values, static phrase => phrase.Russian),
    };

    /// <param name="column">Chooses the language of values that are phrases themselves.</param>
    private static string Fill(string text, ReadOnlySpan<object?> values, Func<Phrase, string> column)
    {
        var filled = values.ToArray();
        for (var i = 0; i < filled.Length; i++)
            if (filled[i] is Phrase phrase) filled[i] = column(phrase);
        return string.Format(CultureInfo.InvariantCulture, text, filled);
    }
}
