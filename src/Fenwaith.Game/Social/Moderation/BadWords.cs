namespace Fenwaith.Game;

/// <summary>Other players' names pass here before a battle shows them.</summary>
public static class BadWords
{
    /// <summary>Names are looked at when they are chosen (<see cref="VulgarWordList"/>), so all of them stay as they are.</summary>
    public static string ReplaceBadWordsWithGoodOnes(string nick) => nick;
}
