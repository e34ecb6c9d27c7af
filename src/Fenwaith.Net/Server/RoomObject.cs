namespace Fenwaith.Net;

/// <summary>The server's record of a networked object.</summary>
internal sealed class RoomObject(int viewId, string creator, byte[] creationData)
{
    private byte[] _state = [];
    private int _stateLength;

    public int ViewId => viewId;

    /// <summary>The user who created the object and may take it back.</summary>
    public string Creator => creator;

    /// <summary>The template's path, position, rotation and data, as received from the creator.</summary>
    public byte[] CreationData => creationData;

    /// <summary>The participant whose vehicle this object is; null outside battles.</summary>
    public Participant? Participant { get; set; }

    /// <summary>Number of the player who drives the object; 0 if they have left.</summary>
    public int OwnerId { get; set; }

    /// <summary>The previous driver, and when they stopped driving the object.</summary>
    public (int PlayerId, double LostAt) PreviousOwner { get; set; }

    /// <summary>Whether the room's master may take over the object while its creator is away.</summary>
    public bool AllowsTakeover { get; set; }

    /// <summary>Sequence number that the owner gave to the newest state.</summary>
    public int NewestStateNumber { get; set; }

    /// <summary>
    /// Sequence number under which the newest state was sent to clients. It keeps increasing when the owner changes, so that clients don't
    /// mistake the new owner's states for old ones.
    /// </summary>
    public int SentStateNumber { get; set; }

    /// <summary>The newest state, for clients that join later. The driver may have left by then and can't send another one.</summary>
    public ReadOnlySpan<byte> State
    {
        get => _state.AsSpan(0, _stateLength);
        set
        {
            if (_state.Length < value.Length) _state = new byte[value.Length];
            value.CopyTo(_state);
            _stateLength = value.Length;
        }
    }
}
