namespace Fenwaith.Net;

/// <summary>Keeps track of who is online, and so of whether anybody else may join a battle's waiting room.</summary>
public sealed partial class RoomServer
{
    /// <summary>Players and hosts that are online or may come back, and until when they are expected.</summary>
    private readonly Dictionary<string, double> _onlineUntil = [];
    private double _lastNewcomerAt;

    /// <summary>
    /// Whether players have their menu on this server. If it is on another one, this server never knows who else is online.
    /// </summary>
    private bool _hasMenu;

    private void OnSignedIn(Session session)
    {
        if (!_onlineUntil.ContainsKey(session.User!)) _lastNewcomerAt = _now;
        Remember(session);
    }

    private void Remember(Session session)
    {
        var isFighting = session.Room?.Referee is { HasBegun: true };
        _onlineUntil[session.User!] = _now + (isFighting ? BattleStart.ResultsGraceSeconds : BattleStart.OnlineGraceSeconds);
    }

    private void UpdateOnlineUsers()
    {
        foreach (var session in _sessions.Values)
            if (session.User != null) Remember(session);
        foreach (var (user, until) in _onlineUntil)
            if (_now >= until) _onlineUntil.Remove(user);
    }

    /// <summary>
    /// Whether everybody who is online is in this room and ready, so that nobody else can join, except players who are just starting their
    /// game. Hosts need the time to bring their bots, and the players of a platoon to announce their vehicles, which the bots have to
    /// match.
    /// </summary>
    private bool HasAllOnlineUsers(ServerRoom room) =>
        _hasMenu && _now >= _lastNewcomerAt + BattleStart.OnlineGraceSeconds
        && room.Members.TrueForAll(static member => !member.IsHost && PlayerNames.IsRecord(member.Name))
        && _onlineUntil.Keys.All(user => room.Members.Exists(member => member.User == user));

    /// <summary>Lets the bots come at once, if the last player has just joined or announced their vehicle.</summary>
    private void CallBotsIfComplete(ServerRoom room)
    {
        var isWaiting = room.Referee is { HasBegun: false } && room.Properties.GetValueOrDefault(RoomKeys.BotsComeAt).Double > _now;
        if (isWaiting && HasAllOnlineUsers(room)) Change(room, new() { [RoomKeys.BotsComeAt] = _now });
    }
}
