using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// Handles the clients' networked objects, their remote calls and their state updates. Each Handle method returns false if no honest client
/// would send such a record.
/// </summary>
internal sealed class ObjectRequests(Transport transport, RoomList rooms, MenuCalls menuCalls, ServerLog log)
{
    private const double FrozenClientSeconds = 10;

    private static readonly byte[] _hitCall = Encoding.UTF8.GetBytes(Protocol.HitCall);

    public bool HandleInstantiate(ClientSession session, ref WireReader reader)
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
        var isTypeAllowed = !room.IsMenu && path.StartsWith(Protocol.ObjectPathPrefix, StringComparison.Ordinal);
        if (!isTypeAllowed || creationData.Length > Protocol.MaxObjectBytes || !room.CanAddObject(session.User!))
        {
            log.Write(transport.Now, session.PeerId,
                "can't create an object: its type isn't allowed in this room, it's too large, or there are too many.");
            return true;
        }
        var roomObject = new RoomObject(viewId, session, creationData.ToArray());
        if (room.Referee?.TryAddVehicle(session, roomObject, creationValues, transport.Now) == false)
        {
            log.Write(transport.Now, session.PeerId,
                "can't create a vehicle: it isn't on the starting list, or is in the battle already.");
            return true;
        }
        AddObject(session, room, roomObject);
        return true;
    }

    public bool HandleCall(ClientSession session, ref WireReader reader)
    {
        var (viewId, targetPlayerId) = (reader.ReadInt(), reader.ReadInt());
        var start = reader.Position;
        var isHit = reader.ReadUtf8Text(Protocol.MaxNameBytes).SequenceEqual(_hitCall);
        var arguments = isHit ? reader.ReadValues() : [];
        for (var count = isHit ? 0 : reader.ReadByte(); count > 0; count--) reader.SkipValue();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !MayCall(session, room, viewId)) return true;
        Dictionary<string, Value>? damage = null;
        if (isHit && room.Referee is { } referee)
        {
            // Everybody has to know about a hit, so it can't be reported to a single player.
            if (targetPlayerId == 0) damage = ApplyHit(session, room, referee, viewId, arguments);
            if (damage == null) return true;
        }
        ForwardCall(session, room, viewId, targetPlayerId, reader.GetBytesSince(start));
        if (damage != null) rooms.SetProperties(room, damage);
        return true;
    }

    public bool HandleState(ClientSession session, ref WireReader reader)
    {
        var (viewId, stateNumber) = (reader.ReadInt(), reader.ReadInt());
        var state = reader.ReadBytes(Protocol.MaxStateBytes);
        if (reader.HasFailed) return false;
        session.NewestStateNumber = Math.Max(session.NewestStateNumber, stateNumber);
        if (FindObject(session, viewId) is not var (room, roomObject) || roomObject.OwnerId != session.PlayerId) return true;
        if (!roomObject.TryUpdateState(state, stateNumber)) return true;
        var record = transport.BeginRecord(RecordKind.State);
        roomObject.WriteState(record);
        transport.SendUnreliably(record, room, excludedClient: session);
        return true;
    }

    public bool HandleRequestOwnership(ClientSession session, ref WireReader reader)
    {
        var viewId = reader.ReadInt();
        if (reader.HasFailed) return false;
        if (FindObject(session, viewId) is not var (room, roomObject) || roomObject.OwnerId == session.PlayerId) return true;
        if (roomObject.Participant is { IsAlive: false }) return true; // the new owner may not know where the wreck is
        if (session.OwnershipRequests.Add(viewId))
        {
            var record = transport.BeginRecord(RecordKind.OwnershipRequested);
            record.WriteInt(viewId);
            record.WriteInt(session.PlayerId);
            transport.SendToRoom(record, room, excludedClient: session);
        }
        var isTransferAllowed = roomObject.Creator == session.User
            ? roomObject.OwnerId == 0 || roomObject.AllowsTakeover
            : roomObject.OwnerId == 0 && roomObject.AllowsTakeover && room.Members[0] == session;
        if (isTransferAllowed) TransferOwnership(room, roomObject, session);
        return true;
    }

    public bool HandleAllowTakeover(ClientSession session, ref WireReader reader)
    {
        var viewId = reader.ReadInt();
        if (reader.HasFailed) return false;
        if (FindObject(session, viewId) is var (_, roomObject) && roomObject.Creator == session.User) roomObject.AllowsTakeover = true;
        return true;
    }

    public bool HandleTransferOwnership(ClientSession session, ref WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (reader.HasFailed) return false;
        if (FindObject(session, viewId) is not var (room, roomObject) || roomObject.OwnerId != session.PlayerId) return true;
        if (room.Find(playerId) is { } newOwner && newOwner.OwnershipRequests.Contains(viewId))
            TransferOwnership(room, roomObject, newOwner);
        return true;
    }

    /// <summary>
    /// Gives the bots of frozen clients to other clients. A game can freeze while its connection stays alive: on Windows, this happens
    /// while the player drags the window.
    /// </summary>
    public void ReassignFrozenBots(IEnumerable<ClientSession> connectedClients)
    {
        foreach (var frozenClient in connectedClients)
        {
            if (IsResponsive(frozenClient) || frozenClient.Room is not { } room || room.Members.Find(IsResponsive) is not { } newOwner)
                continue;
            foreach (var roomObject in room.Objects.Values)
            {
                if (roomObject.OwnerId == frozenClient.PlayerId && roomObject is { AllowsTakeover: true, Participant.IsAlive: true })
                    TransferOwnership(room, roomObject, newOwner);
            }
        }

        bool IsResponsive(ClientSession session) => transport.Now < session.LastMessageAt + FrozenClientSeconds;
    }

    private static (ServerRoom Room, RoomObject Object)? FindObject(ClientSession session, int viewId) =>
        session.Room is { } room && room.Objects.TryGetValue(viewId, out var roomObject) ? (room, roomObject) : null;

    /// <summary>
    /// Whether the client may call methods of this view. Only an object's owner may call its methods. The methods of a view in a scene may
    /// be called by everybody in the room.
    /// </summary>
    private static bool MayCall(ClientSession session, ServerRoom room, int viewId) => viewId is > 0 and < Protocol.ViewIdsPerPlayer
        || room.Objects.TryGetValue(viewId, out var roomObject) && roomObject.OwnerId == session.PlayerId;

    private void AddObject(ClientSession creator, ServerRoom room, RoomObject roomObject)
    {
        roomObject.AllowsTakeover = roomObject.Participant is { IsBot: true }; // another client may have to take over the bot
        room.Objects.Add(roomObject.ViewId, roomObject);
        var record = transport.BeginRecord(RecordKind.Created);
        roomObject.WriteDescription(record, isCreatedByReceiver: false);
        transport.SendToRoom(record, room, excludedClient: creator);
        if (roomObject.Participant != null) rooms.SetProperties(room, roomObject.Participant.GetInitialProperties());
    }

    /// <param name="targetPlayerId">The player whose client is called; 0 for everybody else in the room.</param>
    /// <param name="content">The method's name and the arguments, as received from the caller.</param>
    private void ForwardCall(ClientSession caller, ServerRoom room, int viewId, int targetPlayerId, ReadOnlySpan<byte> content)
    {
        var call = transport.BeginRecord(RecordKind.Called);
        call.WriteInt(caller.PlayerId);
        call.WriteInt(viewId);
        call.WriteRaw(content);
        call.WriteDouble(transport.Now);
        if (targetPlayerId == 0 && room.IsMenu) menuCalls.Add(caller, room, call.WrittenBytes);
        else if (targetPlayerId == 0) transport.SendToRoom(call, room, excludedClient: caller);
        else if (targetPlayerId != caller.PlayerId && room.Find(targetPlayerId) is { } member) transport.Send(call, member);
    }

    /// <returns>The changed room properties; null if the hit was rejected.</returns>
    private Dictionary<string, Value>? ApplyHit(ClientSession session, ServerRoom room, Referee referee, int shooterView, Value[] arguments)
    {
        if (arguments is not [_, { Int: var targetView }, { Int: var damage }]) return null;
        if (room.Objects.GetValueOrDefault(shooterView)?.Participant is not { } shootingParticipant) return null;
        // Another hit may already have destroyed the target.
        if (room.Objects.GetValueOrDefault(targetView)?.Participant is not { IsAlive: true } target) return null;
        var changes = referee.ApplyHit(shootingParticipant, target, damage, transport.Now);
        if (changes == null && damage != 0)
            log.Write(transport.Now, session.PeerId, "reported a hit that its weapons can't do: ", $"{damage} hit points");
        return changes;
    }

    private void TransferOwnership(ServerRoom room, RoomObject roomObject, ClientSession newOwner)
    {
        roomObject.ChangeOwner(newOwner, transport.Now);
        // Players who still want the object have to ask the new owner.
        foreach (var member in room.Members) member.OwnershipRequests.Remove(roomObject.ViewId);
        var record = transport.BeginRecord(RecordKind.OwnerChanged);
        record.WriteInt(roomObject.ViewId);
        record.WriteInt(newOwner.PlayerId);
        transport.SendToRoom(record, room);
    }
}
