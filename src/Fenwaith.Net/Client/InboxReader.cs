namespace Fenwaith.Net;

/// <summary>Passes each received record to the class that handles its subject, which then raises the game's events.</summary>
internal sealed class InboxReader(
    Inbox inbox, ServerConnection connection, ClientConnector connector, RoomAccess roomAccess, RoomUpdates roomUpdates,
    ViewUpdates viewUpdates)
{
    public void HandleRecords(Func<bool> shouldHoldEvents)
    {
        inbox.BeginStep();
        while (!shouldHoldEvents() && inbox.HasNext)
        {
            if (inbox.TryRaiseNext()) continue;
            var reader = inbox.ReadNext();
            HandleRecord(ref reader);
            if (!reader.HasFailed) continue;
            // The server probably uses another version of the protocol.
            inbox.Clear();
            connection.EndAndNotify(ConnectionError.WrongProtocol);
        }
        inbox.EndStep();
    }

    private void HandleRecord(ref WireReader reader)
    {
        switch ((RecordKind)reader.ReadByte())
        {
            case RecordKind.Welcome: connector.HandleWelcome(ref reader); break;
            case RecordKind.Refused: connector.HandleRefused(ref reader); break;
            case RecordKind.Ended: connector.HandleEnded(ref reader); break;
            case RecordKind.Joined: roomAccess.HandleJoined(ref reader); break;
            case RecordKind.Failed: roomAccess.HandleFailed(ref reader); break;
            case RecordKind.NotNow: roomAccess.HandleNotNow(ref reader); break;
            case RecordKind.Left: roomAccess.HandleLeft(ref reader); break;
            case RecordKind.PlayerJoined: roomUpdates.HandlePlayerJoined(ref reader); break;
            case RecordKind.PlayerLeft: roomUpdates.HandlePlayerLeft(ref reader); break;
            case RecordKind.NameChanged: roomUpdates.HandleNameChanged(ref reader); break;
            case RecordKind.Changed: roomUpdates.HandleChanged(ref reader); break;
            case RecordKind.Created: viewUpdates.HandleObjectCreated(ref reader); break;
            case RecordKind.Called: viewUpdates.HandleCall(ref reader); break;
            case RecordKind.OwnershipRequested: viewUpdates.HandleOwnershipRequested(ref reader); break;
            case RecordKind.OwnerChanged: viewUpdates.HandleOwnerChanged(ref reader); break;
            case RecordKind.State: viewUpdates.HandleState(ref reader); break;
            default: reader.MarkAsFailed(); break;
        }
    }
}
