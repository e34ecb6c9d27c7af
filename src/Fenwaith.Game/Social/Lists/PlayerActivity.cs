namespace Fenwaith.Game;

/// <summary>Tells whether friends and clan members outside the lobby room are in a battle ("busy") or have quit.</summary>
public sealed class PlayerActivity(Messenger messenger, Contacts contacts, PlayerClan clan, CallLimiter limiter)
{
    /// <summary>Delay before asking the server about a player who has left the lobby room. It only knows after a moment.</summary>
    private const double StatusDelaySeconds = 2;

    /// <summary>Friends who have quit the game since they were last seen.</summary>
    public HashSet<string> QuitFriends { get; } = [];
    public HashSet<string> BusyFriends { get; } = [];
    public HashSet<string> BusyClanMembers { get; } = [];

    /// <summary>Whether a player was in a battle when the server was last asked.</summary>
    public bool IsBusy(string nick) =>
        (BusyFriends.Contains(nick) || BusyClanMembers.Contains(nick)) && !QuitFriends.Contains(nick);

    public void FetchBusyPlayers(PlayerListKind list) => messenger.Server?.Players.FetchBusyPlayers(list, nicks =>
    {
        var busyPlayers = list == PlayerListKind.ClanMembers ? BusyClanMembers : BusyFriends;
        busyPlayers.Clear();
        busyPlayers.UnionWith(nicks);
        QuitFriends.ExceptWith(busyPlayers); // players who had quit may be in a battle again
    });

    public void OnPlayerJoined(string nick) => QuitFriends.Remove(nick);

    /// <summary>Called when a player has left the lobby room, because they have gone offline or started a battle.</summary>
    public void OnPlayerLeft(string nick)
    {
        if (contacts.IsFriend(nick)) FetchLater(LimitedRequest.BusyFriends, PlayerListKind.Friends);
        if (clan.HasMember(nick)) FetchLater(LimitedRequest.BusyClanMembers, PlayerListKind.ClanMembers);
    }

    private void FetchLater(LimitedRequest request, PlayerListKind list) =>
        messenger.Lobby?.RunAfter(StatusDelaySeconds, () => limiter.RunNowOrLater(request, () => FetchBusyPlayers(list)));

    public void OnGameClosed(string nick)
    {
        if (contacts.IsFriend(nick)) QuitFriends.Add(nick);
    }

    public void Clear()
    {
        QuitFriends.Clear();
        BusyFriends.Clear();
        BusyClanMembers.Clear();
    }
}

/// <summary>Asks the server every few seconds which friends or clan members are in a battle.</summary>
public sealed class BusyListPolling(PlayerActivity activity)
{
    private const double IntervalSeconds = 10;

    private PlayerListKind? _list;
    private double _nextRequestTime;

    /// <summary>Called in each frame while a list of players is visible.</summary>
    /// <param name="list">The list that is visible. When it changes, the new one is requested immediately.</param>
    public void Update(PlayerListKind list)
    {
        if (list == _list && Clock.Now < _nextRequestTime) return;
        _list = list;
        _nextRequestTime = Clock.Now + IntervalSeconds;
        activity.FetchBusyPlayers(list);
    }
}
