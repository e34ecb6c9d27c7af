using System.Text;

namespace Fenwaith.Net;

/// <summary>Networked objects, remote calls and state updates.</summary>
public sealed partial class RoomServer
{
    /// <summary>
    /// How far one state can advance an object's sequence number. All owners of an object share the sequence, so none of them may exhaust
    /// it.
    /// </summary>
    private const int MaxStateNumberStep = 10;

    private static readonly byte[] _hitCall = Encoding.UTF8.GetBytes(Protocol.HitCall);

    private bool HandleInstantiate(ClientSession session, ref WireReader reader)
    {
        var viewId = reader.ReadInt();
        var start = reader.Position;
        var path = reader.ReadText();
        var (position, rotation) = (reader.ReadVector(), reader.ReadRotation());
        var creationValues = reader.ReadValues();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room) return true;

        var isOwnViewId = viewId / Protocol.ViewIdsPerPlayer == session.PlayerId && viewId % Protocol.ViewIdsPerPlayer != 0;
        var isNew = isOwnViewId && !room.Objects.ContainsKey(viewId);
        // Without a valid position and rotation, nothing could hit the object on other machines.
        var hasValidPose = float.IsFinite(position.LengthSquared()) && float.IsNormal(rotation.LengthSquared());
        if (!isNew || !hasValidPose) return false;
        var creationData = reader.GetBytesSince(start);
        var isTypeAllowed = room.Name != Protocol.LobbyRoom && path.StartsWith(Protocol.ObjectPathPrefix, StringComparison.Ordinal);
        if (!isTypeAllowed || creationData.Length > Protocol.MaxObjectBytes || !room.CanAddObject(session.User!))
        {
            _log.Write(_now, session.PeerId,
                "can't create an object: its type isn't allowed in this room, it's too large, or there are too many.");
            return true;
        }
        var roomObject = new RoomObject(viewId, session.User!, creationData.ToArray())
        {
            OwnerId = session.PlayerId,
            NewestStateNumber = session.NewestStateNumber,
        };
        if (room.Referee?.TryAddVehicle(session, roomObject, creationValues, _now) == false)
        {
            _log.Write(_now, session.PeerId, "can't create a vehicle: it isn't on the starting list, or is in the battle already.");
            return true;
        }
        roomObject.AllowsTakeover = roomObject.Participant is { IsBot: true }; // another client may have to take over the bot
        room.Objects.Add(viewId, roomObject);
        WriteObject(roomObject, isCreatedByReceiver: false);
        SendToRoom(room, excludedClient: session);
        if (roomObject.Participant != null) SetProperties(room, Referee.GetInitialProperties(roomObject.Participant));
        return true;
    }

    /// <param name="isCreatedByReceiver">Whether the user of the receiving client created the object, during an earlier connection.</param>
    private void WriteObject(RoomObject roomObject, bool isCreatedByReceiver)
    {
        var record = BeginRecord(RecordKind.Created);
        record.WriteInt(roomObject.ViewId);
        record.WriteInt(roomObject.OwnerId);
        record.WriteBool(isCreatedByReceiver);
        record.WriteRaw(roomObject.CreationData);
    }

    private void WriteState(RoomObject roomObject)
    {
        var record = BeginRecord(RecordKind.State);
        record.WriteInt(roomObject.ViewId);
        record.WriteInt(roomObject.SentStateNumber);
        record.WriteBytes(roomObject.State);
    }

    private bool HandleCall(ClientSession session, ref WireReader reader)
    {
        var (viewId, targetPlayerId) = (reader.ReadInt(), reader.ReadInt());
        var start = reader.Position;
        var isHit = reader.ReadUtf8Text(Protocol.MaxNameBytes).SequenceEqual(_hitCall);
        var arguments = isHit ? reader.ReadValues() : [];
        for (var count = isHit ? 0 : reader.ReadByte(); count > 0; count--) reader.SkipValue();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !MayCall(session, room, viewId)) return true;
        Dictionary<string, Value>? changes = null;
        if (isHit && room.Referee is { } referee)
        {
            if (targetPlayerId == 0) changes = ApplyHit(session, room, referee, viewId, arguments);
            if (changes == null) return true;
        }

        var call = BeginRecord(RecordKind.Called);
        call.WriteInt(session.PlayerId);
        call.WriteInt(viewId);
        call.WriteRaw(reader.GetBytesSince(start));
        call.WriteDouble(_now);
        if (targetPlayerId == 0 && room.Name == Protocol.LobbyRoom) SendMenuCalls(session);
        else if (targetPlayerId == 0) SendToRoom(room, excludedClient: session);
        else if (targetPlayerId != session.PlayerId && room.Find(targetPlayerId) is { } member) Send(member);
        if (changes != null) SetProperties(room, changes);
        return true;
    }

    /// <returns>The changed room properties; null if the hit was rejected.</returns>
    private Dictionary<string, Value>? ApplyHit(ClientSession session, ServerRoom room, Referee referee, int shooterView, Value[] arguments)
    {
        if (arguments is not [_, { Int: var targetView }, { Int: var damage }]) return null;
        if (room.Objects.GetValueOrDefault(shooterView)?.Participant is not { } shootingParticipant) return null;
        // Another hit may already have destroyed the target.
        if (room.Objects.GetValueOrDefault(targetView)?.Participant is not { IsAlive: true } target) return null;
        var changes = referee.ApplyHit(shootingParticipant, target, damage, _now);
        if (changes == null && damage != 0)
            _log.Write(_now, session.PeerId, "reported a hit that its weapons can't do: ", $"{damage} hit points");
        return changes;
    }

    /// <summary>
    /// Whether the client may call methods of this view. Only an object's owner may call its methods. The methods of a view in a scene may
    /// be called by everybody in the room.
    /// </summary>
    private static bool MayCall(ClientSession session, ServerRoom room, int viewId) => viewId is > 0 and < Protocol.ViewIdsPerPlayer
        || room.Objects.TryGetValue(viewId, out var roomObject) && roomObject.OwnerId == session.PlayerId;

    private bool HandleState(ClientSession session, ref WireReader reader)
    {
        var (viewId, stateNumber) = (reader.ReadInt(), reader.ReadInt());
        var state = reader.ReadBytes(Protocol.MaxStateBytes);
        if (reader.HasFailed) return false;
        session.NewestStateNumber = Math.Max(session.NewestStateNumber, stateNumber);
        if (session.Room is not { } room || !room.Objects.TryGetValue(viewId, out var roomObject)) return true;
        if (roomObject.OwnerId != session.PlayerId || stateNumber <= roomObject.NewestStateNumber) return true;

        roomObject.SentStateNumber += Math.Min(stateNumber - roomObject.NewestStateNumber, MaxStateNumberStep);
        roomObject.NewestStateNumber = stateNumber;
        roomObject.State = state;
        WriteState(roomObject);
        foreach (var member in room.Members)
        {
            if (member != session) AddRecord(member, member.UnreliableRecords);
        }
        return true;
    }

    private bool HandleRequestOwnership(ClientSession session, ref WireReader reader)
    {
        var viewId = reader.ReadInt();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.Objects.TryGetValue(viewId, out var roomObject) || roomObject.OwnerId == session.PlayerId)
            return true;
        if (roomObject.Participant is { IsAlive: false }) return true; // the new owner may not know where the wreck is
        if (session.OwnershipRequests.Add(viewId))
        {
            var record = BeginRecord(RecordKind.OwnershipRequested);
            record.WriteInt(viewId);
            record.WriteInt(session.PlayerId);
            SendToRoom(room, excludedClient: session);
        }
        var isTransferAllowed = roomObject.Creator == session.User
            ? roomObject.OwnerId == 0 || roomObject.AllowsTakeover
            : roomObject.OwnerId == 0 && roomObject.AllowsTakeover && room.Members[0] == session;
        if (isTransferAllowed) TransferOwnership(room, roomObject, session);
        return true;
    }

    private bool HandleAllowTakeover(ClientSession session, ref WireReader reader)
    {
        var viewId = reader.ReadInt();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.Objects.TryGetValue(viewId, out var roomObject)) return true;
        if (roomObject.Creator == session.User) roomObject.AllowsTakeover = true;
        return true;
    }

    private bool HandleTransferOwnership(ClientSession session, ref WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.Objects.TryGetValue(viewId, out var roomObject) || roomObject.OwnerId != session.PlayerId)
            return true;
        if (room.Find(playerId) is { } newOwner && newOwner.OwnershipRequests.Contains(viewId))
            TransferOwnership(room, roomObject, newOwner);
        return true;
    }

    private void TransferOwnership(ServerRoom room, RoomObject roomObject, ClientSession newOwner)
    {
        roomObject.PreviousOwner = (roomObject.OwnerId, _now);
        roomObject.OwnerId = newOwner.PlayerId;
        roomObject.NewestStateNumber = newOwner.NewestStateNumber;
        // The object may jump, because the new owner sees it at a slightly different position. Skip some sequence numbers, so that clients
        // don't take the jump for a very fast movement.
        roomObject.SentStateNumber += MaxStateNumberStep;
        // Players who still want the object have to ask the new owner.
        foreach (var member in room.Members) member.OwnershipRequests.Remove(roomObject.ViewId);
        var record = BeginRecord(RecordKind.OwnerChanged);
        record.WriteInt(roomObject.ViewId);
        record.WriteInt(newOwner.PlayerId);
        SendToRoom(room);
    }
}
