namespace Fenwaith.Game;

/// <summary>Tells the player when someone in the visible list comes online, goes into battle or leaves.</summary>
internal sealed class PresenceNews
{
    /// <summary>
    /// How long a player has to be gone before that is reported: they may be in a battle that the server doesn't know of yet, or reconnect.
    /// </summary>
    private const double SecondsToBeSure = 4;
    private const double SecondsOfAbsence = 1;

    /// <summary>
    /// The most notices at a time. In a large clan someone comes or goes all the time, which would push the members' messages out of sight.
    /// </summary>
    private const int MostTold = 3;

    private readonly Queue<Phrase> _told = [];
    private readonly Dictionary<string, (string Told, string Now, double Since)> _states = [];
    private double _lastLook;

    /// <summary>Called several times a second while the list is visible.</summary>
    public void Look(IEnumerable<UserInfo> users)
    {
        // A list that was just opened shows the current state anyway; and while the player is offline, others only seem to have left.
        var isAlone = ChatManager.Instance is not { IsAlone: false };
        if (Clock.Now - _lastLook > SecondsOfAbsence || isAlone) _states.Clear();
        _lastLook = Clock.Now;
        if (isAlone) return;
        foreach (var (nick, now) in users.Select(static user => (user.UserName, user.ActualState))) _states[nick] = Follow(nick, now);
    }

    private (string Told, string Now, double Since) Follow(string nick, string now)
    {
        var (told, last, since) = _states.GetValueOrDefault(nick, (now, now, Clock.Now));
        if (last != now) since = Clock.Now;
        var (comes, goes) = (now == StaticIdentifiers.ONLINE, told == StaticIdentifiers.ONLINE);
        if (told == now || !comes && Clock.Now - since < SecondsToBeSure) return (told, now, since);
        // No notice if a player turns out to be in battle after they were reported as away.
        if (comes || goes) Tell(NewsOf(now).With(nick));
        return (now, now, since);
    }

    private void Tell(Phrase news)
    {
        var oldest = _told.Count == MostTold ? _told.Dequeue() : null;
        if (oldest != null && !_told.Contains(oldest)) RequestController.RemoveSystemMessage(oldest); // otherwise the same notice has been added again since
        _told.Enqueue(news);
        RequestController.PasteSystemMessage(news);
    }

    private static Phrase NewsOf(string state) => state switch
    {
        StaticIdentifiers.ONLINE => Words.IsNowOnline,
        StaticIdentifiers.BUSY => Words.IsNowBusy,
        _ => Words.IsNowOffline,
    };
}
