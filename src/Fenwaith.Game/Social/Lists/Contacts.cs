namespace Fenwaith.Game;

/// <summary>The player's friends and the players they have blocked. Nobody is in both lists.</summary>
public sealed class Contacts(Messenger messenger, UserSettings profile)
{
    public const int MaxFriends = 20, MaxBlocked = 10;

    private readonly StoredPlayerList _friends = new(PlayerListKind.Friends, MaxFriends, messenger, profile);
    private readonly StoredPlayerList _blockedPlayers = new(PlayerListKind.Blocked, MaxBlocked, messenger, profile);

    /// <summary>Raised before a player is blocked, because their lobby calls are ignored afterwards.</summary>
    public event Action<string>? Blocking;

    /// <summary>Raised with the result of each change, as a text for the player.</summary>
    public event Action<Phrase>? Notified;

    public IReadOnlyList<string> Friends => _friends.Nicks;
    public IReadOnlyList<string> BlockedPlayers => _blockedPlayers.Nicks;

    public bool IsFriend(string nick) => _friends.Contains(nick);

    /// <param name="nick">The player's current nickname or a former one.</param>
    public bool IsBlocked(string nick) => _blockedPlayers.Contains(Nicknames.GetCurrentNick(nick));

    /// <summary>Returns why a player can't be invited, or null if they can. The answer of a blocked player would be ignored.</summary>
    public Phrase? FindInviteProblem(string nick) => IsBlocked(nick) ? UiText.UnblockFirst.Format(nick) : null;

    public void AddFriend(string nick)
    {
        if (IsFriend(nick)) Notified?.Invoke(UiText.AlreadyFriends.Format(nick));
        else if (_friends.IsFull) Notified?.Invoke(UiText.FriendListIsFull);
        else
        {
            if (_blockedPlayers.Contains(nick)) _blockedPlayers.Remove(nick);
            _friends.Add(nick);
            Notified?.Invoke(UiText.FriendAdded.Format(nick));
        }
    }

    public void RemoveFriend(string nick)
    {
        _friends.Remove(nick);
        Notified?.Invoke(UiText.FriendRemoved.Format(nick));
    }

    public void Block(string nick)
    {
        if (_blockedPlayers.Contains(nick)) Notified?.Invoke(UiText.AlreadyBlocked.Format(nick));
        else if (_blockedPlayers.IsFull) Notified?.Invoke(UiText.BlacklistIsFull);
        else
        {
            Blocking?.Invoke(nick);
            if (IsFriend(nick)) _friends.Remove(nick);
            _blockedPlayers.Add(nick);
            Notified?.Invoke(UiText.PlayerWasBlocked.Format(nick));
        }
    }

    public void Unblock(string nick)
    {
        _blockedPlayers.Remove(nick);
        Notified?.Invoke(UiText.PlayerWasUnblocked.Format(nick));
    }

    public void FindPlayers(string partOfNick, Action<IReadOnlyList<string>> onFound) =>
        messenger.Server?.Players.FindNicks(partOfNick, nicks => onFound([.. nicks.Except([messenger.OwnNick])]));

    /// <summary>Replaces the former nicknames of players who have changed them.</summary>
    internal void SaveNewNicks()
    {
        _friends.SaveNewNicks();
        _blockedPlayers.SaveNewNicks();
    }
}

/// <summary>A list of players that is stored in the profile and on the server. The one who was added last comes first.</summary>
/// <param name="kind">Which list this is: friends or blocked players.</param>
internal sealed class StoredPlayerList(PlayerListKind kind, int maxPlayers, Messenger messenger, UserSettings profile)
{
    private string StoredNicks
    {
        get => kind == PlayerListKind.Friends ? profile.Contacts.Friends : profile.Contacts.BlockedPlayers;
        set
        {
            if (kind == PlayerListKind.Friends) profile.Contacts.Friends = value;
            else profile.Contacts.BlockedPlayers = value;
        }
    }

    /// <summary>The players' current nicknames, even if they had other ones when they were added.</summary>
    public IReadOnlyList<string> Nicks => [.. Records.SplitRecords(StoredNicks).Select(Nicknames.GetCurrentNick).Distinct()];

    public bool IsFull => Nicks.Count >= maxPlayers;

    public bool Contains(string nick) => Nicks.Contains(nick);
    public void Add(string nick) => Save([nick, .. Nicks]);
    public void Remove(string nick) => Save(Nicks.Except([nick]));

    public void SaveNewNicks()
    {
        if (Records.JoinRecords(Nicks) != StoredNicks) Save(Nicks);
    }

    private void Save(IEnumerable<string> nicks)
    {
        StoredNicks = Records.JoinRecords(nicks);
        messenger.Server?.Players.SaveList(kind, StoredNicks);
    }
}
