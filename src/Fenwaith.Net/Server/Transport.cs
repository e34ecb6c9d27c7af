namespace Fenwaith.Net;

/// <summary>Sends records to clients in batches, and keeps account of the traffic that each client causes.</summary>
/// <remarks>A record tells a client one thing, such as a new name. A batch is one message, sent after a step.</remarks>
internal sealed class Transport(ILink link)
{
    /// <summary>Fixed cost of a record in bytes, in addition to its length, for each receiver and on arrival.</summary>
    public const int RecordCost = 128;

    /// <summary>The cost of a request that takes long to handle, such as joining a room, in bytes.</summary>
    public const int RequestCost = 64 * 1024;
    // The maximum cost of the messages that are handled in one step, in bytes.
    private const int MaxStepCost = 8 * 1024 * 1024;

    /// <summary>How long messages in a crowded room are collected, to spare slow connections.</summary>
    private const double CrowdBatchSeconds = 0.1;

    private readonly List<ClientSession> _waitingReceivers = []; // the clients for which there are records in a batch
    private readonly WireWriter _record = new();
    private ClientSession? _sender; // the client whose message is being handled; null between messages
    private int _stepCost;
    private double _nextCrowdBatchTime;

    /// <summary>Seconds on the clock that all clients share.</summary>
    public double Now { get; private set; }

    /// <summary>Whether this step has cost so much that further messages have to wait for the next one.</summary>
    public bool IsStepOverLimit => _stepCost >= MaxStepCost;

    public void BeginStep(double now)
    {
        Now = now;
        _stepCost = 0;
    }

    /// <summary>Until <see cref="EndMessage"/>, charges this client for everything that its message causes.</summary>
    public void BeginMessage(ClientSession sender)
    {
        _sender = sender;
        sender.BeginMessage(Now);
    }

    public void EndMessage() => _sender = null;

    /// <summary>Adds a record to the cost of the step, and charges the client that has caused it.</summary>
    public void ChargeRecord(int bytes)
    {
        _stepCost += RecordCost + bytes;
        _sender?.Traffic.Use(RecordCost + bytes);
    }

    /// <summary>Begins a record. All records share a buffer, so send this one before beginning the next.</summary>
    public WireWriter BeginRecord(RecordKind kind, params ReadOnlySpan<int> ids) => _record.BeginRecord(kind, ids);

    /// <summary>Begins a record with the bytes of one that was written earlier.</summary>
    public WireWriter BeginCopiedRecord(ReadOnlySpan<byte> record)
    {
        _record.Clear();
        _record.Append(record);
        return _record;
    }

    /// <summary>Adds the record to the client's next message, which is sent at the end of a step.</summary>
    /// <param name="isReliable">Whether the record is sent again until it arrives.</param>
    public void Send(WireWriter record, ClientSession receiver, bool isReliable = true)
    {
        ChargeRecord(record.Length);
        if (!receiver.HasUnsentRecords) _waitingReceivers.Add(receiver);
        var batch = isReliable ? receiver.ReliableRecords : receiver.UnreliableRecords;
        var fitsIntoDatagram = batch.Length + record.Length <= Protocol.MaxUnreliableBytes;
        if (!fitsIntoDatagram) SendBatches(receiver);
        batch.Append(record.WrittenBytes);
    }

    /// <inheritdoc cref="Send"/>
    public void SendToRoom(
        WireWriter record, ServerRoom room, ClientSession? excludedClient = null, bool isReliable = true)
    {
        foreach (var member in room.Members)
            if (member != excludedClient) Send(record, member, isReliable);
    }

    /// <summary>Sends a record immediately, in a datagram of its own. That costs as much as a full one.</summary>
    public void SendSeparately(WireWriter record, ClientSession receiver)
    {
        link.Send(receiver.PeerId, record.WrittenBytes, isReliable: false);
        ChargeRecord(Protocol.MaxUnreliableBytes);
    }

    /// <summary>Sends all batches that are due. Those of clients in a crowded room are sent less often.</summary>
    public void SendDueBatches()
    {
        var isCrowdDue = Now >= _nextCrowdBatchTime;
        if (isCrowdDue) _nextCrowdBatchTime = Now + CrowdBatchSeconds;
        foreach (var session in _waitingReceivers)
            if (isCrowdDue || session.Room is not { IsCrowded: true }) SendBatches(session);
        _waitingReceivers.RemoveAll(static session => !session.HasUnsentRecords);
    }

    public void Close(ClientSession session)
    {
        SendBatches(session);
        link.Close(session.PeerId);
    }

    private void SendBatches(ClientSession session)
    {
        SendBatch(session, session.ReliableRecords, isReliable: true);
        SendBatch(session, session.UnreliableRecords, isReliable: false);
    }

    private void SendBatch(ClientSession session, WireWriter batch, bool isReliable)
    {
        if (batch.Length > 0) link.Send(session.PeerId, batch.WrittenBytes, isReliable);
        batch.Clear();
    }
}
