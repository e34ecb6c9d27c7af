namespace Fenwaith.Net;

/// <summary>Splits a client's messages into records, and passes each one to the class that handles its kind.</summary>
/// <remarks>A client is disconnected if it sends what no honest client would send.</remarks>
internal sealed class MessageHandler(
    Transport transport, ConnectedClients clients, ClientAdmission admission,
    RoomRequests roomRequests, PropertyRequests propertyRequests, ObjectRequests objectRequests,
    CallRequests callRequests, ObjectOwnership objectOwnership, ServerLog log)
{
    public long MessageCount { get; private set; }

    /// <summary>Handles a message. If that causes an error, only the sender is disconnected.</summary>
    public void Handle(ClientSession sender, ReadOnlySpan<byte> message)
    {
        MessageCount++;
        transport.BeginMessage(sender);
        try
        {
            HandleRecords(sender, message);
        }
        catch (Exception error)
        {
            log.Write(sender.PeerId, "sent a message that caused an error: ", $"{error}");
            clients.Reject(sender, ConnectionError.TurnedOut);
        }
        transport.EndMessage();
    }

    private void HandleRecords(ClientSession sender, ReadOnlySpan<byte> message)
    {
        if (message.Length > Protocol.MaxMessageBytes)
        {
            clients.Kick(sender, "sent too much data");
            return;
        }
        var reader = new WireReader(message);
        var hasRoomRequest = false;
        while (!reader.IsAtEnd && clients.IsConnected(sender))
        {
            var start = reader.Position;
            var kind = (RecordKind)reader.ReadByte();
            var isRoomRequest = IsRoomRequest(kind);
            // Honest clients wait for the reply to a room request, so a message never contains two of them.
            if (isRoomRequest && hasRoomRequest) reader.MarkAsFailed();
            else HandleRecord(sender, kind, ref reader);
            hasRoomRequest |= isRoomRequest;

            if (reader.HasFailed)
            {
                var recordName = Enum.IsDefined(kind) ? $"{kind}" : "record";
                clients.Kick(sender, $"sent an invalid {recordName}");
                return;
            }

            var cost = isRoomRequest ? Transport.RequestCost : reader.Position - start;
            transport.ChargeRecord(cost);
            if (sender.Traffic.IsExceeded && clients.IsConnected(sender)) clients.Kick(sender, "sent too much data");
        }
    }

    private static bool IsRoomRequest(RecordKind kind) => kind is RecordKind.Create or RecordKind.JoinOrCreate
        or RecordKind.JoinRandomOrCreate or RecordKind.Join or RecordKind.JoinRandom or RecordKind.Leave;

    private void HandleRecord(ClientSession sender, RecordKind kind, ref WireReader reader)
    {
        if (kind == RecordKind.Ping) HandlePing(sender, ref reader);
        else if (!sender.HasSentHello && kind == RecordKind.Hello) admission.HandleHello(sender, ref reader);
        else if (sender.User == null) reader.MarkAsFailed(); // clients have to wait until their sign-in has been checked
        else HandleRequest(sender, kind, ref reader);
    }

    private void HandleRequest(ClientSession sender, RecordKind kind, ref WireReader reader)
    {
        switch (kind)
        {
            case RecordKind.State: objectRequests.HandleState(sender, ref reader); break;
            case RecordKind.Call: callRequests.HandleCall(sender, ref reader); break;
            case RecordKind.Instantiate: objectRequests.HandleInstantiate(sender, ref reader); break;
            case RecordKind.RequestOwnership: objectOwnership.HandleRequestOwnership(sender, ref reader); break;
            case RecordKind.AllowTakeover: objectOwnership.HandleAllowTakeover(sender, ref reader); break;
            case RecordKind.TransferOwnership: objectOwnership.HandleTransferOwnership(sender, ref reader); break;
            case RecordKind.Write: propertyRequests.HandleWrite(sender, ref reader); break;
            case RecordKind.Create or RecordKind.JoinOrCreate or RecordKind.JoinRandomOrCreate:
                roomRequests.HandleCreate(sender, kind, ref reader);
                break;
            case RecordKind.Join: roomRequests.HandleJoin(sender, ref reader); break;
            case RecordKind.JoinRandom: roomRequests.HandleJoinRandom(sender, ref reader); break;
            case RecordKind.Leave: roomRequests.HandleLeave(sender); break;
            case RecordKind.SetName: roomRequests.HandleSetName(sender, ref reader); break;
            case RecordKind.Bye: clients.Close(sender); break;
            default: reader.MarkAsFailed(); break;
        }
    }

    private void HandlePing(ClientSession sender, ref WireReader reader)
    {
        var clientTime = reader.ReadDouble();
        if (reader.HasFailed) return;
        var record = transport.BeginRecord(RecordKind.Pong);
        record.WriteDouble(clientTime);
        record.WriteDouble(transport.Now);
        transport.SendSeparately(record, sender); // waiting for a batch would increase the ping
    }
}
