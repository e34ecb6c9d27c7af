namespace Fenwaith.Net;

/// <summary>The server's record of a networked object. Its owner controls it, and its creator may take it back.</summary>
/// <param name="description">The template's path, position, rotation and data. The server only passes these bytes on.</param>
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

    /// <summary>Whether anybody owns the object. Nobody does once its owner has left, until another client takes it over.</summary>
    public bool HasOwner => OwnerId != Nobody;

    /// <summary>The player from whom the object was taken over last, and when. Nobody until that happens.</summary>
    public (int PlayerId, double LostAt) PreviousOwner { get; private set; }

    /// <summary>Whether the room's master may take over the object while its creator is away.</summary>
    public bool AllowsTakeover { get; set; }

    /// <summary>The newest state, for clients that join later. The owner may have left by then and can't send another one.</summary>
    public ReadOnlySpan<byte> State => _state.AsSpan(0, _stateLength);

    /// <summary>Makes the object a participant's vehicle. If it is a bot's, another client may have to take it over.</summary>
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

    /// <param name="isCreatedByReceiver">Whether the receiving client's user created the object, during an earlier connection.</param>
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

/// <summary>Numbers an object's states for their receivers, so that the number keeps growing when the owner changes.</summary>
internal sealed class StateSequence(int newestOwnNumber)
{
    private const int MaxStep = 10; // how far one state can advance the number, which all owners share and none may exhaust

    private int _ownersNumber = newestOwnNumber;

    public int Number { get; private set; }

    /// <summary>Advances the number for a new state. Returns false if a newer one has already arrived.</summary>
    public bool TryAdvance(int ownersNumber)
    {
        if (ownersNumber <= _ownersNumber) return false;
        Number += Math.Min(ownersNumber - _ownersNumber, MaxStep);
        _ownersNumber = ownersNumber;
        return true;
    }

    public void ChangeOwner(int newestOwnNumber)
    {
        _ownersNumber = newestOwnNumber;
        // The object may jump, because the new owner sees it at a slightly different position. Skip some numbers, so that clients don't
        // take the jump for a very fast movement.
        Number += MaxStep;
    }
}
