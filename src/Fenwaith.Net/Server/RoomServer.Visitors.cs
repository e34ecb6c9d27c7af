namespace Fenwaith.Net;

/// <summary>For whom those who wait for a battle are waiting.</summary>
public sealed partial class RoomServer
{
    /// <summary>All players and hosts that are here, or were here lately.</summary>
    private readonly Dictionary<string, Visitor> _visitors = [];

    private void Greet(Session session)
    {
        if (!_visitors.TryGetValue(session.User!, out var visitor)) _visitors[session.User!] = visitor = new();
        visitor.Lines++;
        session.Visitor = visitor;
    }

    private void SeeOff(Session session)
    {
        if (session.Visitor is not { } visitor) return;
        session.Visitor = null;
        visitor.Lines--;
        var isFromBattle = session.Room?.Referee is { HasBegun: true };
        visitor.ForgottenAt = _now + (isFromBattle ? BattleStart.ReadsResults : BattleStart.StaysAbout);
    }

    private void ForgetVisitors()
    {
        foreach (var (user, visitor) in _visitors)
            if (visitor.Lines == 0 && _now >= visitor.ForgottenAt) _visitors.Remove(user);
    }

    /// <summary>
    /// False where everybody is in the room already, and nobody has just found his way here, whom friends may follow.
    /// A host needs the time to bring its bots, and a platoon to tell what it drives, which bots have to fit.
    /// </summary>
    private bool MayOthersCome(ServerRoom room) => _visitors.Count != room.Members.Count || room.Members.Exists(member =>
        member.IsHost || !PlayerNames.IsRecord(member.Name) || _now < member.Visitor?.InMenuSince + BattleStart.StaysAbout);

    /// <summary>The last one has come, or has told what he drives.</summary>
    private void WaitNoLonger(ServerRoom room)
    {
        var isWaiting = room.Referee is { HasBegun: false } && room.Properties.GetValueOrDefault(RoomKeys.BotsComeAt).Double > _now;
        if (isWaiting && !MayOthersCome(room)) Change(room, new() { [RoomKeys.BotsComeAt] = _now });
    }
}

/// <summary>A player or host, whatever becomes of its lines.</summary>
internal sealed class Visitor
{
    /// <summary>When it first came into the menu. Where that is on another server, this one never knows who else is about.</summary>
    public double InMenuSince { get; set; } = double.PositiveInfinity;
    public int Lines { get; set; }
    public double ForgottenAt { get; set; }
}
