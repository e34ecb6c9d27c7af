namespace Fenwaith.Game;

/// <summary>Tells the player when somebody in the list before him comes, goes into battle or leaves.</summary>
internal sealed class PresenceNews
{
    /// <summary>Until the server knows whether somebody who has left the menu fights, or he is back on a poor line.</summary>
    private const double SecondsToBeSure = 4;
    private const double SecondsOfAbsence = 1;

    /// <summary>In a large clan somebody comes or goes all the time. More of that would push away what its members say.</summary>
    private const int MostTold = 3;

    private readonly Queue<Phrase> _told = [];
    private readonly Dictionary<string, (string Told, string Now, double Since)> _states = [];
    private double _lastLook;

    /// <summary>Several times a second while the list is in sight.</summary>
    public void Look(IEnumerable<UserInfo> users)
    {
        // He sees for himself how things are; and without a line of his own they only seem to have changed.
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
        // Whoever fights was away before the server has said so.
        if (comes || goes) Tell(NewsOf(now).With(nick));
        return (now, now, since);
    }

    private void Tell(Phrase news)
    {
        var oldest = _told.Count == MostTold ? _told.Dequeue() : null;
        if (oldest != null && !_told.Contains(oldest)) RequestController.RemoveSystemMessage(oldest); // else it has become true once more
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
