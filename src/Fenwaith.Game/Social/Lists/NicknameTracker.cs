namespace Fenwaith.Game;

/// <summary>Finds out from the server which players have changed their nicknames, and updates everything that contains the former ones.</summary>
internal sealed class NicknameTracker(
    Messenger messenger, Contacts contacts, Platoon platoon, PrivateChats privateChats, PlayerClan clan, PlayerInbox inbox)
{
    /// <summary>Nicknames that are stored on this computer and may be outdated. Nicknames from the server are always up to date.</summary>
    private IEnumerable<string> StoredNicks =>
    [
        .. contacts.Friends, .. contacts.BlockedPlayers, platoon.TeammateNick,
        .. privateChats.All.Select(static chat => chat.UserName),
        .. Nicknames.NewNicks, // included because players may return to a former nickname
    ];

    /// <summary>Whether the nickname is stored on this computer, for example as that of a friend or the sender of a notification.</summary>
    public bool IsKnown(string nick) =>
        StoredNicks.Contains(nick) || clan.HasMember(nick) || inbox.Notes.Any(note => note.FromNick == nick);

    /// <param name="nicks">The nicknames to look up; by default all that are stored on this computer.</param>
    public Routine? Refresh(string[]? nicks = null) => messenger.Server?.Players.FetchNewNicks(nicks ?? StoredNicks, AddNickChanges);

    public void AddNickChanges(IReadOnlyList<(string OldNick, string NewNick)> changes)
    {
        if (changes.Count == 0) return;
        foreach (var (oldNick, newNick) in changes) Nicknames.AddChange(oldNick, newNick);
        contacts.SaveNewNicks();
        inbox.Load();
        clan.Load();
    }
}

/// <summary>Players' new nicknames by their former ones, so that they are still recognised. Nobody else gets a former one.</summary>
internal static class Nicknames
{
    private static readonly Dictionary<string, string> _newNicksByOld = [];

    static Nicknames() => PlayerData.RegisterReset(_newNicksByOld.Clear);

    public static IEnumerable<string> NewNicks => _newNicksByOld.Values;

    /// <summary>Returns a player's current nickname, given the current one or a former one.</summary>
    public static string GetCurrentNick(string nick)
    {
        while (_newNicksByOld.TryGetValue(nick, out var newNick)) nick = newNick;
        return nick;
    }

    public static void AddChange(string oldNick, string newNick)
    {
        _newNicksByOld[oldNick] = newNick;
        _newNicksByOld.Remove(newNick); // if a player returned to a former nickname, GetCurrentNick would otherwise loop forever
    }
}
