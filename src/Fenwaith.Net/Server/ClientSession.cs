namespace Fenwaith.Net;

/// <summary>The server's record of a connected client.</summary>
internal sealed class ClientSession(int peerId, string login, double connectedAt)
{
    private readonly TrafficLimit _traffic = new();
    private readonly NameChangeLimit _nameChanges = new();

    public int PeerId => peerId;

    /// <summary>The login that the client has connected with. The connection is encrypted with that user's secret.</summary>
    public string Login => login;
    public bool IsBotHost => SignIn.IsBotHost(login);
    public double ConnectedAt { get; } = connectedAt;

    /// <summary>When the client last sent anything. A running game sends something every second.</summary>
    public double LastMessageAt { get; private set; } = connectedAt;

    /// <summary>
    /// Random id of this connection. If the connection is lost, the client reconnects with this id to get back into its room.
    /// </summary>
    public long ConnectionId { get; set; }
    public long PreviousConnectionId { get; set; }
    public bool HasSentHello => ConnectionId != 0;

    /// <summary>The client's version; empty until its hello has arrived.</summary>
    public string Version { get; set; } = "";
    public string Name { get; set; } = "";

    /// <summary>The name of the signed-in user; null until the sign-in has been checked.</summary>
    public string? User { get; set; }

    public ServerRoom? Room { get; set; }
    public int PlayerId { get; set; }
    public double JoinedRoomAt { get; set; }

    /// <summary>The player's side in a clan war, 1 or 2; 0 if the player has none or it isn't known yet.</summary>
    public int WarSide { get; set; }

    /// <summary>Ids of the objects that this client has requested to own since they last changed owners.</summary>
    public HashSet<int> OwnershipRequests { get; } = [];

    /// <summary>
    /// The highest sequence number of any state update from this client. A new object ignores states with lower numbers, because they may
    /// be late updates of an earlier object.
    /// </summary>
    public int NewestStateNumber { get; set; }

    /// <summary>
    /// When the client last made a remote call to everybody in the menu, or when it connected if it hasn't made any. Calls from clients
    /// that have been silent for longer are sent first.
    /// </summary>
    public double LastLobbyCallTime { get; set; } = connectedAt;

    /// <summary>Whether a remote call from this client to everybody in the menu is queued.</summary>
    public bool HasQueuedLobbyCall { get; set; }

    /// <summary>Records for the next reliable message.</summary>
    public WireWriter ReliableRecords { get; } = new();

    /// <summary>Records for the next unreliable message.</summary>
    public WireWriter UnreliableRecords { get; } = new();
    public bool HasUnsentRecords => ReliableRecords.Length + UnreliableRecords.Length > 0;

    /// <summary>Whether the client has caused more traffic than allowed.</summary>
    public bool IsOverTrafficLimit => _traffic.IsExceeded;

    /// <summary>
    /// Whether the client changes its name more often than allowed. A starting list may then contain an older name, so the server
    /// identifies the player by nick.
    /// </summary>
    public bool ChangesNameTooOften => _nameChanges.IsExceeded(LastMessageAt);

    /// <summary>Notes that a message has arrived, and refills the traffic allowance for the time since the previous one.</summary>
    public void BeginMessage(double now)
    {
        _traffic.Refill(now - LastMessageAt);
        LastMessageAt = now;
    }

    /// <summary>Charges the client for everything that the server reads, searches and sends because of it.</summary>
    public void ChargeTraffic(int bytes) => _traffic.Use(bytes);

    /// <summary>
    /// Counts a name change towards the rate limit. Joining a room counts too, because the name is sent to everybody in it.
    /// </summary>
    public void CountNameChange() => _nameChanges.Count(LastMessageAt);

    /// <summary>
    /// Whether the client may use this name. Players must use their own nick and, in a clan war, the number of their side. Only bot hosts
    /// may use other nicks, and negative platoon numbers, which mark bots.
    /// </summary>
    public bool MayUseName(string name)
    {
        if (PlayerNames.CleanName(name) != name) return false;
        var isOwnName = IsBotHost || PlayerNames.GetNick(name) == User && PlayerNames.GetTeam(name) >= 0;
        return isOwnName && (WarSide == 0 || !PlayerNames.IsRecord(name) || PlayerNames.GetTeam(name) == WarSide);
    }
}
