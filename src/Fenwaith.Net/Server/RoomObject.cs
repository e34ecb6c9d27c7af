namespace Fenwaith.Net;

/// <summary>A networked object on the server, such as a vehicle: who controls it, and its newest state.</summary>
/// <param name="description">The template's path, position, rotation and data, which the server only passes on.</param>
internal sealed class RoomObject(int viewId, ClientSession creator, byte[] description)
{
    private const int Nobody = 0; // stands for a missing owner, in place of a player's id

    private readonly StateSequence _stateSequence = new(creator.NewestStateNumber);
    private byte[] _state = [];
    private int _stateLength;

    public int ViewId => viewId;
    public string Creator { get; } = creator.User!;

    /// <summary>The participant whose vehicle this object is; null outside battles.</summary>
    public Participant? Participant { get; private set; }
    public int OwnerId { get; private set; } = creator.PlayerId;

    /// <summary>Whether anybody owns the object. Nobody does after its owner has left.</summary>
    public bool HasOwner => OwnerId != Nobody;

    /// <summary>The player from whom the object was taken over last, and when. Nobody until that happens.</summary>
    public (int PlayerId, double LostAt) PreviousOwner { get; private set; }

    /// <summary>Whether the room's master may take over the object while its creator is away.</summary>
    public bool AllowsTakeover { get; set; }

    /// <summary>The newest state, for clients that join later. The owner may have left by then.</summary>
    public ReadOnlySpan<byte> State => _state.AsSpan(0, _stateLength);

    /// <summary>Makes the object a participant's vehicle. Others may take over a bot's vehicle.</summary>
    public void AssignTo(Participant participant)
    {
        Participant = participant;
        AllowsTakeover = participant.IsBot;
    }

    /// <summary>Stores a state from the owner. Returns false if a newer one has already arrived.</summary>
    public bool TryUpdateState(ReadOnlySpan<byte> state, int number)
    {
        if (!_stateSequence.TryAdvance(number)) return false;
        if (_state.Length < state.Length) _state = new byte[state.Length];
        state.CopyTo(_state);
        _stateLength = state.Length;
        return true;
    }

    public void RemoveOwner() => OwnerId = Nobody;

    public void ChangeOwner(ClientSession newOwner, double now)
    {
        PreviousOwner = (OwnerId, now);
        OwnerId = newOwner.PlayerId;
        _stateSequence.ChangeOwner(newOwner.NewestStateNumber);
    }

    /// <param name="isCreatedByReceiver">Whether the receiver created the object, during an earlier connection.</param>
    public void WriteDescription(WireWriter record, bool isCreatedByReceiver)
    {
        record.WriteInt(viewId);
        record.WriteInt(OwnerId);
        record.WriteBool(isCreatedByReceiver);
        record.Append(description);
    }

    public void WriteState(WireWriter record)
    {
        record.WriteInt(viewId);
        record.WriteInt(_stateSequence.Number);
        record.WriteBytes(State);
    }
}

/// <summary>Numbers an object's states for their receivers. The number grows even when the owner changes.</summary>
/// <param name="newestOwnerNumber">The highest number of any state that the owner has sent so far.</param>
internal sealed class StateSequence(int newestOwnerNumber)
{
    /// <summary>How far one state can advance the number, so that no owner can use up all numbers.</summary>
    private const int MaxStep = 10;

    private int _newestOwnerNumber = newestOwnerNumber;

    /// <summary>The number that receivers get with the newest state.</summary>
    public int Number { get; private set; }

    /// <summary>Advances the number for a new state. Returns false if a newer one has already arrived.</summary>
    public bool TryAdvance(int ownerNumber)
    {
        if (ownerNumber <= _newestOwnerNumber) return false;
        Number += Math.Min(ownerNumber - _newestOwnerNumber, MaxStep);
        _newestOwnerNumber = ownerNumber;
        return true;
    }

    public void ChangeOwner(int newestOwnerNumber)
    {
        _newestOwnerNumber = newestOwnerNumber;
        // The object may jump, because the new owner sees it at a slightly different position. Skip some numbers, so
        // that clients don't take the jump for a very fast movement.
        Number += MaxStep;
    }
}
