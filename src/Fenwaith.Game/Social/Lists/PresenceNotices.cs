namespace Fenwaith.Game;

/// <summary>Tells the player when someone in the visible list comes online, goes into battle or leaves.</summary>
internal sealed class PresenceNotices
{
    /// <summary>
    /// Seconds for which a player has to be gone before this is reported, because they may reconnect, or be in a battle that the server
    /// doesn't know about yet.
    /// </summary>
    private const double ReportDelaySeconds = 4;
    private const double InactiveSeconds = 1;

    /// <summary>
    /// The most notices at a time. In a large clan someone comes or goes all the time, which would push the members' messages out of sight.
    /// </summary>
    private const int MaxNotices = 3;

    private readonly Queue<Phrase> _notices = [];
    private readonly Dictionary<string, (string Told, string Now, double Since)> _states = [];
    private double _lastUpdate;

    /// <summary>Called several times a second while the list is visible.</summary>
    public void UpdateStates(IEnumerable<UserInfo> users)
    {
        // A list that was just opened shows the current state anyway; and while the player is offline, others only seem to have left.
        var isAlone = ChatManager.Instance is not { IsOffline: false };
        if (Clock.Now - _lastUpdate > InactiveSeconds || isAlone) _states.Clear();
        _lastUpdate = Clock.Now;
        if (isAlone) return;
        foreach (var (nick, now) in users.Select(static user => (user.UserName, user.ActualState))) _states[nick] = UpdateState(nick, now);
    }

    private (string Told, string Now, double Since) UpdateState(string nick, string now)
    {
        var (told, last, since) = _states.GetValueOrDefault(nick, (now, now, Clock.Now));
        if (last != now) since = Clock.Now;
        var (comes, goes) = (now == StaticIdentifiers.ONLINE, told == StaticIdentifiers.ONLINE);
        if (told == now || !comes && Clock.Now - since < ReportDelaySeconds) return (told, now, since);
        // No notice if a player turns out to be in battle after they were reported as away.
        if (comes || goes) AddNotice(GetNotice(now).With(nick));
        return (now, now, since);
    }

    private void AddNotice(Phrase news)
    {
        var oldest = _notices.Count == MaxNotices ? _notices.Dequeue() : null;
        if (oldest != null && !_notices.Contains(oldest)) RequestController.RemoveSystemMessage(oldest); // otherwise the same notice has been added again since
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
