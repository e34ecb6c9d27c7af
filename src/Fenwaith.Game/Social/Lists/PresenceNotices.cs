namespace Fenwaith.Game;

/// <summary>Shows a message when a player in the visible list comes online, starts a battle or leaves.</summary>
internal sealed class PresenceNotices(NoticeBoard notices)
{
    /// <summary>
    /// Seconds between a player's disappearance and the message about it. They may reconnect, or be in a battle that the server doesn't
    /// know about yet.
    /// </summary>
    private const double ReportDelaySeconds = 4;
    private const double InactivityTimeoutSeconds = 1;

    /// <summary>
    /// Maximum number of messages about players who come and go. In a large clan there are so many that they would displace the messages
    /// that players have written.
    /// </summary>
    private const int MaxNotices = 3;

    private readonly Queue<Phrase> _notices = [];
    private readonly Dictionary<string, (string ReportedState, string CurrentState, double ChangeTime)> _states = [];
    private double _lastUpdateTime;

    /// <summary>Reports players whose state has changed. Called several times a second while the list is visible.</summary>
    public void UpdateStates(IEnumerable<UserInfo> users)
    {
        // Forget the known states, so that no messages follow: an opened list shows the current states anyway, and a player who is offline
        // can't see who is online.
        var isOffline = ChatManager.Instance is not { IsOffline: false };
        if (Clock.Now - _lastUpdateTime > InactivityTimeoutSeconds || isOffline) _states.Clear();
        _lastUpdateTime = Clock.Now;
        if (isOffline) return;
        foreach (var (nick, currentState) in users.Select(static user => (user.UserName, user.ActualState)))
            _states[nick] = UpdateState(nick, currentState);
    }

    private (string ReportedState, string CurrentState, double ChangeTime) UpdateState(string nick, string currentState)
    {
        var (reportedState, previousState, changeTime) = _states.GetValueOrDefault(nick, (currentState, currentState, Clock.Now));
        if (previousState != currentState) changeTime = Clock.Now;
        var (isOnline, wasOnline) = (currentState == StaticIdentifiers.ONLINE, reportedState == StaticIdentifiers.ONLINE);
        if (reportedState == currentState || !isOnline && Clock.Now - changeTime < ReportDelaySeconds)
            return (reportedState, currentState, changeTime);
        // No message if a player who was reported as offline turns out to be in a battle.
        if (isOnline || wasOnline) AddNotice(GetNotice(currentState).Format(nick));
        return (currentState, currentState, changeTime);
    }

    private void AddNotice(Phrase notice)
    {
        var oldestNotice = _notices.Count == MaxNotices ? _notices.Dequeue() : null;
        // Keeps the oldest message if the same text is also among the newer ones.
        if (oldestNotice != null && !_notices.Contains(oldestNotice)) notices.Remove(oldestNotice);
        _notices.Enqueue(notice);
        notices.InOpenTab.Show(notice);
    }

    private static Phrase GetNotice(string state) => state switch
    {
        StaticIdentifiers.ONLINE => UiText.PlayerIsOnline,
        StaticIdentifiers.BUSY => UiText.PlayerIsBusy,
        _ => UiText.PlayerIsOffline,
    };
}
