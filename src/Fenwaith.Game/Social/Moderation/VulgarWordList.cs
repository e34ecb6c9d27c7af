namespace Fenwaith.Game;

/// <summary>Finds offensive language in names and chat messages.</summary>
public static class VulgarWordList
{
    /// <summary>Marks a word in the list that is only offensive if it stands alone, not as part of another word.</summary>
    public const char WholeWordPrefix = '=';

    /// <summary>Words that are shorter than this only count if they stand alone, because too many harmless words contain them.</summary>
    private const int MinCheckedCharCount = 4;

    private static List<string>? _words, _sentences;

    static VulgarWordList() => GameHost.GameStarting += static () => (_words, _sentences) = (null, null);

    private static List<string> VulgarWords => _words ??= StaticIdentifiers.GetWulgarWordList();
    private static List<string> VulgarSentences => _sentences ??= StaticIdentifiers.GetWulgarWordSentences();

    /// <summary>Adds a word that a moderator has forbidden. It applies until the game is closed.</summary>
    /// <param name="word">One word, or several that are only offensive together.</param>
    internal static void AddWord(string word)
    {
        word = NormalizeText(word);
        var list = word.Contains(' ') ? VulgarSentences : VulgarWords;
        if (word != "" && !list.Contains(word)) list.Add(word);
    }

    /// <summary>Whether a player may choose this nickname.</summary>
    public static bool IsAllowedNick(string nick) => RegexUtils.IsValidCapitalNick(nick) && GetCheckedSentence(nick);

    /// <inheritdoc cref="ChatBan.CheckLanguage"/>
    public static bool GetCheckedSentence(string sentence) => Social.Instance.ChatBan.CheckLanguage(sentence);

    internal static bool IsOffensive(string text)
    {
        text = NormalizeText(text);
        var hasOffensiveWord = text.Split(' ').Any(static textWord => VulgarWords.Exists(listedWord => IsSameWord(textWord, listedWord)));
        return hasOffensiveWord || VulgarSentences.Exists(text.Contains);
    }

    private static string NormalizeText(string text) => text.Trim().ToLowerInvariant().Replace('ё', 'е');

    private static bool IsSameWord(string textWord, string listedWord)
    {
        if (listedWord[0] == WholeWordPrefix) return textWord.AsSpan().SequenceEqual(listedWord.AsSpan(1));
        return textWord == listedWord
            || listedWord.Length >= MinCheckedCharCount && textWord.Contains(listedWord, StringComparison.Ordinal);
    }
}

/// <summary>Rejects messages that contain the same word three times in a row.</summary>
public static class WordDuplicateFilter
{
    private const int CheckedDuplicateWordsCount = 3;

    /// <returns>Whether the text is allowed.</returns>
    public static bool CheckDuplicate(string sentence)
    {
        var (repeatCount, previousWord) = (0, "");
        foreach (var word in sentence.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            repeatCount = string.Equals(word, previousWord, StringComparison.OrdinalIgnoreCase) ? repeatCount + 1 : 1;
            if (repeatCount >= CheckedDuplicateWordsCount) return false;
            previousWord = word;
        }
        return true;
    }
}
