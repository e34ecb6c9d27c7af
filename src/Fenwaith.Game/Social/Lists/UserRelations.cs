using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's friends and the players they have blocked. Both lists are stored in the profile, and nobody is in both.</summary>
public static class UserRelations
{
    /// <summary>Separator after each nickname in a stored list.</summary>
    public const string separate = Separator.Record;
    public const int MaxFriends = 20, MaxBlacklist = 10;

    /// <summary>
    /// Friends who have quit the game and haven't returned since. Other friends who aren't in the menu may be in a battle.
    /// </summary>
    public static HashSet<string> leftUsers { get; } = [];

    /// <summary>Friends who are currently in a battle.</summary>
    public static HashSet<string> BusyFriends { get; } = [];
    public static HashSet<string> BusyClanMembers { get; } = [];

    static UserRelations() => UserAccount.RegisterPlayerDataReset(static () =>
    {
        leftUsers.Clear();
        BusyFriends.Clear();
        BusyClanMembers.Clear();
    });

    /// <summary>Nicknames of the player's friends. The friend who was added last comes first.</summary>
    public static IReadOnlyList<string> Friends => ParseStoredNicks(UserSettings.Instance.FriendListForChat);
    public static IReadOnlyList<string> BlockedPlayers => ParseStoredNicks(UserSettings.Instance.BlackListForChat);

    /// <summary>Reads a stored list of players, and replaces former nicknames with the current ones.</summary>
    private static string[] ParseStoredNicks(string storedNames) =>
        [.. Records.SplitRecords(storedNames).Select(NicknameTracker.GetCurrentNick).Distinct()];

    private static void SetFriends(IEnumerable<string> nicks)
    {
        UserSettings.Instance.FriendListForChat = Records.JoinRecords(nicks);
        BackEndManager.Instance?.Players.SaveList(PlayerListKind.Friends, UserSettings.Instance.FriendListForChat);
    }

    private static void SetBlocked(IEnumerable<string> nicks)
    {
        UserSettings.Instance.BlackListForChat = Records.JoinRecords(nicks);
        BackEndManager.Instance?.Players.SaveList(PlayerListKind.Blocked, UserSettings.Instance.BlackListForChat);
    }

    /// <summary>Updates the stored lists of players after some of them have changed their nicknames.</summary>
    internal static void UpdateStoredNames()
    {
        if (Records.JoinRecords(Friends) != UserSettings.Instance.FriendListForChat) SetFriends(Friends);
        if (Records.JoinRecords(BlockedPlayers) != UserSettings.Instance.BlackListForChat) SetBlocked(BlockedPlayers);
    }

    /// <param name="nick">The player's current nickname or a former one.</param>
    /// <returns>False if the player is blocked.</returns>
    public static bool CheckBlacklist(string nick) => !BlockedPlayers.Contains(NicknameTracker.GetCurrentNick(nick));

    /// <summary>
    /// Returns the reason why a player can't be invited, or null if they can. Blocked players can't, because their answer would be ignored.
    /// </summary>
    internal static Phrase? FindInviteProblem(string nick) => CheckBlacklist(nick) ? null : UiText.UnblockFirst.Format(nick);

    public static void AddFriend(string nick)
    {
        if (Friends.Contains(nick)) ChatNotices.Show(UiText.AlreadyFriends.Format(nick));
        else if (Friends.Count >= MaxFriends) ChatNotices.Show(UiText.FriendListIsFull);
        else
        {
            if (BlockedPlayers.Contains(nick)) SetBlocked(BlockedPlayers.Except([nick]));
            SetFriends([nick, .. Friends]);
            ChatNotices.Show(UiText.FriendAdded.Format(nick));
        }
    }

    public static void AddToBlacklist(string nick)
    {
        if (BlockedPlayers.Contains(nick)) ChatNotices.Show(UiText.AlreadyBlocked.Format(nick));
        else if (BlockedPlayers.Count >= MaxBlacklist) ChatNotices.Show(UiText.BlacklistIsFull);
        else
        {
            if (nick == PlatoonController.PlatoonFriendName) PlatoonController.LeavePlatoon(); // calls from blocked players are ignored
            if (Friends.Contains(nick)) SetFriends(Friends.Except([nick]));
            SetBlocked([nick, .. BlockedPlayers]);
            ChatNotices.Show(UiText.PlayerWasBlocked.Format(nick));
        }
    }

    public static void RemoveFromFriend(string nick)
    {
        SetFriends(Friends.Except([nick]));
        ChatNotices.Show(UiText.FriendRemoved.Format(nick));
    }

    public static void RemoveFromBlacklist(string nick)
    {
        SetBlocked(BlockedPlayers.Except([nick]));
        ChatNotices.Show(UiText.PlayerWasUnblocked.Format(nick));
    }

    internal static void MarkAsLeft(string nick)
    {
        if (Friends.Contains(nick)) leftUsers.Add(nick);
    }

    /// <summary>Returns the first entries of a list of players. Leaves out entries that are too long to be names.</summary>
    public static string GetMaxUsers(string? users, string separator, int max_users)
    {
        var names = Records.SplitRecords(users, separator).Where(static name => name.Length <= TextRules.MaxClanNickLength);
        return Records.JoinRecords(names.Take(max_users), separator);
    }
}
