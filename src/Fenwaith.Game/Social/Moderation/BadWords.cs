namespace Fenwaith.Game;

/// <summary>Rude words that names used to hold, and softer ones for them.</summary>
public static class BadWords
{
    public const char badGoodDelim = '/';

    /// <summary>Each a pattern, the delimiter, and what may stand in its place. The server has more of them.</summary>
    public static List<string> badGoodPairs { get; } = [];

    static BadWords()
    {
        GameHost.Fresh += Begin;
        Begin();
    }

    private static void Begin()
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

    public static void AddNewPairs(string[] pairs) => badGoodPairs.AddRange(pairs);

    /// <summary>Names are looked at when they are chosen (<see cref="VulgarWordList"/>), so all of them stay as they are.</summary>
    public static string ReplaceBadWordsWithGoodOnes(string nick) => nick;
}
