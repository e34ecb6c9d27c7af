namespace Fenwaith.Game;

/// <summary>
/// Finds players' current nicknames. Most players change theirs, and nobody else ever gets the old one, so friends, mates and blocked
/// players are still recognised by it.
/// </summary>
internal static class Nicks
{
    private static readonly Dictionary<string, string> _next = [];

    static Nicks() => UserAccount.RegisterReset(_next.Clear);

    /// <summary>Nicknames that this game stores itself. Those from the server are always up to date.</summary>
    private static IEnumerable<string> StoredNicks =>
    [
        .. UserRelations.Friends, .. UserRelations.Blocked, TrustedPlayers.Mate,
        .. PrivateUserCollection.UserMessages.Select(static talk => talk.UserName),
        .. _next.Values, // players may have taken back a former one
    ];

    /// <summary>Whether the player is in any of this game's lists.</summary>
    public static bool IsKnown(string nick) =>
        StoredNicks.Contains(nick) || TrustedPlayers.Clan.ContainsKey(nick) || NotificationController.Notes.Any(note => note.FromNick == nick);

    /// <summary>Returns a player's current nickname, given any that they have had, as far as this game knows.</summary>
    public static string GetCurrent(string nick)
    {
        while (_next.TryGetValue(nick, out var next)) nick = next;
        return nick;
    }

    /// <param name="nicks">The nicknames to look up; by default all that this game stores.</param>
    public static Routine? Refresh(string[]? nicks = null) => BackEndManager.Instance?.GetNewNicks(nicks ?? StoredNicks, AddChanges);

    /// <summary>Stores new nicknames, and reads everything again that the server has sent with the former ones.</summary>
    public static void AddChanges(IReadOnlyList<(string Former, string Now)> changes)
    {
        if (changes.Count == 0) return;
        foreach (var (former, now) in changes)
        {
            _next[former] = now;
            _next.Remove(now); // the player may have taken back a former name, which would make GetCurrent loop forever
        }
        UserRelations.UpdateStoredNames();
        NotificationController.GetNotification();
        ClanManager.Setup();
    }
}
