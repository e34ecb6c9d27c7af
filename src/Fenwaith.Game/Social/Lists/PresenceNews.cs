namespace Fenwaith.Game;

/// <summary>Tells the player when somebody in the list before him comes, goes into battle or leaves.</summary>
internal sealed class PresenceNews
{
    /// <summary>Until the server knows whether somebody who has left the menu fights, or he is back on a poor line.</summary>
    private const double SecondsToBeSure = 4;
    private const double SecondsOfAbsence = 1;

    private readonly Dictionary<string, (string Told, string Now, double Since)> _states = [];
    private double _lastLook;

    /// <summary>Several times a second while the list is in sight.</summary>
    public void Look(IEnumerable<UserInfo> users)
    {
        if (Clock.Now - _lastLook > SecondsOfAbsence) _states.Clear(); // he sees for himself how things are
        _lastLook = Clock.Now;
        foreach (var (nick, now) in users.Select(static user => (user.UserName, user.ActualState)))
        {
            var state = _states.GetValueOrDefault(nick, (Told: now, Now: now, Since: Clock.Now));
            if (state.Now != now) state = (state.Told, now, Clock.Now);
            if (state.Told != now && (now == StaticIdentifiers.ONLINE || Clock.Now - state.Since >= SecondsToBeSure))
            {
                state.Told = now;
                RequestController.PasteSystemMessage((now switch { StaticIdentifiers.ONLINE => Words.IsNowOnline, StaticIdentifiers.BUSY => Words.IsNowBusy, _ => Words.IsNowOffline }).With(nick));
            }
            _states[nick] = state;
        }
    }
}
