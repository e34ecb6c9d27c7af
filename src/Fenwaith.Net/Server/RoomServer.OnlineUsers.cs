namespace Fenwaith.Net;

/// <summary>Keeps track of who is online, to know whether anybody else could still join a waiting room.</summary>
public sealed partial class RoomServer
{
    /// <summary>Players and hosts that are online or may come back, with the time at which the server stops expecting them.</summary>
    private readonly Dictionary<string, double> _onlineUntil = [];
    private double _lastArrivalAt;

    /// <summary>Whether this server hosts the menu. If another server does, this one can't know who else is online.</summary>
    private bool _hostsMenu;

    private void OnSignedIn(ClientSession session)
    {
        if (!_onlineUntil.ContainsKey(session.User!)) _lastArrivalAt = _now;
        MarkOnline(session);
    }

    private void MarkOnline(ClientSession session)
    {
        var isInBattle = session.Room?.Referee is { HasBegun: true };
        _onlineUntil[session.User!] = _now + (isInBattle ? BattleStart.ResultsGraceSeconds : BattleStart.OnlineGraceSeconds);
    }

    private void UpdateOnlineUsers()
    {
        foreach (var session in _sessions.Values)
            if (session.User != null) MarkOnline(session);
        foreach (var (user, onlineUntil) in _onlineUntil)
            if (_now >= onlineUntil) _onlineUntil.Remove(user);
    }

    /// <summary>
    /// Whether everybody who is online is in this room and has announced a vehicle, so that there is nobody to wait for. False while a bot
    /// host is in the room, because it needs time to add its bots.
    /// </summary>
    private bool HasAllOnlineUsers(ServerRoom room) =>
        _hostsMenu && _now >= _lastArrivalAt + BattleStart.OnlineGraceSeconds
        && room.Members.TrueForAll(static member => !member.IsBotHost && PlayerNames.IsRecord(member.Name))
        && _onlineUntil.Keys.All(user => room.Members.Exists(member => member.User == user));

    /// <summary>Lets the bots join immediately if everybody who is online is already in this room.</summary>
    private void CallBotsIfAllPresent(ServerRoom room)
    {
        var isWaiting = room.Referee is { HasBegun: false } && room.Properties.GetValueOrDefault(RoomKeys.BotsJoinAt).Double > _now;
        if (isWaiting && HasAllOnlineUsers(room)) SetProperties(room, new() { [RoomKeys.BotsJoinAt] = _now });
    }
}
