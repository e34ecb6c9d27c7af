namespace Fenwaith.Net;

/// <summary>Game settings that a server may send to clients, which store them and therefore ignore unknown ones.</summary>
public static class GamePropertyKeys
{
    /// <summary>Whether players can sign up on this server with an account of a games service.</summary>
    public const string HasGamesAccount = "gamesaccount";

    /// <summary>Whether players can sign up on this server with an account of a social network.</summary>
    public const string HasSocialNetwork = "socialnetwork";

    /// <summary>The default values. Every server sends all of them, because clients would otherwise keep another server's.</summary>
    public static readonly ImmutableArray<(string Name, string Value)> Defaults =
    [
        ("regionEU", "1"), ("regionUS", "0"), ("regionAsia", "0"), ("regionJapan", "0"),
        ("regionKR", "0"), ("regionIN", "0"), ("regionAUS", "0"),
        ("comcenbut", "1"), ("publicchatbut", "1"), ("privatechatbut", "1"),
        ("clanafterbattles", "0"), ("proinbat", "100"), ("pingstop", "0"), ("otmtopliga", "1"),
        ("rateus", "1"), ("rateustext", "1"), ("frcoins", "1"), ("shfbsr", "0"), ("shfbrs", "0"),
        ("reklamaCountBattle", "0"), ("procHV", "0"), ("procPL", "0"), ("procFW", "0"), ("devlog", "0"),
    ];

    /// <summary>Keys of further settings: ways to create an account, what this player is allowed to do, and seasonal greetings.</summary>
    private static readonly ImmutableArray<string> _otherKeys =
        [HasGamesAccount, HasSocialNetwork, "istester", ProfileKeys.CanUseChatKey, "Christmas", "NEWYEAR"];

    public static bool IsKnown(string name) => _otherKeys.Contains(name) || Defaults.Any(property => property.Name == name);
}
