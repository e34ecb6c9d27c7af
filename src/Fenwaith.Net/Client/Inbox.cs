namespace Fenwaith.Net;

/// <summary>The records from the server that the client hasn't handled yet.</summary>
/// <remarks>The client also adds records of its own, so that all events are raised in order.</remarks>
internal sealed class Inbox
{
    private readonly WireWriter _records = new();
    private int _position; // the start of the first record that hasn't been handled yet

    /// <summary>The end of the records to handle in this step. Later ones wait for the next step.</summary>
    private int _stepEnd;

    private Action? _nextEvent;

    /// <summary>Whether there is an event to raise or, after that, a record to read.</summary>
    public bool HasNext => _nextEvent != null || _position < _stepEnd;

    public void Add(ReadOnlySpan<byte> records) => _records.Append(records);

    /// <summary>Adds a record from this client to itself. It is handled in the next step at the earliest.</summary>
    public void AddOwnRecord(RecordKind kind, byte detail)
    {
        _records.WriteKind(kind);
        _records.WriteByte(detail);
    }

    public void BeginStep() => _stepEnd = _records.Length;

    public void EndStep()
    {
        if (_position == _records.Length) ClearRecords();
    }

    /// <summary>Begins to read the next record.</summary>
    /// <remarks>Its handler calls <see cref="TryFinishRecord"/> once it has read all of it.</remarks>
    public WireReader ReadNext() => new(_records.WrittenBytes[_position..]);

    /// <summary>Removes the record that was just read, unless it's invalid.</summary>
    /// <remarks>Call this before raising events, because their handlers may throw.</remarks>
    public bool TryFinishRecord(in WireReader reader)
    {
        if (reader.HasFailed) return false;
        _position += reader.Position;
        return true;
    }

    /// <summary>
    /// Raises a second event for the same record, such as joining the lobby after connecting. It comes before the next
    /// record, but not at once: the first event may make the game hold back all others for a while.
    /// </summary>
    public void RaiseNext(Action raiseEvent) => _nextEvent = raiseEvent;

    public bool TryRaiseNext()
    {
        if (_nextEvent is not { } raiseEvent) return false;
        _nextEvent = null;
        raiseEvent();
        return true;
    }

    public void Clear()
    {
        ClearRecords();
        _nextEvent = null;
    }

    private void ClearRecords()
    {
        _records.Clear();
        _position = _stepEnd = 0;
    }
}
