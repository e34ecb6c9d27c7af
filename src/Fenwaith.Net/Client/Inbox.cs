namespace Fenwaith.Net;

/// <summary>
/// Records that a client has received but not handled yet. The client adds records of its own, so that their events are raised in order
/// with the server's, and never inside the call that causes them.
/// </summary>
internal sealed class Inbox
{
    private readonly WireWriter _records = new();

    /// <summary>The position of the next record.</summary>
    private int _position;

    /// <summary>The end of the records that this step handles.</summary>
    private int _stepEnd;

    /// <summary>
    /// Raises another event for the record that is being handled, such as joining the lobby after connecting. It runs before the next
    /// record, but only once the game no longer holds back events, which it may do because of the first event.
    /// </summary>
    public Action? FollowUp { private get; set; }

    /// <summary>Whether there is a follow-up or a record to handle in this step.</summary>
    public bool HasNext => FollowUp != null || _position < _stepEnd;

    public void Add(ReadOnlySpan<byte> records) => _records.Append(records);

    /// <summary>Adds a record from this client to itself. It is handled in the next step at the earliest.</summary>
    public void AddOwnRecord(RecordKind kind, byte detail)
    {
        _records.WriteKind(kind);
        _records.WriteByte(detail);
    }

    public void BeginStep() => _stepEnd = _records.Length;

    /// <summary>Frees the memory if all records have been handled.</summary>
    public void EndStep()
    {
        if (_position == _records.Length) ClearRecords();
    }

    public bool TryRunFollowUp()
    {
        if (FollowUp is not { } followUp) return false;
        FollowUp = null;
        followUp();
        return true;
    }

    /// <summary>Begins to read the next record. Its handler calls <see cref="TryFinishRecord"/> once it has read all of it.</summary>
    public WireReader ReadNext() => new(_records.WrittenBytes[_position..]);

    /// <summary>Removes the record that was just read, unless it's invalid. Call this before events, whose handlers may throw.</summary>
    public bool TryFinishRecord(in WireReader reader)
    {
        if (reader.HasFailed) return false;
        _position += reader.Position;
        return true;
    }

    public void Clear()
    {
        ClearRecords();
        FollowUp = null;
    }

    private void ClearRecords()
    {
        _records.Clear();
        _position = _stepEnd = 0;
    }
}
