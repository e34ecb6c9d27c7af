namespace Fenwaith.Game;

/// <summary>Finds foul language in names and in what players write.</summary>
public static class VulgarWordList
{
    /// <summary>Begins a listed word that is foul only when it stands alone.</summary>
    public const char Alone = '=';

    /// <summary>Shorter words are found only alone: too many harmless ones hold them.</summary>
    private const int MinCheckedCharCount = 4;

    private static List<string>? _words, _sentences;

    static VulgarWordList() => GameHost.Fresh += static () => (_words, _sentences) = (null, null);

    private static List<string> VulgarWords => _words ??= StaticIdentifiers.GetWulgarWordList();
    private static List<string> VulgarSentences => _sentences ??= StaticIdentifiers.GetWulgarWordSentences();

    /// <summary>A moderator has forbidden it, until the game ends.</summary>
    /// <param name="word">Or several, which are foul only together.</param>
    internal static void AddWord(string word)
    {
        word = Plain(word);
        var list = word.Contains(' ') ? VulgarSentences : VulgarWords;
        if (word != "" && !list.Contains(word)) list.Add(word);
    }

    /// <summary>A name that a player may take.</summary>
    public static bool IsGoodNick(string nick) => RegexUtils.IsValidCapitalNick(nick) && GetCheckedSentence(nick);

    /// <returns>Whether the text is clean.</returns>
    public static bool GetCheckedSentence(string sentence)
    {
        var text = Plain(sentence);
        var hasWord = text.Split(' ').Any(static piece => VulgarWords.Exists(word => IsIn(piece, word)));
        var isClean = !hasWord && !VulgarSentences.Exists(text.Contains);
        if (!isClean) ChatBanController.BanMe(sentence);
        return isClean;
    }

    private static string Plain(string text) => text.Trim().ToLowerInvariant().Replace('ё', 'е');

    private static bool IsIn(string piece, string word)
    {
        if (word[0] == Alone) return piece.AsSpan().SequenceEqual(word.AsSpan(1));
        return piece == word || word.Length >= MinCheckedCharCount && piece.Contains(word, StringComparison.Ordinal);
    }
}
