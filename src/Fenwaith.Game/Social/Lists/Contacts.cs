namespace Fenwaith.Game;

/// <summary>The player's friends and the players they have blocked. Nobody is in both lists.</summary>
public sealed class Contacts(Messenger messenger, UserSettings profile, NoticeBoard notices)
{
    public const int MaxFriends = 20, MaxBlocked = 10;

    private readonly StoredPlayerList _friends = new(PlayerListKind.Friends, MaxFriends, messenger, profile);
    private readonly StoredPlayerList _blockedPlayers = new(PlayerListKind.Blocked, MaxBlocked, messenger, profile);

    /// <summary>Raised with a player's nick before they are blocked.</summary>
    public event Action<string>? Blocking;

    public IReadOnlyList<string> Friends => _friends.Nicks;
    public IReadOnlyList<string> BlockedPlayers => _blockedPlayers.Nicks;

    public bool IsFriend(string nick) => _friends.Contains(nick);

    /// <param name="nick">The player's current nickname or a former one.</param>
    public bool IsBlocked(string nick) => _blockedPlayers.Contains(Nicknames.GetCurrentNick(nick));

    /// <summary>
    /// Returns the reason why a player can't be invited, or null if they can. Blocked players can't, because their answer would be ignored.
    /// </summary>
    public Phrase? FindInviteProblem(string nick) => IsBlocked(nick) ? UiText.UnblockFirst.Format(nick) : null;

    public void AddFriend(string nick)
    {
        if (IsFriend(nick)) ShowNotice(UiText.AlreadyFriends.Format(nick));
        else if (_friends.IsFull) ShowNotice(UiText.FriendListIsFull);
        else
        {
            if (_blockedPlayers.Contains(nick)) _blockedPlayers.Remove(nick);
            _friends.Add(nick);
            ShowNotice(UiText.FriendAdded.Format(nick));
        }
    }

    public void RemoveFriend(string nick)
    {
        _friends.Remove(nick);
        ShowNotice(UiText.FriendRemoved.Format(nick));
    }

    public void Block(string nick)
    {
        if (_blockedPlayers.Contains(nick)) ShowNotice(UiText.AlreadyBlocked.Format(nick));
        else if (_blockedPlayers.IsFull) ShowNotice(UiText.BlacklistIsFull);
        else
        {
            Blocking?.Invoke(nick);
            if (IsFriend(nick)) _friends.Remove(nick);
            _blockedPlayers.Add(nick);
            ShowNotice(UiText.PlayerWasBlocked.Format(nick));
        }
    }

    public void Unblock(string nick)
    {
        _blockedPlayers.Remove(nick);
        ShowNotice(UiText.PlayerWasUnblocked.Format(nick));
    }

    /// <summary>Searches all players by a part of their nick, and leaves out this one.</summary>
    public void FindPlayers(string partOfNick, Action<IReadOnlyList<string>> onFound) =>
        messenger.Server?.Players.FindNicks(partOfNick, nicks => onFound([.. nicks.Except([messenger.OwnNick])]));

    private void ShowNotice(Phrase message) => notices.InOpenTab.Show(message);

    /// <summary>Updates the stored lists after some players have changed their nicknames.</summary>
    internal void SaveNewNicks()
    {
        _friends.SaveNewNicks();
        _blockedPlayers.SaveNewNicks();
    }
}
