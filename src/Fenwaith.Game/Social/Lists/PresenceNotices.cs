namespace Fenwaith.Game;

/// <summary>Shows a message when a player in the visible list comes online, starts a battle or leaves.</summary>
internal sealed class PresenceNotices
{
    /// <summary>
    /// Seconds for which a player has to be gone before this is reported. They may reconnect, or be in a battle that the server doesn't
    /// know about yet.
    /// </summary>
    private const double ReportDelaySeconds = 4;
    private const double InactivityTimeoutSeconds = 1;

    /// <summary>
    /// Maximum number of these messages at a time. In a large clan, members come and go all the time, and the messages would displace those
    /// that players have written.
    /// </summary>
    private const int MaxNotices = 3;

    private readonly Queue<Phrase> _notices = [];
    private readonly Dictionary<string, (string ReportedState, string CurrentState, double ChangeTime)> _states = [];
    private double _lastUpdateTime;

    /// <summary>Reports players whose state has changed. Called several times a second while the list is visible.</summary>
    public void UpdateStates(IEnumerable<UserInfo> users)
    {
        // When the list opens, it shows the current states anyway. While this player is offline, everybody else seems to have left.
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
        // If the same message has been added again in the meantime, it has to stay.
        if (oldestNotice != null && !_notices.Contains(oldestNotice)) RequestController.RemoveSystemMessage(oldestNotice);
        _notices.Enqueue(notice);
        RequestController.PasteSystemMessage(notice);
    }

    private static Phrase GetNotice(string state) => state switch
    {
        StaticIdentifiers.ONLINE => UiText.PlayerIsOnline,
        StaticIdentifiers.BUSY => UiText.PlayerIsBusy,
        _ => UiText.PlayerIsOffline,
    };
}
