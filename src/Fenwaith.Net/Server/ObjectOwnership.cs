namespace Fenwaith.Net;

/// <summary>Decides which client owns a networked object, and may therefore control it.</summary>
/// <remarks>
/// An object changes its owner in four cases: its owner hands it over to a client that has requested it, its creator
/// takes it back, the room's master takes it over because nobody owns it, or its owner's game freezes.
/// </remarks>
internal sealed class ObjectOwnership(Transport transport, RoomAnnouncements announcements)
{
    private const double FrozenClientSeconds = 10;

    public void HandleRequestOwnership(ClientSession session, ref WireReader reader)
    {
        var viewId = reader.ReadInt();
        if (reader.HasFailed) return;
        if (session.FindObject(viewId) is not { } roomObject || roomObject.OwnerId == session.PlayerId) return;
        if (roomObject.Participant is { IsAlive: false }) return; // the new owner may not know where the wreck is
        var room = session.Room!; // contains the object
        var isNewRequest = session.RequestedViewIds.Add(viewId);
        if (isNewRequest)
        {
            var record = transport.BeginRecord(RecordKind.OwnershipRequested, viewId, session.PlayerId);
            transport.SendToRoom(record, room, excludedClient: session);
        }
        if (MayTakeOver(session, room, roomObject)) Transfer(room, roomObject, session);
    }

    /// <summary>Lets the room's master take over an object while its creator is away. Only used for bots.</summary>
    public void HandleAllowTakeover(ClientSession session, ref WireReader reader)
    {
        var viewId = reader.ReadInt();
        if (reader.HasFailed) return;
        if (session.FindObject(viewId) is { } roomObject && roomObject.Creator == session.User)
            roomObject.AllowsTakeover = true;
    }

    public void HandleTransferOwnership(ClientSession session, ref WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (reader.HasFailed) return;
        if (session.FindObject(viewId) is not { } roomObject || roomObject.OwnerId != session.PlayerId) return;
        var room = session.Room!; // contains the object
        if (room.Find(playerId) is { } newOwner && newOwner.RequestedViewIds.Contains(viewId))
            Transfer(room, roomObject, newOwner);
    }

    /// <summary>Gives the bots of frozen clients to others. Dragging a window on Windows freezes a game.</summary>
    public void ReassignFrozenBots(IEnumerable<ClientSession> connectedClients)
    {
        foreach (var frozenClient in connectedClients)
        {
            if (IsResponsive(frozenClient) || frozenClient.Room is not { } room) continue;
            if (room.Members.Find(IsResponsive) is not { } newOwner) continue;
            foreach (var roomObject in room.Objects.Values)
            {
                var isLivingBot = roomObject is { AllowsTakeover: true, Participant.IsAlive: true };
                if (isLivingBot && roomObject.OwnerId == frozenClient.PlayerId) Transfer(room, roomObject, newOwner);
            }
        }

        bool IsResponsive(ClientSession session) => transport.Now < session.LastMessageAt + FrozenClientSeconds;
    }

    /// <summary>Whether a client gets an object that it requests, without the owner's consent.</summary>
    private static bool MayTakeOver(ClientSession session, ServerRoom room, RoomObject roomObject)
    {
        // If others were allowed to take it over, they have only borrowed it from its creator.
        var isCreator = roomObject.Creator == session.User;
        if (isCreator) return !roomObject.HasOwner || roomObject.AllowsTakeover;
        return !roomObject.HasOwner && roomObject.AllowsTakeover && room.Master == session;
    }

    private void Transfer(ServerRoom room, RoomObject roomObject, ClientSession newOwner)
    {
        roomObject.ChangeOwner(newOwner, transport.Now);
        // Players who still want the object have to ask the new owner.
        foreach (var member in room.Members) member.RequestedViewIds.Remove(roomObject.ViewId);
        announcements.AnnounceOwner(room, roomObject);
    }
}
