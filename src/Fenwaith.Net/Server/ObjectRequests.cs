namespace Fenwaith.Net;

/// <summary>Handles networked objects, their states and their remote calls. Objects are addressed by the ids of their views.</summary>
internal sealed class ObjectRequests(Transport transport, RoomAnnouncements announcements, MenuCalls menuCalls, ServerLog log)
{
    private static readonly byte[] _hitCall = Encoding.UTF8.GetBytes(Protocol.HitCall);

    /// <summary>Adds an object. A client that sends an impossible id or pose is disconnected; objects beyond a limit are ignored.</summary>
    public void HandleInstantiate(ClientSession session, ref WireReader reader)
    {
        var viewId = reader.ReadInt();
        var descriptionStart = reader.Position;
        var path = reader.ReadText();
        var (position, rotation) = (reader.ReadVector(), reader.ReadRotation());
        var creationData = reader.ReadValues();
        if (reader.HasFailed) return;
        if (session.Room is not { } room) return;

        var isViewIdFree = ViewIds.BelongsTo(session.PlayerId, viewId) && !room.Objects.ContainsKey(viewId);
        // Without a valid position and rotation, nothing could hit the object on other machines. A rotation of zero isn't valid either.
        var hasValidPose = float.IsFinite(position.LengthSquared()) && float.IsNormal(rotation.LengthSquared());
        if (!isViewIdFree || !hasValidPose)
        {
            reader.MarkAsFailed(); // disconnects the client
            return;
        }
        var description = reader.GetBytesSince(descriptionStart);
        var isTypeAllowed = !room.IsMenu && path.StartsWith(Protocol.ObjectPathPrefix, StringComparison.Ordinal);
        if (!isTypeAllowed || description.Length > Protocol.MaxObjectBytes || !room.CanAddObject(session.User!))
        {
            log.Write(session.PeerId,
                "can't create an object: its type isn't allowed in this room, it's too large, or there are too many.");
            return;
        }
        AddObject(session, room, new(viewId, session, description.ToArray()), creationData);
    }

    public void HandleState(ClientSession session, ref WireReader reader)
    {
        var (viewId, stateNumber) = (reader.ReadInt(), reader.ReadInt());
        var state = reader.ReadBytes(Protocol.MaxStateBytes);
        if (reader.HasFailed) return;
        session.NewestStateNumber = Math.Max(session.NewestStateNumber, stateNumber);
        if (session.FindObject(viewId) is not { } roomObject || roomObject.OwnerId != session.PlayerId) return;
        if (!roomObject.TryUpdateState(state, stateNumber)) return;
        var record = transport.BeginRecord(RecordKind.State);
        roomObject.WriteState(record);
        // If the state is lost, a newer one follows soon.
        transport.SendToRoom(record, session.Room!, excludedClient: session, isReliable: false);
    }

    /// <summary>Passes a remote call on to the other clients. In a battle, the referee first checks calls that report a hit.</summary>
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

    private void AddObject(ClientSession session, ServerRoom room, RoomObject newObject, Value[] creationData)
    {
        if (room.Referee is { } referee)
        {
            // In a battle's room, every object is a participant's vehicle.
            var isVehicleAccepted = referee.Battle?.TryAddVehicle(session, newObject, creationData, transport.Now) == true;
            if (!isVehicleAccepted)
            {
                log.Write(session.PeerId, "can't create a vehicle: it isn't on the starting list, or is in the battle already.");
                return;
            }
        }
        room.Objects.Add(newObject.ViewId, newObject);
        announcements.AnnounceObject(session, room, newObject);
        if (newObject.Participant is { } participant)
            announcements.ChangeProperties(room, participant.GetInitialProperties());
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
