namespace Fenwaith.Net;

/// <summary>
/// Records that a client has received but not handled yet. The client adds records of its own, so that their events are raised in order
/// with the server's, and never inside the call that causes them.
/// </summary>
internal sealed class Inbox
{
    private readonly WireWriter _records = new();

    /// <summary>The position of the next record, and the end of those that this step handles.</summary>
    private int _position, _stepEnd;

    public bool HasNext => _position < _stepEnd;

    public void Add(ReadOnlySpan<byte> records) => _records.WriteRaw(records);

    /// <summary>Adds a record from this client to itself. It is handled in the next step at the earliest.</summary>
    public void AddLocal(RecordKind kind, byte detail)
    {
        _records.WriteRecord(kind);
        _records.WriteByte(detail);
    }

    public void BeginStep() => _stepEnd = _records.Length;

    /// <summary>Frees the memory if all records have been handled.</summary>
    public void EndStep()
    {
        if (_position == _records.Length && _position > 0) Clear();
    }

    /// <summary>Begins to read the next record. Call <see cref="TryFinish"/> once all of it has been read.</summary>
    public WireReader ReadNext() => new(_records.WrittenBytes[_position..]);

    /// <summary>
    /// Moves on to the next record. Returns false if this one is invalid. Must be called before raising an event, because a handler may
    /// disconnect or throw.
    /// </summary>
    public bool TryFinish(in WireReader reader)
    {
        if (reader.HasFailed) return false;
        _position += reader.Position;
        return true;
    }

    public void Clear()
    {
        _records.Clear();
        _position = _stepEnd = 0;
    }
}
