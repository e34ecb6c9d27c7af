namespace Fenwaith.Net;

/// <summary>A client as the server knows it.</summary>
internal sealed class Session(int peer, string login, double since)
{
    private const double BytesPerSecond = 1024 * 1024, MaxBytes = 4 * BytesPerSecond;

    /// <summary>
    /// Limit for name changes. A client that comes from the menu into a battle needs a few names at once, and after that no more than one
    /// in this many seconds.
    /// </summary>
    private const double NameChangeBurst = 20, SecondsPerNameChange = 2;

    // A client that was disconnected for sending too much may connect again at once, so a new one may send less.
    private double _allowance = MaxBytes / 2, _refilledAt = since;
    private double _nameChangesUntil;

    public int Peer => peer;

    /// <summary>The login that the client has connected with. The connection is encrypted with that user's secret.</summary>
    public string Login => login;
    public double Since { get; } = since;

    /// <summary>Random id of this connection. After losing it, the client sends the id to get its place back.</summary>
    public long Connection { get; set; }
    public long PreviousConnection { get; set; }

    /// <summary>Empty until the client has said hello.</summary>
    public string Version { get; set; } = "";
    public string Name { get; set; } = "";

    /// <summary>Whether the client changes its name so often that no starting list would ever contain the current one.</summary>
    public bool ChangesNameTooOften => _nameChangesUntil > _refilledAt + NameChangeBurst * SecondsPerNameChange;

    /// <summary>Counts a name that others in the room have to learn, because the client has joined or changed its name.</summary>
    public void CountNameChange() => _nameChangesUntil = Math.Max(_nameChangesUntil, _refilledAt) + SecondsPerNameChange;

    /// <summary>The user who has signed in; null until that is known.</summary>
    public string? User { get; set; }
    public bool IsHost => SignIn.IsHost(login);

    public ServerRoom? Room { get; set; }
    public int Actor { get; set; }

    /// <summary>When the client last sent anything. A running game does so every second.</summary>
    public double LastMessageAt => _refilledAt;

    /// <summary>The player's side in a clan war, 1 or 2; 0 while it isn't known.</summary>
    public int Side { get; set; }

    /// <summary>When the client joined its room.</summary>
    public double JoinedRoomAt { get; set; }

    /// <summary>
    /// When the client last called everybody in the menu. It begins with the time of the connection, or a client could reconnect for each
    /// call to go first.
    /// </summary>
    public double LastMenuCallAt { get; set; } = since;

    /// <summary>Whether a call of this client to everybody in the menu is waiting for its turn.</summary>
    public bool HasQueuedMenuCall { get; set; }

    /// <summary>The objects that this client has asked to drive since they last changed owners.</summary>
    public HashSet<int> OwnershipRequests { get; } = [];

    /// <summary>
    /// The highest number of a state from this client. A new object's states have to be above it, so that late states of an older object
    /// aren't taken for them.
    /// </summary>
    public int NewestStateNumber { get; set; }

    /// <summary>The reliable and the unreliable message that are sent at the end of this step.</summary>
    public WireWriter Reliable { get; } = new();
    public WireWriter Unreliable { get; } = new();

    /// <summary>
    /// Whether the client has caused more traffic than it may. Bringing eleven bots into a full room takes a fifth of that.
    /// </summary>
    public bool IsOverTrafficLimit => _allowance < 0;

    public void RefillAllowance(double time)
    {
        _allowance = Math.Min(_allowance + (time - _refilledAt) * BytesPerSecond, MaxBytes);
        _refilledAt = time;
    }

    /// <summary>Charges the client for what the server has to read, search and send because of it.</summary>
    public void Pay(int bytes) => _allowance -= bytes;
}
