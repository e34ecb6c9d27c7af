namespace Fenwaith.Net;

/// <summary>A networked object as the server keeps it.</summary>
internal sealed class RoomObject(int view, string maker, byte[] announcement)
{
    private byte[] _state = [];
    private int _stateLength;

    public int View => view;

    /// <summary>The user who made it and may have it back.</summary>
    public string Maker => maker;

    /// <summary>Path, pose and data, as they were sent.</summary>
    public byte[] Announcement => announcement;

    /// <summary>Whose vehicle it is; none outside battles.</summary>
    public Seat? Seat { get; set; }

    /// <summary>The player who drives it; 0 when that one is gone.</summary>
    public int Owner { get; set; }

    /// <summary>Who has driven it before, and until when.</summary>
    public (int Actor, double Until) Former { get; set; }

    /// <summary>The room's master may drive it while its maker is away.</summary>
    public bool IsBequeathed { get; set; }

    /// <summary>The owner's number of the newest state.</summary>
    public int NewestState { get; set; }

    /// <summary>
    /// The number under which the newest state went out. It goes on when the owner changes,
    /// so no client takes a new owner's states for old ones.
    /// </summary>
    public int StatesSent { get; set; }

    /// <summary>The newest state, for whoever comes later: its driver may be gone, and sends him no other.</summary>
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
