namespace Fenwaith.Game;

/// <summary>Shows a message when a player in the visible list comes online, starts a battle or leaves.</summary>
internal sealed class PresenceNotices
{
    /// <summary>
    /// Seconds for which a player has to be gone before this is reported. They may reconnect, or be in a battle that the server doesn't
    /// know about yet.
    /// </summary>
    private const double ReportDelaySeconds = 4;
    private const double InactiveSeconds = 1;

    /// <summary>
    /// Maximum number of these messages at a time. In a large clan, members come and go all the time, and the messages would displace those
    /// that players have written.
    /// </summary>
    private const int MaxNotices = 3;

    private readonly Queue<Phrase> _notices = [];
    private readonly Dictionary<string, (string Told, string Now, double Since)> _states = [];
    private double _lastUpdate;

    /// <summary>Reports players whose state has changed. Called several times a second while the list is visible.</summary>
    public void UpdateStates(IEnumerable<UserInfo> users)
    {
        // When the list opens, it shows the current states anyway. While this player is offline, everybody else seems to have left.
        var isAlone = ChatManager.Instance is not { IsOffline: false };
        if (Clock.Now - _lastUpdate > InactiveSeconds || isAlone) _states.Clear();
        _lastUpdate = Clock.Now;
        if (isAlone) return;
        foreach (var (nick, now) in users.Select(static user => (user.UserName, user.ActualState)))
            _states[nick] = UpdateState(nick, now);
    }

    private (string Told, string Now, double Since) UpdateState(string nick, string now)
    {
        var (told, last, since) = _states.GetValueOrDefault(nick, (now, now, Clock.Now));
        if (last != now) since = Clock.Now;
        var (comes, goes) = (now == StaticIdentifiers.ONLINE, told == StaticIdentifiers.ONLINE);
        if (told == now || !comes && Clock.Now - since < ReportDelaySeconds)
            return (told, now, since);
        // No message if a player who was reported as offline turns out to be in a battle.
        if (comes || goes) AddNotice(GetNotice(now).With(nick));
        return (now, now, since);
    }

    private void AddNotice(Phrase news)
    {
        var oldest = _notices.Count == MaxNotices ? _notices.Dequeue() : null;
        // If the same message has been added again in the meantime, it has to stay.
        if (oldest != null && !_notices.Contains(oldest)) RequestController.RemoveSystemMessage(oldest);
        _notices.Enqueue(news);
        RequestController.PasteSystemMessage(news);
    }

    private static Phrase GetNotice(string state) => state switch
    {
        StaticIdentifiers.ONLINE => Words.IsNowOnline,
        StaticIdentifiers.BUSY => Words.IsNowBusy,
        _ => Words.IsNowOffline,
    };
}
