namespace Fenwaith.Game;

/// <summary>Rejects messages that contain the same word three times in a row.</summary>
public static class WordDuplicateFilter
{
    private const int CheckedDuplicateWordsCount = 3;

    /// <returns>Whether the text is allowed.</returns>
    public static bool CheckDuplicate(string sentence)
    {
        var (run, last) = (0, "");
        foreach (var word in sentence.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            run = string.Equals(word, last, StringComparison.OrdinalIgnoreCase) ? run + 1 : 1;
            if (run >= CheckedDuplicateWordsCount) return false;
            last = word;
        }
        return true;
    }
}
