using System.Text;

namespace Fenwaith.Net;

/// <summary>Networked objects, their calls and their states.</summary>
public sealed partial class RoomServer
{
    /// <summary>
    /// The most by which one state raises the number under which states are sent. The numbers go on across all owners of an object, so no
    /// owner may use them up.
    /// </summary>
    private const int MaxStateGap = 10;

    private static readonly byte[] _hitCall = Encoding.UTF8.GetBytes(Wire.HitCall);

    private bool HandleInstantiate(Session session, ref WireReader reader)
    {
        var view = reader.Int();
        var start = reader.Position;
        var path = reader.Text();
        var (position, rotation) = (reader.Vector(), reader.Turn());
        var given = reader.Values();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room) return true;

        var isOwnNumber = view / Wire.ViewsPerPlayer == session.Actor && view % Wire.ViewsPerPlayer != 0;
        var isNew = isOwnNumber && !room.Objects.ContainsKey(view);
        // Without a valid rotation, the object would have no valid position on the other machines either, and nothing could hit it.
        var isSomewhere = float.IsFinite(position.LengthSquared()) && float.IsNormal(rotation.LengthSquared());
        if (!isNew || !isSomewhere) return false;
        var announcement = reader.Since(start);
        var mayStandHere = room.Name != Wire.LobbyRoom && path.StartsWith(Wire.ObjectPathPrefix, StringComparison.Ordinal);
        if (!mayStandHere || announcement.Length > Wire.MaxObjectBytes || !room.HasPlaceForObject(session.User!))
        {
            _log.Tell(_now, session.Peer,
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
            _log.Tell(_now, session.Peer, "can't create a vehicle: it isn't on the starting list, or is in the battle already.");
            return true;
        }
        made.AllowsTakeover = made.Seat is { IsBot: true }; // the client that brings it may leave at any moment
        room.Objects.Add(view, made);
        WriteObject(made, isReceivers: false);
        SendToRoom(room, except: session);
        if (made.Seat != null) Change(room, Referee.GetInitialProperties(made.Seat));
        return true;
    }

    /// <param name="isReceivers">Whether the client that gets the record has created the object, before it lost its connection.</param>
    private void WriteObject(RoomObject made, bool isReceivers)
    {
        var record = Begin(RecordKind.Created);
        record.Int(made.ViewId);
        record.Int(made.Owner);
        record.Bool(isReceivers);
        record.Raw(made.CreationData);
    }

    private void WriteState(RoomObject made)
    {
        var record = Begin(RecordKind.State);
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
            if (target == 0) changes = Hit(session, room, referee, view, given);
            if (changes == null) return true;
        }

        var call = Begin(RecordKind.Called);
        call.Int(session.Actor);
        call.Int(view);
        call.Raw(reader.Since(start));
        call.Double(_now);
        if (target == 0 && room.Name == Wire.LobbyRoom) SendMenuCalls(session);
        else if (target == 0) SendToRoom(room, except: session);
        else if (target != session.Actor && room.Find(target) is { } member) Send(member);
        if (changes != null) Change(room, changes);
        return true;
    }

    /// <returns>The room properties that it changes; null when the hit doesn't count.</returns>
    private Dictionary<string, Value>? Hit(Session session, ServerRoom room, Referee referee, int shooter, Value[] given)
    {
        if (given is not [_, { Int: var struck }, { Int: var force }]) return null;
        if (room.Objects.GetValueOrDefault(shooter)?.Seat is not { } by) return null;
        if (room.Objects.GetValueOrDefault(struck)?.Seat is not { IsAlive: true } target) return null; // another hit may have destroyed it already
        var changes = referee.Hit(by, target, force, _now);
        if (changes == null && force != 0)
            _log.Tell(_now, session.Peer, "reported a hit that its weapons can't do: ", $"{force} hit points");
        return changes;
    }

    /// <summary>
    /// Whether the client may call through this view. Objects are only for their owners, and views that are placed in scenes for everybody
    /// in the room.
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
            if (member != session) Put(member, member.Unreliable);
        }
        return true;
    }

    private bool HandleRequestOwnership(Session session, ref WireReader reader)
    {
        var view = reader.Int();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.Objects.TryGetValue(view, out var made) || made.Owner == session.Actor) return true;
        if (made.Seat is { IsAlive: false }) return true; // a client that was away doesn't know where the wreck lies
        if (session.OwnershipRequests.Add(view))
        {
            var asked = Begin(RecordKind.OwnershipRequested);
            asked.Int(view);
            asked.Int(session.Actor);
            SendToRoom(room, except: session);
        }
        var mayHave = made.Creator == session.User
            ? made.Owner == 0 || made.AllowsTakeover
            : made.Owner == 0 && made.AllowsTakeover && room.Members[0] == session;
        if (mayHave) Give(room, made, session);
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
        if (session.Room is not { } room || !room.Objects.TryGetValue(view, out var made) || made.Owner != session.Actor) return true;
        if (room.Find(actor) is { } heir && heir.OwnershipRequests.Contains(view)) Give(room, made, heir);
        return true;
    }

    private void Give(ServerRoom room, RoomObject made, Session heir)
    {
        made.PreviousOwner = (made.Owner, _now);
        made.Owner = heir.Actor;
        made.NewestStateNumber = heir.NewestStateNumber;
        made.SentStateNumber += MaxStateGap; // its position differs on the new owner's machine; after a gap nobody takes the jump for its speed
        foreach (var member in room.Members) member.OwnershipRequests.Remove(made.ViewId); // players who still want it ask the new owner
        var record = Begin(RecordKind.OwnerChanged);
        record.Int(made.ViewId);
        record.Int(heir.Actor);
        SendToRoom(room);
    }
}
