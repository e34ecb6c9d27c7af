namespace Fenwaith.Game;

/// <summary>
/// What players are called now. Nearly everybody takes another name, and his former one never becomes somebody else's.
/// So whoever is known here by it stays a friend, a mate or blocked.
/// </summary>
internal static class Nicks
{
    private static readonly Dictionary<string, string> _next = [];

    static Nicks() => UserAccount.WhenPlayerLeaves(_next.Clear);

    /// <summary>The names that this game keeps by itself. Those that the server gives out are never old.</summary>
    private static IEnumerable<string> Kept =>
    [
        .. UserRelations.Friends, .. UserRelations.Blocked, Companions.Mate,
        .. PrivateUserCollection.UserMessages.Select(static talk => talk.UserName),
        .. _next.Values, // others may have gone back to a former one
    ];

    /// <summary>He stands in some list of this game.</summary>
    public static bool IsKnown(string nick) =>
        Kept.Contains(nick) || Companions.Clan.ContainsKey(nick) || NotificationController.Notes.Any(note => note.FromNick == nick);

    /// <summary>Leads from a name that somebody has or had to his present one, as far as this game has heard of it.</summary>
    public static string Now(string nick)
    {
        while (_next.TryGetValue(nick, out var next)) nick = next;
        return nick;
    }

    /// <param name="nicks">Without them, all that are kept.</param>
    public static Routine? Renew(string[]? nicks = null) => BackEndManager.Instance?.GetNewNicks(nicks ?? Kept, Learn);

    /// <summary>Then whatever the server has given out under the former names is read anew.</summary>
    public static void Learn(IReadOnlyList<(string Former, string Now)> changes)
    {
        if (changes.Count == 0) return;
        foreach (var (former, now) in changes)
        {
            _next[former] = now;
            _next.Remove(now); // he may have gone back to it, and no way leads in a circle
        }
        UserRelations.StoreNames();
        NotificationController.GetNotification();
        ClanManager.Setup();
    }
}
