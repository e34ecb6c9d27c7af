namespace Fenwaith.Net;

/// <summary>Settings of the game that a server hands out. Games take no others: what they take stays on the player's machine.</summary>
public static class PropertyKeys
{
    /// <summary>
    /// Each with what holds where the host has named nothing. Games remember what a server has told them, and go on with it at the next
    /// one: so each server tells them all.
    /// </summary>
    public static readonly ImmutableArray<(string Name, string Value)> Usual =
    [
        ("regionEU", "1"), ("regionUS", "0"), ("regionAsia", "0"), ("regionJapan", "0"),
        ("regionKR", "0"), ("regionIN", "0"), ("regionAUS", "0"),
        ("comcenbut", "1"), ("publicchatbut", "1"), ("privatechatbut", "1"),
        ("clanafterbattles", "0"), ("proinbat", "100"), ("pingstop", "0"), ("otmtopliga", "1"),
        ("rateus", "1"), ("rateustext", "1"), ("frcoins", "1"), ("shfbsr", "0"), ("shfbrs", "0"),
        ("reklamaCountBattle", "0"), ("procHV", "0"), ("procPL", "0"), ("procFW", "0"), ("devlog", "0"),
    ];

    /// <summary>What else it may tell: how it opens accounts, what this player may do, and greetings.</summary>
    private static readonly ImmutableArray<string> _others =
        [Scripts.HasGamesAccount, Scripts.HasSocialNetwork, "istester", ProfileKeys.CanUseChat, "Christmas", "NEWYEAR"];

    public static bool IsKnown(string name) => _others.Contains(name) || Usual.Any(usual => usual.Name == name);
}
