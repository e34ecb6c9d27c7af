using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's friends and the players they have blocked. Both lists are stored in the profile, and nobody is in both.</summary>
public sealed class Contacts(Messenger messenger)
{
    public const int MaxFriends = 20, MaxBlocked = 10;

    /// <summary>Raised with a player's nick before they are blocked.</summary>
    public event Action<string>? Blocking;

    /// <summary>Nicknames of the player's friends. The friend who was added last comes first.</summary>
    public IReadOnlyList<string> Friends => ParseNicks(UserSettings.Instance.FriendListForChat);
    public IReadOnlyList<string> BlockedPlayers => ParseNicks(UserSettings.Instance.BlackListForChat);

    /// <summary>Reads a stored list of players, and replaces former nicknames with the current ones.</summary>
    private static string[] ParseNicks(string storedNames) =>
        [.. Records.SplitRecords(storedNames).Select(NicknameTracker.GetCurrentNick).Distinct()];

    public bool IsFriend(string nick) => Friends.Contains(nick);

    /// <param name="nick">The player's current nickname or a former one.</param>
    public bool IsBlocked(string nick) => BlockedPlayers.Contains(NicknameTracker.GetCurrentNick(nick));

    /// <summary>
    /// Returns the reason why a player can't be invited, or null if they can. Blocked players can't, because their answer would be ignored.
    /// </summary>
    public Phrase? FindInviteProblem(string nick) => IsBlocked(nick) ? UiText.UnblockFirst.Format(nick) : null;

    // ---- changes by the player ----

    public void AddFriend(string nick)
    {
        if (IsFriend(nick)) ShowNotice(UiText.AlreadyFriends.Format(nick));
        else if (Friends.Count >= MaxFriends) ShowNotice(UiText.FriendListIsFull);
        else
        {
            if (BlockedPlayers.Contains(nick)) SetBlocked(BlockedPlayers.Except([nick]));
            SetFriends([nick, .. Friends]);
            ShowNotice(UiText.FriendAdded.Format(nick));
        }
    }

    public void RemoveFriend(string nick)
    {
        SetFriends(Friends.Except([nick]));
        ShowNotice(UiText.FriendRemoved.Format(nick));
    }

    public void Block(string nick)
    {
        if (BlockedPlayers.Contains(nick)) ShowNotice(UiText.AlreadyBlocked.Format(nick));
        else if (BlockedPlayers.Count >= MaxBlocked) ShowNotice(UiText.BlacklistIsFull);
        else
        {
            Blocking?.Invoke(nick);
            if (IsFriend(nick)) SetFriends(Friends.Except([nick]));
            SetBlocked([nick, .. BlockedPlayers]);
            ShowNotice(UiText.PlayerWasBlocked.Format(nick));
        }
    }

    public void Unblock(string nick)
    {
        SetBlocked(BlockedPlayers.Except([nick]));
        ShowNotice(UiText.PlayerWasUnblocked.Format(nick));
    }

    private static void ShowNotice(Phrase message) => ChatNotices.InOpenTab().Show(message);

    // ---- storage ----

    /// <summary>Updates the stored lists after some players have changed their nicknames.</summary>
    internal void UpdateStoredNames()
    {
        if (Records.JoinRecords(Friends) != UserSettings.Instance.FriendListForChat) SetFriends(Friends);
        if (Records.JoinRecords(BlockedPlayers) != UserSettings.Instance.BlackListForChat) SetBlocked(BlockedPlayers);
    }

    private void SetFriends(IEnumerable<string> nicks)
    {
        UserSettings.Instance.FriendListForChat = Records.JoinRecords(nicks);
        messenger.Server?.Players.SaveList(PlayerListKind.Friends, UserSettings.Instance.FriendListForChat);
    }

    private void SetBlocked(IEnumerable<string> nicks)
    {
        UserSettings.Instance.BlackListForChat = Records.JoinRecords(nicks);
        messenger.Server?.Players.SaveList(PlayerListKind.Blocked, UserSettings.Instance.BlackListForChat);
    }
}
