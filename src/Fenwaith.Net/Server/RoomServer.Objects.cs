using System.Text;

namespace Fenwaith.Net;

/// <summary>Networked objects, remote calls and state updates.</summary>
public sealed partial class RoomServer
{
    /// <summary>
    /// How far one state can advance an object's sequence number. All owners of an object share the sequence, so none of them may exhaust
    /// it.
    /// </summary>
    private const int MaxStateGap = 10;

    private static readonly byte[] _hitCall = Encoding.UTF8.GetBytes(Wire.HitCall);

    private bool HandleInstantiate(Session session, ref WireReader reader)
    {
        var view = reader.Int();
        var start = reader.Position;
        var path = reader.Text();
        var (position, rotation) = (reader.Vector(), reader.Rotation());
        var given = reader.Values();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room) return true;

        var isOwnNumber = view / Wire.ViewsPerPlayer == session.Actor && view % Wire.ViewsPerPlayer != 0;
        var isNew = isOwnNumber && !room.Objects.ContainsKey(view);
        // Without a valid position and rotation, nothing could hit the object on other machines.
        var isSomewhere = float.IsFinite(position.LengthSquared()) && float.IsNormal(rotation.LengthSquared());
        if (!isNew || !isSomewhere) return false;
        var announcement = reader.Since(start);
        var mayStandHere = room.Name != Wire.LobbyRoom && path.StartsWith(Wire.ObjectPathPrefix, StringComparison.Ordinal);
        if (!mayStandHere || announcement.Length > Wire.MaxObjectBytes || !room.HasPlaceForObject(session.User!))
        {
            _log.Write(_now, session.Peer,
                "can't create an object: its type isn't allowed in this room, it's too large, or there are too many.");
            return true;
        }
        var made = new RoomObject(view, session.User!, announcement.ToArray())
        {
            Owner = session.Actor,
            NewestStateNumber = session.NewestStateNumber,
        };
        if (room.Referee?.TryAddVehicle(session, made, given, _now) == false)
        {
            _log.Write(_now, session.Peer, "can't create a vehicle: it isn't on the starting list, or is in the battle already.");
            return true;
        }
        made.AllowsTakeover = made.Participant is { IsBot: true }; // the bot's client may leave at any time
        room.Objects.Add(view, made);
        WriteObject(made, isReceivers: false);
        SendToRoom(room, except: session);
        if (made.Participant != null) SetProperties(room, Referee.GetInitialProperties(made.Participant));
        return true;
    }

    /// <param name="isReceivers">Whether the user of the receiving client created the object, during an earlier connection.</param>
    private void WriteObject(RoomObject made, bool isReceivers)
    {
        var record = BeginRecord(RecordKind.Created);
        record.Int(made.ViewId);
        record.Int(made.Owner);
        record.Bool(isReceivers);
        record.Raw(made.CreationData);
    }

    private void WriteState(RoomObject made)
    {
        var record = BeginRecord(RecordKind.State);
        record.Int(made.ViewId);
        record.Int(made.SentStateNumber);
        record.Bytes(made.State);
    }

    private bool HandleCall(Session session, ref WireReader reader)
    {
        var (view, target) = (reader.Int(), reader.Int());
        var start = reader.Position;
        var isHit = reader.Utf8Text(Wire.MaxNameBytes).SequenceEqual(_hitCall);
        var given = isHit ? reader.Values() : [];
        for (var count = isHit ? 0 : reader.Byte(); count > 0; count--) reader.SkipValue();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !MayCall(session, room, view)) return true;
        Dictionary<string, Value>? changes = null;
        if (isHit && room.Referee is { } referee)
        {
            if (target == 0) changes = ApplyHit(session, room, referee, view, given);
            if (changes == null) return true;
        }

        var call = BeginRecord(RecordKind.Called);
        call.Int(session.Actor);
        call.Int(view);
        call.Raw(reader.Since(start));
        call.Double(_now);
        if (target == 0 && room.Name == Wire.LobbyRoom) SendMenuCalls(session);
        else if (target == 0) SendToRoom(room, except: session);
        else if (target != session.Actor && room.Find(target) is { } member) Send(member);
        if (changes != null) SetProperties(room, changes);
        return true;
    }

    /// <returns>The changed room properties; null if the hit was rejected.</returns>
    private Dictionary<string, Value>? ApplyHit(Session session, ServerRoom room, Referee referee, int shooter, Value[] given)
    {
        if (given is not [_, { Int: var struck }, { Int: var force }]) return null;
        if (room.Objects.GetValueOrDefault(shooter)?.Participant is not { } by) return null;
        // Another hit may already have destroyed the target.
        if (room.Objects.GetValueOrDefault(struck)?.Participant is not { IsAlive: true } target) return null;
        var changes = referee.ApplyHit(by, target, force, _now);
        if (changes == null && force != 0)
            _log.Write(_now, session.Peer, "reported a hit that its weapons can't do: ", $"{force} hit points");
        return changes;
    }

    /// <summary>
    /// Whether the client may call methods of this view. Only an object's owner may call its methods. The methods of a view in a scene may
    /// be called by everybody in the room.
    /// </summary>
    private static bool MayCall(Session session, ServerRoom room, int view) => view is > 0 and < Wire.ViewsPerPlayer
        || room.Objects.TryGetValue(view, out var made) && made.Owner == session.Actor;

    private bool HandleState(Session session, ref WireReader reader)
    {
        var (view, number) = (reader.Int(), reader.Int());
        var state = reader.Bytes(Wire.MaxStateBytes);
        if (reader.HasFailed) return false;
        session.NewestStateNumber = Math.Max(session.NewestStateNumber, number);
        if (session.Room is not { } room || !room.Objects.TryGetValue(view, out var made)) return true;
        if (made.Owner != session.Actor || number <= made.NewestStateNumber) return true;

        made.SentStateNumber += Math.Min(number - made.NewestStateNumber, MaxStateGap);
        made.NewestStateNumber = number;
        made.State = state;
        WriteState(made);
        foreach (var member in room.Members)
        {
            if (member != session) AddRecord(member, member.Unreliable);
        }
        return true;
    }

    private bool HandleRequestOwnership(Session session, ref WireReader reader)
    {
        var view = reader.Int();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.Objects.TryGetValue(view, out var made) || made.Owner == session.Actor)
            return true;
        if (made.Participant is { IsAlive: false }) return true; // a client that was away doesn't know the wreck's position
        if (session.OwnershipRequests.Add(view))
        {
            var asked = BeginRecord(RecordKind.OwnershipRequested);
            asked.Int(view);
            asked.Int(session.Actor);
            SendToRoom(room, except: session);
        }
        var mayHave = made.Creator == session.User
            ? made.Owner == 0 || made.AllowsTakeover
            : made.Owner == 0 && made.AllowsTakeover && room.Members[0] == session;
        if (mayHave) TransferOwnership(room, made, session);
        return true;
    }

    private bool HandleAllowTakeover(Session session, ref WireReader reader)
    {
        var view = reader.Int();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.Objects.TryGetValue(view, out var made)) return true;
        if (made.Creator == session.User) made.AllowsTakeover = true;
        return true;
    }

    private bool HandleTransferOwnership(Session session, ref WireReader reader)
    {
        var (view, actor) = (reader.Int(), reader.Int());
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.Objects.TryGetValue(view, out var made) || made.Owner != session.Actor)
            return true;
        if (room.Find(actor) is { } heir && heir.OwnershipRequests.Contains(view))
            TransferOwnership(room, made, heir);
        return true;
    }

    private void TransferOwnership(ServerRoom room, RoomObject made, Session heir)
    {
        made.PreviousOwner = (made.Owner, _now);
        made.Owner = heir.Actor;
        made.NewestStateNumber = heir.NewestStateNumber;
        // The new owner has the object at another position. A gap in the numbers keeps clients from mistaking the jump for a high speed.
        made.SentStateNumber += MaxStateGap;
        // Players who still want the object have to ask the new owner.
        foreach (var member in room.Members) member.OwnershipRequests.Remove(made.ViewId);
        var record = BeginRecord(RecordKind.OwnerChanged);
        record.Int(made.ViewId);
        record.Int(heir.Actor);
        SendToRoom(room);
    }
}
