namespace Fenwaith.Net;

/// <summary>Creates networked objects, and passes on their states.</summary>
/// <remarks>Objects are addressed by the ids of their views.</remarks>
internal sealed class ObjectRequests(Transport transport, RoomAnnouncements announcements, ServerLog log)
{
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
}
