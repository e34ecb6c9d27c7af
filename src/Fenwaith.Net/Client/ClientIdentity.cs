namespace Fenwaith.Net;

/// <summary>Tells each server who this client is, and what name others should see.</summary>
internal sealed class ClientIdentity(Outbox outbox)
{
    private string _sentName = ""; // the name that the server knows

    /// <summary>The name that other players see. It is part of the hello. Later changes are sent with <see cref="SendNameIfChanged"/>.</summary>
    public string PlayerName { get; set; } = "";

    /// <summary>The server's random number for the latest connection. With it, the client can return to its room after losing it.</summary>
    public long ConnectionId { get; set; }

    /// <summary>Sends the first record of a connection.</summary>
    public void SendHello(ConnectSettings settings, string region)
    {
        _sentName = PlayerName;
        var record = outbox.BeginRecord(RecordKind.Hello);
        record.WriteInt(Protocol.Version);
        record.WriteText(settings.Version);
        record.WriteText(region);
        record.WriteText(PlayerName);
        record.WriteByte((byte)settings.SignIn.Values.Count);
        foreach (var (field, value) in settings.SignIn.Values)
        {
            record.WriteText(field);
            record.WriteText(value);
        }
        record.WriteLong(ConnectionId);
        outbox.Send(record);
        outbox.SendBatch();
    }

    public void SendNameIfChanged()
    {
        if (_sentName == PlayerName) return;
        _sentName = PlayerName;
        var record = outbox.BeginRecord(RecordKind.SetName);
        record.WriteText(PlayerName);
        outbox.Send(record);
    }
}
