namespace Fenwaith.Net;

/// <summary>The server's record of a networked object.</summary>
/// <param name="creationData">The template's path, position, rotation and data, as received from the creator.</param>
internal sealed class RoomObject(int viewId, ClientSession creator, byte[] creationData)
{
    /// <summary>
    /// How far one state can advance an object's sequence number. All owners of an object share the sequence, so none of them may exhaust
    /// it.
    /// </summary>
    private const int MaxStateNumberStep = 10;

    private byte[] _state = [];
    private int _stateLength;

    /// <summary>Sequence number that the owner gave to the newest state.</summary>
    private int _newestStateNumber = creator.NewestStateNumber;

    /// <summary>
    /// Sequence number under which the newest state was sent to clients. It keeps increasing when the owner changes, so that clients don't
    /// mistake the new owner's states for old ones.
    /// </summary>
    private int _sentStateNumber;

    public int ViewId => viewId;

    /// <summary>The user who created the object and may take it back.</summary>
    public string Creator { get; } = creator.User!;

    /// <summary>The participant whose vehicle this object is; null outside battles.</summary>
    public Participant? Participant { get; set; }

    /// <summary>Number of the player who drives the object; 0 if they have left.</summary>
    public int OwnerId { get; set; } = creator.PlayerId;

    /// <summary>The previous driver, and when they stopped driving the object.</summary>
    public (int PlayerId, double LostAt) PreviousOwner { get; private set; }

    /// <summary>Whether the room's master may take over the object while its creator is away.</summary>
    public bool AllowsTakeover { get; set; }

    /// <summary>The newest state, for clients that join later. The driver may have left by then and can't send another one.</summary>
    public ReadOnlySpan<byte> State => _state.AsSpan(0, _stateLength);

    /// <summary>Stores a state from the owner, unless a newer one has already arrived.</summary>
    /// <param name="number">The owner's sequence number for this state.</param>
    public bool TryUpdateState(ReadOnlySpan<byte> state, int number)
    {
        if (number <= _newestStateNumber) return false;
        _sentStateNumber += Math.Min(number - _newestStateNumber, MaxStateNumberStep);
        _newestStateNumber = number;
        if (_state.Length < state.Length) _state = new byte[state.Length];
        state.CopyTo(_state);
        _stateLength = state.Length;
        return true;
    }

    public void ChangeOwner(ClientSession newOwner, double now)
    {
        PreviousOwner = (OwnerId, now);
        OwnerId = newOwner.PlayerId;
        _newestStateNumber = newOwner.NewestStateNumber;
        // The object may jump, because the new owner sees it at a slightly different position. Skip some sequence numbers, so that clients
        // don't take the jump for a very fast movement.
        _sentStateNumber += MaxStateNumberStep;
    }

    /// <summary>Writes everything that a client needs to create its copy of the object.</summary>
    /// <param name="isCreatedByReceiver">Whether the receiving client's user created the object, during an earlier connection.</param>
    public void WriteDescription(WireWriter record, bool isCreatedByReceiver)
    {
        record.WriteInt(viewId);
        record.WriteInt(OwnerId);
        record.WriteBool(isCreatedByReceiver);
        record.WriteRaw(creationData);
    }

    public void WriteState(WireWriter record)
    {
        record.WriteInt(viewId);
        record.WriteInt(_sentStateNumber);
        record.WriteBytes(State);
    }
}
