namespace Fenwaith.Net;

/// <summary>Passes remote calls on to the other clients.</summary>
/// <remarks>In a battle, the referee first checks calls that report a hit.</remarks>
internal sealed class CallRequests(Transport transport, RoomAnnouncements announcements, MenuCalls menuCalls, ServerLog log)
{
    private static readonly byte[] _hitCall = Encoding.UTF8.GetBytes(Protocol.HitCall);

    public void HandleCall(ClientSession session, ref WireReader reader)
    {
        var (viewId, targetPlayerId) = (reader.ReadInt(), reader.ReadInt());
        var contentStart = reader.Position;
        var isHit = reader.ReadUtf8Text(Protocol.MaxNameBytes).SequenceEqual(_hitCall);
        Value[] hitArguments = [];
        if (isHit) hitArguments = reader.ReadValues();
        else reader.SkipValues();
        if (reader.HasFailed) return;
        if (session.Room is not { } room || !MayCall(session, viewId)) return;

        var content = reader.GetBytesSince(contentStart);
        if (!isHit || room.Referee is not { } referee)
        {
            ForwardCall(session, room, viewId, targetPlayerId, content);
            return;
        }
        // A hit can't be reported to a single player, because everybody has to know.
        if (targetPlayerId != Protocol.AllOthers) return;
        if (ApplyHit(session, room, referee, viewId, hitArguments) is not { } changedProperties) return;
        ForwardCall(session, room, viewId, targetPlayerId, content);
        announcements.ChangeProperties(room, changedProperties);
    }

    /// <summary>Whether the client may call methods of a view: only its object's owner may, or everybody if it is in a scene.</summary>
    private static bool MayCall(ClientSession session, int viewId) =>
        ViewIds.IsInScene(viewId) || session.FindObject(viewId)?.OwnerId == session.PlayerId;

    /// <param name="content">The method's name and the arguments, as received from the caller.</param>
    private void ForwardCall(
        ClientSession caller, ServerRoom room, int viewId, int targetPlayerId, ReadOnlySpan<byte> content)
    {
        var call = transport.BeginRecord(RecordKind.Called, caller.PlayerId, viewId);
        call.Append(content);
        call.WriteDouble(transport.Now);
        if (targetPlayerId != Protocol.AllOthers)
        {
            if (targetPlayerId != caller.PlayerId && room.Find(targetPlayerId) is { } member)
                transport.Send(call, member);
        }
        else if (room.IsMenu) menuCalls.Add(caller, room, call.WrittenBytes);
        else transport.SendToRoom(call, room, excludedClient: caller);
    }

    /// <returns>The changed room properties; null if the hit was rejected.</returns>
    private Dictionary<string, Value>? ApplyHit(
        ClientSession session, ServerRoom room, Referee referee, int shooterViewId, Value[] arguments)
    {
        if (arguments.Length != 3) return null; // see Protocol.HitCall
        var (targetViewId, damage) = (arguments[1].Int, arguments[2].Int);
        if (room.Objects.GetValueOrDefault(shooterViewId)?.Participant is not { } shooter) return null;
        // Another hit may already have destroyed the target.
        if (room.Objects.GetValueOrDefault(targetViewId)?.Participant is not { IsAlive: true } target) return null;
        var changes = referee.Battle?.Damage.ApplyHit(shooter, target, damage, transport.Now);
        if (changes == null && damage != 0)
            log.Write(session.PeerId, "reported a hit that its weapons can't do: ", $"{damage} hit points");
        return changes;
    }
}
