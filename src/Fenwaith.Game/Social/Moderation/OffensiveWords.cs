namespace Fenwaith.Game;

/// <summary>The words and phrases that aren't allowed in names and chat messages.</summary>
public sealed class OffensiveWords
{
    /// <summary>Marks a word in the list that is only offensive if it stands alone, not as part of another word.</summary>
    public const char WholeWordPrefix = '=';

    /// <summary>Words that are shorter than this only count if they stand alone, because too many harmless words contain them.</summary>
    private const int MinPartLength = 4;

    private List<string> Words => field ??= StaticIdentifiers.GetWulgarWordList();
    private List<string> Phrases => field ??= StaticIdentifiers.GetWulgarWordSentences();

    /// <summary>Adds a word or phrase that a moderator has forbidden. It applies until the game is closed.</summary>
    public void Add(string text)
    {
        text = Normalize(text);
        var list = text.Contains(' ') ? Phrases : Words;
        if (text != "" && !list.Contains(text)) list.Add(text);
    }

    public bool AreIn(string text)
    {
        text = Normalize(text);
        var hasOffensiveWord = text.Split(' ').Any(word => Words.Exists(listedWord => IsSameWord(word, listedWord)));
        return hasOffensiveWord || Phrases.Exists(text.Contains);
    }

    private static string Normalize(string text) => text.Trim().ToLowerInvariant().Replace('ё', 'е');

    private static bool IsSameWord(string word, string listedWord)
    {
        if (listedWord[0] == WholeWordPrefix) return word.AsSpan().SequenceEqual(listedWord.AsSpan(1));
        return word == listedWord || listedWord.Length >= MinPartLength && word.Contains(listedWord, StringComparison.Ordinal);
    }
}
