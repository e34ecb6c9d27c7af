namespace Fenwaith.Net;

/// <summary>Records that a client sends reliably. They are collected in a batch, which is sent ten times per second.</summary>
internal sealed class Outbox
{
    private const double BatchIntervalSeconds = 0.1;

    private readonly WireWriter _record = new(), _batch = new();
    private readonly RecurringTimer _batchTimer = new(BatchIntervalSeconds);

    /// <summary>The link to the server. Without one, records are dropped.</summary>
    public ILink? Link { private get; set; }

    /// <summary>Begins a record. All records share a buffer, so call <see cref="Send"/> before beginning another one.</summary>
    public WireWriter BeginRecord(RecordKind kind, params ReadOnlySpan<int> ids) => _record.BeginRecord(kind, ids);

    public void Send(WireWriter record)
    {
        if (record.Length > Protocol.MaxMessageBytes)
            throw new ArgumentException($"A message of {record.Length} bytes is too long to send.");
        if (_batch.Length + record.Length > Protocol.MaxMessageBytes) SendBatch();
        _batch.Append(record.WrittenBytes);
    }

    public void SendBatchIfDue(double now)
    {
        if (_batchTimer.TryRestart(now)) SendBatch();
    }

    public void SendBatch()
    {
        if (_batch.Length == 0) return;
        Link?.Send(ILink.ServerId, _batch.WrittenBytes, isReliable: true);
        Clear();
    }

    public void Clear() => _batch.Clear();
}
