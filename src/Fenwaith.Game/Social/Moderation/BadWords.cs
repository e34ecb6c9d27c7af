namespace Fenwaith.Game;

/// <summary>Keeps insults off the screen.</summary>
public static class BadWords
{
    public static string ReplaceBadWordsWithGoodOnes(string text)
    {
        StillToCome.Tell(nameof(BadWords));
        return text;
    }
}
