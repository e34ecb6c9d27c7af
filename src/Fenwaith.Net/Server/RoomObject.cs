namespace Fenwaith.Net;

/// <summary>A networked object as the server keeps it.</summary>
internal sealed class RoomObject(int view, string maker, byte[] announcement)
{
    private byte[] _state = [];
    private int _stateLength;

    public int ViewId => view;

    /// <summary>The user who created it and may take it back.</summary>
    public string Creator => maker;

    /// <summary>The template's path, position, rotation and data, as they were received.</summary>
    public byte[] CreationData => announcement;

    /// <summary>The participant whose vehicle it is; null outside battles.</summary>
    public Seat? Seat { get; set; }

    /// <summary>The number of the player who drives it; 0 when they have left.</summary>
    public int Owner { get; set; }

    /// <summary>The player who drove it before, and until when.</summary>
    public (int Actor, double Until) PreviousOwner { get; set; }

    /// <summary>Whether the room's master may drive it while its creator is away.</summary>
    public bool AllowsTakeover { get; set; }

    /// <summary>The owner's number for the newest state.</summary>
    public int NewestStateNumber { get; set; }

    /// <summary>
    /// The number under which the newest state was sent to clients. It goes on when the owner changes, so that clients don't take a new
    /// owner's states for old ones.
    /// </summary>
    public int SentStateNumber { get; set; }

    /// <summary>The newest state, for clients that join later. The driver may have left, and would never send them another one.</summary>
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
