using System.Runtime.CompilerServices;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A text of the game, a column for each language. Where it is shown it turns into the player's language.</summary>
/// <param name="Name">The row's own name. Parts of screens that show it are found by it, whatever the language.</param>
public sealed record Phrase(string English, string Russian, [CallerMemberName] string Name = "")
{
    /// <summary>A name, which is the same in every language.</summary>
    public static Phrase Same(string text) => new(text, text, text);

    /// <summary>A text of a table that servers read too.</summary>
    public static Phrase Of(Wording text) => new(text.English, text.Russian, text.English);

    public override string ToString() => UserSettings.Instance.Translation == StaticIdentifiers.RU_TRANS ? Russian : English;

    public static implicit operator string(Phrase phrase) => phrase.ToString();

    /// <summary>Puts values into the places {0}, {1} and so on.</summary>
    public Phrase With(params ReadOnlySpan<object?> values) => this with
    {
        English = Fill(English, values, static phrase => phrase.English),
        Russian = Fill(Russian, values, static phrase => phrase.Russian),
    };

    /// <param name="column">Of the values that are phrases themselves.</param>
    private static string Fill(string text, ReadOnlySpan<object?> values, Func<Phrase, string> column)
    {
        var filled = values.ToArray();
        for (var i = 0; i < filled.Length; i++)
            if (filled[i] is Phrase phrase) filled[i] = column(phrase);
        return string.Format(CultureInfo.InvariantCulture, text, filled);
    }
}
