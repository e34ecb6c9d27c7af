using System.Text.Json;

namespace Fenwaith.Server;

/// <summary>
/// A word from the makers to all players: a row of the table "setting" whose scope is "message" and a language, as in "message English", and
/// whose name is a number. Each new message has a higher one, and its translations have the same. If the text ends with an address of the web,
/// the game offers to open it.
/// </summary>
internal sealed record MakersMessage(int Id, string Text)
{
    private const string English = "en";

    /// <summary>Codes of languages by whatever they are called: their codes, their English names and their own.</summary>
    private static readonly Lazy<Dictionary<string, string>> _languages = new(static () =>
    {
        var codes = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var language in CultureInfo.GetCultures(CultureTypes.NeutralCultures).Where(static one => one.Name != ""))
            foreach (var name in (string[])[language.Name, language.ThreeLetterISOLanguageName, language.EnglishName, language.NativeName]) codes.TryAdd(name, language.TwoLetterISOLanguageName);
        return codes;
    });

    /// <summary>The newest for somebody of that language: in it, or in English, or in whatever there is.</summary>
    public static MakersMessage? Newest(IReadOnlyList<(string Scope, string Name, string Value)> rows, string language)
    {
        var own = CodeOf(language);
        var messages = rows.Select(static row => (Language: CodeOf(row.Scope[(row.Scope.IndexOf(' ', StringComparison.Ordinal) + 1)..]), Id: int.TryParse(row.Name, CultureInfo.InvariantCulture, out var id) ? id : 0, Text: row.Value))
            .Where(static row => row.Id > 0).OrderByDescending(static row => row.Id).ThenByDescending(row => row.Language == own).ToList();
        var newest = messages.Find(row => row.Language == own || row.Language == English) is { Id: > 0 } found ? found : messages.FirstOrDefault();
        return newest.Id > 0 ? new(newest.Id, newest.Text) : null;
    }

    /// <summary>As games read it.</summary>
    public string Write()
    {
        var start = Text.LastIndexOf(' ') + 1;
        var hasAddress = Uri.TryCreate(Text[start..], UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp);
        var fields = new Dictionary<string, string> { ["id"] = Id.ToString(CultureInfo.InvariantCulture), ["info"] = hasAddress ? Text[..start].TrimEnd() : Text };
        if (hasAddress) fields["url"] = Text[start..];
        return JsonSerializer.Serialize(fields);
    }

    /// <summary>The same for "en-GB", "EN" and "English".</summary>
    private static string CodeOf(string language)
    {
        var name = language.Split('-', '_')[0].Trim();
        return _languages.Value.GetValueOrDefault(name, name);
    }
}
