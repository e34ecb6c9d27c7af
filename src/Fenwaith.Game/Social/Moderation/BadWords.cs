namespace Fenwaith.Game;

/// <summary>Offensive words and their replacements. They used to be replaced in players' names.</summary>
public static class BadWords
{
    public const char badGoodDelim = '/';

    /// <summary>Each entry consists of a pattern, the delimiter and a replacement. The server can add more.</summary>
    public static List<string> badGoodPairs { get; } = [];

    static BadWords()
    {
        GameHost.GameStarting += LoadWords;
        LoadWords();
    }

    private static void LoadWords()
    {
        badGoodPairs.Clear();
        AddNewPairs("""
            fuck/f*** phuck/ph*** shit/sh** bitch/batch whore/wh*** slut/sl** cunt/c*** dick/d*** penis/p**** vagina/v*****
            porn/p*** rape/r*** nigger/n***** nigga/n**** faggot/f***** hitler/hatler gestap/gustaf nazi/nuzi fascis/fuscis
            jihad/j**** isis/i*** taliban/t****** qaeda/q**** allah/a**** jesus/j**** satan/s**** kill/k*** terror/t*****
            \bss/** ass\b/a** \bkkk/***
            хуй/х** пизд/п*** бля/б** сука/с*** ебат/е*** мудак/м**** гитлер/г***** фашист/ф***** нацист/н*****
            """.Split((char[]?)null));
    }

    public static void AddNewPairs(string[] wordPairs) => badGoodPairs.AddRange(wordPairs);

    /// <summary>Returns the name unchanged: offensive names are refused when they are chosen (see <see cref="VulgarWordList"/>).</summary>
    public static string ReplaceBadWordsWithGoodOnes(string nick) => nick;
}
