namespace Fenwaith.Game;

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
