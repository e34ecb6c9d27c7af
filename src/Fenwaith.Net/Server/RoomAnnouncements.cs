namespace Fenwaith.Net;

/// <summary>Tells clients what is in their room, and what changes there.</summary>
internal sealed class RoomAnnouncements(Transport transport)
{
    private const string Server = ""; // stands for the server, in place of the name of the user who writes properties

    /// <summary>Changes properties that the server itself decides about, and announces them.</summary>
    public void ChangeProperties(ServerRoom room, Dictionary<string, Value> changes)
    {
        room.TryWrite(Server, changes);
        AnnounceProperties(room, changes);
    }

    public void AnnounceProperties(ServerRoom room, Dictionary<string, Value> changes)
    {
        var record = transport.BeginRecord(RecordKind.Changed);
        record.WriteProperties(changes);
        transport.SendToRoom(record, room);
    }

    public void AnnounceMember(ClientSession newMember, ServerRoom room)
    {
        var record = transport.BeginRecord(RecordKind.PlayerJoined, newMember.PlayerId);
        record.WriteText(room.GetVisibleName(newMember));
        transport.SendToRoom(record, room, excludedClient: newMember);
    }

    public void AnnounceDeparture(ClientSession formerMember, ServerRoom room) =>
        transport.SendToRoom(transport.BeginRecord(RecordKind.PlayerLeft, formerMember.PlayerId), room);

    public void AnnounceName(ClientSession member, ServerRoom room)
    {
        var record = transport.BeginRecord(RecordKind.NameChanged, member.PlayerId);
        record.WriteText(member.Name);
        transport.SendToRoom(record, room);
    }

    public void AnnounceObject(ClientSession creator, ServerRoom room, RoomObject roomObject)
    {
        var record = transport.BeginRecord(RecordKind.Created);
        roomObject.WriteDescription(record, isCreatedByReceiver: false);
        transport.SendToRoom(record, room, excludedClient: creator);
    }

    public void AnnounceOwner(ServerRoom room, RoomObject roomObject)
    {
        var record = transport.BeginRecord(RecordKind.OwnerChanged, roomObject.ViewId, roomObject.OwnerId);
        transport.SendToRoom(record, room);
    }

    /// <summary>Describes the room, its members and its properties to a client that has just entered it.</summary>
    public void DescribeRoom(ClientSession receiver, ServerRoom room)
    {
        var record = transport.BeginRecord(RecordKind.Joined);
        record.WriteText(room.Name);
        record.WriteBool(room.Settings.IsVisible);
        record.WriteBool(room.Settings.IsOpen);
        record.WriteInt(room.Settings.MaxPlayers);
        record.WriteKeys(room.Settings.LobbyKeys);
        record.WriteInt(receiver.PlayerId);
        record.WriteInt(room.Members.Count);
        foreach (var member in room.Members)
        {
            record.WriteInt(member.PlayerId);
            record.WriteText(room.GetVisibleName(member));
        }
        record.WriteProperties(room.Properties);
        transport.Send(record, receiver);
    }

    public void DescribeObjects(ClientSession receiver, ServerRoom room)
    {
        foreach (var roomObject in room.Objects.Values)
        {
            var description = transport.BeginRecord(RecordKind.Created);
            roomObject.WriteDescription(description, isCreatedByReceiver: roomObject.Creator == receiver.User);
            transport.Send(description, receiver);
            if (roomObject.State.IsEmpty) continue;
            var state = transport.BeginRecord(RecordKind.State);
            roomObject.WriteState(state);
            transport.Send(state, receiver);
        }
    }
}
