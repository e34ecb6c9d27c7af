namespace Fenwaith.Net;

/// <summary>Keeps track of who is online, to know whether anybody else could still join a waiting room.</summary>
internal sealed class OnlineUsers(Transport transport, RoomAnnouncements announcements)
{
    /// <summary>Players and hosts that are online or may come back, with the time at which the server stops expecting them.</summary>
    private readonly Dictionary<string, double> _onlineUntil = [];
    private double _lastArrivalAt;

    /// <summary>Whether this server hosts the menu.</summary>
    /// <remarks>If another server does, this one can't know who else is online.</remarks>
    public bool HostsMenu { private get; set; }

    public void OnSignedIn(ClientSession session)
    {
        if (!_onlineUntil.ContainsKey(session.User!)) _lastArrivalAt = transport.Now;
        MarkOnline(session);
    }

    public void Update(IEnumerable<ClientSession> connectedClients)
    {
        foreach (var session in connectedClients)
            if (session.User != null) MarkOnline(session);
        foreach (var (user, onlineUntil) in _onlineUntil)
        {
            if (transport.Now >= onlineUntil) _onlineUntil.Remove(user);
        }
    }

    /// <summary>Lets the bots join immediately if everybody who is online is already in this room.</summary>
    public void CallBotsIfAllPresent(ServerRoom room)
    {
        var now = transport.Now;
        var isWaiting = room.Referee is { HasBegun: false } && room.Properties.GetValueOrDefault(RoomKeys.BotsJoinAt).Double > now;
        if (isWaiting && HasAllOnlineUsers(room)) announcements.ChangeProperties(room, new() { [RoomKeys.BotsJoinAt] = now });
    }

    private void MarkOnline(ClientSession session)
    {
        var isInBattle = session.Room?.Referee is { HasBegun: true };
        _onlineUntil[session.User!] = transport.Now + (isInBattle ? BattleStart.ResultsGraceSeconds : BattleStart.OnlineGraceSeconds);
    }

    /// <summary>Whether there is nobody to wait for: all players are here and ready, and no bot host still has to add its bots.</summary>
    private bool HasAllOnlineUsers(ServerRoom room) =>
        HostsMenu && transport.Now >= _lastArrivalAt + BattleStart.OnlineGraceSeconds
        && room.Members.TrueForAll(static member => !member.IsBotHost && PlayerNames.IncludesVehicle(member.Name))
        && _onlineUntil.Keys.All(user => room.Members.Exists(member => member.User == user));
}
