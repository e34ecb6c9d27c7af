namespace Fenwaith.Game;

/// <summary>Shows a message when a player in the visible list comes online, starts a battle or leaves.</summary>
internal sealed class PresenceNotices(NoticeBoard notices)
{
    /// <summary>Players who disappear may reconnect, or be in a battle that the server doesn't know about yet.</summary>
    private const double ReportDelaySeconds = 4;

    /// <summary>If the list hasn't been updated for this many seconds, it was closed in the meantime.</summary>
    private const double ClosedListSeconds = 1;

    /// <summary>In a large clan, more messages about players who come and go would displace those that players have written.</summary>
    private const int MaxNotices = 3;

    private readonly Queue<Phrase> _shownNotices = [];
    private readonly Dictionary<string, Presence> _presences = [];
    private double _lastUpdateTime;

    /// <summary>Reports players whose state has changed. Called several times a second while the list is visible.</summary>
    /// <param name="isPlayerOnline">Whether this player is in the lobby room. Otherwise, they can't see who else is.</param>
    public void Update(IEnumerable<UserInfo> players, bool isPlayerOnline)
    {
        var wasClosed = Clock.Now - _lastUpdateTime > ClosedListSeconds;
        _lastUpdateTime = Clock.Now;
        if (wasClosed || !isPlayerOnline) _presences.Clear(); // the list shows the current states, so they aren't reported
        if (!isPlayerOnline) return;
        foreach (var player in players) _presences[player.UserName] = Update(player.UserName, player.ActualState);
    }

    private Presence Update(string nick, string state)
    {
        var presence = _presences.GetValueOrDefault(nick, new(state, state, Clock.Now));
        if (presence.State != state) presence = presence with { State = state, ChangeTime = Clock.Now };
        var (isOnline, wasOnline) = (state == StaticIdentifiers.ONLINE, presence.ReportedState == StaticIdentifiers.ONLINE);
        var isTooEarly = !isOnline && Clock.Now - presence.ChangeTime < ReportDelaySeconds;
        if (presence.ReportedState == state || isTooEarly) return presence;
        // No message if a player who was reported as offline turns out to be in a battle.
        if (isOnline || wasOnline) Show(GetNotice(state).Format(nick));
        return presence with { ReportedState = state };
    }

    private void Show(Phrase notice)
    {
        var oldestNotice = _shownNotices.Count == MaxNotices ? _shownNotices.Dequeue() : null;
        // Keeps the oldest message if the same text is also among the newer ones.
        if (oldestNotice != null && !_shownNotices.Contains(oldestNotice)) notices.Remove(oldestNotice);
        _shownNotices.Enqueue(notice);
        notices.InOpenTab.Show(notice);
    }

    private static Phrase GetNotice(string state) => state switch
    {
        StaticIdentifiers.ONLINE => UiText.PlayerIsOnline,
        StaticIdentifiers.BUSY => UiText.PlayerIsBusy,
        _ => UiText.PlayerIsOffline,
    };

    private readonly record struct Presence(string ReportedState, string State, double ChangeTime);
}
