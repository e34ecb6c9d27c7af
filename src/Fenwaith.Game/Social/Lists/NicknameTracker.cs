namespace Fenwaith.Game;

/// <summary>
/// Keeps track of players who change their nicknames. Nobody else ever gets a former nickname, so friends, teammates and blocked players
/// are still recognised by it.
/// </summary>
internal static class NicknameTracker
{
    private static readonly Dictionary<string, string> _newNicks = [];

    static NicknameTracker() => PlayerData.RegisterReset(_newNicks.Clear);

    /// <summary>Nicknames that are stored on this computer and may be outdated. Nicknames from the server are always up to date.</summary>
    private static IEnumerable<string> StoredNicks =>
    [
        .. Social.Contacts.Friends, .. Social.Contacts.BlockedPlayers, Social.Platoon.TeammateNick,
        .. Social.PrivateChats.All.Select(static chat => chat.UserName),
        .. _newNicks.Values, // included because players may return to a former nickname
    ];

    /// <summary>
    /// Whether this computer has stored the player's nickname, for example as a friend or as the sender of a notification.
    /// </summary>
    public static bool IsKnown(string nick) =>
        StoredNicks.Contains(nick)
        || Social.Clan.HasMember(nick)
        || Social.Inbox.Notes.Any(note => note.FromNick == nick);

    /// <summary>Returns a player's current nickname, given the current one or a former one.</summary>
    public static string GetCurrentNick(string nick)
    {
        while (_newNicks.TryGetValue(nick, out var newNick)) nick = newNick;
        return nick;
    }

    /// <param name="nicks">The nicknames to look up; by default all that are stored on this computer.</param>
    public static Routine? Refresh(string[]? nicks = null) =>
        BackEndManager.Instance?.Players.FetchNewNicks(nicks ?? StoredNicks, AddNickChanges);

    /// <summary>Stores new nicknames, and reloads everything from the server that may contain the former ones.</summary>
    public static void AddNickChanges(IReadOnlyList<(string OldNick, string NewNick)> changes)
    {
        if (changes.Count == 0) return;
        foreach (var (oldNick, newNick) in changes)
        {
            _newNicks[oldNick] = newNick;
            _newNicks.Remove(newNick); // if a player returned to a former nickname, GetCurrentNick would otherwise loop forever
        }
        Social.Contacts.SaveNewNicks();
        Social.Inbox.Load();
        Social.Clan.Load();
    }
}
