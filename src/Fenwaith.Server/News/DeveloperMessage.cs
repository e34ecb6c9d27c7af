using System.Text.Json;

namespace Fenwaith.Server;

/// <summary>
/// A message from the developers to all players. It is a row of the table "setting": its scope is "message" followed by
/// a language, as in "message English", and its name is a number. Newer messages have higher numbers, and all
/// translations of a message share one. If the text ends with a web address, the game offers to open it.
/// </summary>
internal sealed record DeveloperMessage(int Id, string Text)
{
    private const string EnglishCode = "en";

    /// <summary>The two-letter codes of languages, by any of their names: "de", "deu", "German" and "Deutsch" all lead to "de".</summary>
    private static readonly Lazy<Dictionary<string, string>> _languageCodes = new(static () =>
    {
        var codes = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var language in CultureInfo.GetCultures(CultureTypes.NeutralCultures).Where(static culture => culture.Name != ""))
        {
            string[] names = [language.Name, language.ThreeLetterISOLanguageName, language.EnglishName, language.NativeName];
            foreach (var name in names) codes.TryAdd(name, language.TwoLetterISOLanguageName);
        }
        return codes;
    });

    /// <summary>Returns the newest message in this language or in English. If there is none, the newest one in any language.</summary>
    public static DeveloperMessage? FindNewest(IReadOnlyList<(string Scope, string Name, string Value)> rows, string language)
    {
        var languageCode = GetLanguageCode(language);
        // Prefer messages that the player can read, then the newest one, and finally its translation into the player's language.
        return rows.Select(ParseRow)
            .Where(static row => row.Message.Id > 0) // the operator may have left a row unfinished
            .OrderByDescending(row => row.Language == languageCode || row.Language == EnglishCode)
            .ThenByDescending(static row => row.Message.Id)
            .ThenByDescending(row => row.Language == languageCode)
            .FirstOrDefault().Message;
    }

    private static (string Language, DeveloperMessage Message) ParseRow((string Scope, string Name, string Value) row)
    {
        var language = row.Scope[(row.Scope.IndexOf(' ', StringComparison.Ordinal) + 1)..];
        _ = int.TryParse(row.Name, CultureInfo.InvariantCulture, out var id); // 0 if the name isn't a number
        return (GetLanguageCode(language), new(id, row.Value));
    }

    public string ToJson()
    {
        var addressStart = Text.LastIndexOf(' ') + 1;
        var lastWord = Text[addressStart..];
        var hasAddress = Uri.TryCreate(lastWord, UriKind.Absolute, out var address)
            && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp);
        var fields = new Dictionary<string, string>
        {
            ["id"] = Id.ToString(CultureInfo.InvariantCulture),
            ["info"] = hasAddress ? Text[..addressStart].TrimEnd() : Text,
        };
        if (hasAddress) fields["url"] = lastWord;
        return JsonSerializer.Serialize(fields);
    }

    /// <summary>Returns the code of a language, which is the same for "en-GB", "EN" and "English".</summary>
    private static string GetLanguageCode(string language)
    {
        var name = language.Split('-', '_')[0].Trim();
        return _languageCodes.Value.GetValueOrDefault(name, name);
    }
}
