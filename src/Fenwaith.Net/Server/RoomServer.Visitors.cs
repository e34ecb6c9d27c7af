namespace Fenwaith.Net;

/// <summary>For whom those who wait for a battle are waiting.</summary>
public sealed partial class RoomServer
{
    /// <summary>Players and hosts that are here or may come back, and until when they are awaited.</summary>
    private readonly Dictionary<string, double> _about = [];
    private double _lastNewcomerAt;

    /// <summary>Where players have their menu on another server, this one never knows who else is about.</summary>
    private bool _hasMenu;

    private void Greet(Session session)
    {
        if (!_about.ContainsKey(session.User!)) _lastNewcomerAt = _now;
        Remember(session);
    }

    private void Remember(Session session)
    {
        var isFighting = session.Room?.Referee is { HasBegun: true };
        _about[session.User!] = _now + (isFighting ? BattleStart.ReadsResults : BattleStart.StaysAbout);
    }

    private void SeeWhoIsAbout()
    {
        foreach (var session in _sessions.Values)
            if (session.User != null) Remember(session);
        foreach (var (user, until) in _about)
            if (_now >= until) _about.Remove(user);
    }

    /// <summary>
    /// Nobody else can come, unless he has only just started his game. A host needs the time to bring its bots, and a platoon to tell what
    /// it drives, which bots have to fit.
    /// </summary>
    private bool HasEverybody(ServerRoom room) =>
        _hasMenu && _now >= _lastNewcomerAt + BattleStart.StaysAbout
        && room.Members.TrueForAll(static member => !member.IsHost && PlayerNames.IsRecord(member.Name))
        && _about.Keys.All(user => room.Members.Exists(member => member.User == user));

    /// <summary>The last one has come, or has told what he drives.</summary>
    private void WaitNoLonger(ServerRoom room)
    {
        var isWaiting = room.Referee is { HasBegun: false } && room.Properties.GetValueOrDefault(RoomKeys.BotsComeAt).Double > _now;
        if (isWaiting && HasEverybody(room)) Change(room, new() { [RoomKeys.BotsComeAt] = _now });
    }
}
