namespace Fenwaith.Net;

/// <summary>The server's record of a connected client.</summary>
/// <param name="login">The login with whose secret the connection is encrypted.</param>
internal sealed class ClientSession(int peerId, string login, double connectedAt)
{
    private readonly NameChangeLimit _nameChanges = new();

    // ---- The connection ----

    public int PeerId => peerId;
    public double ConnectedAt { get; } = connectedAt;

    /// <summary>When the client last sent anything. A running game sends something every second.</summary>
    public double LastMessageAt { get; private set; } = connectedAt;

    /// <summary>Random id with which the client can get back into its room; 0 until its hello.</summary>
    public long ConnectionId { get; set; }

    /// <summary>The id of the connection that the client had before, on any server.</summary>
    public long PreviousConnectionId { get; set; }
    public bool HasSentHello => ConnectionId != 0;

    public string Version { get; set; } = ""; // the client's version; empty until its hello has arrived

    // ---- The player ----

    public string Login => login;

    /// <summary>Whether the client is a game without a player, which brings bots to waiting players.</summary>
    public bool IsBotHost => SignIn.IsBotHost(login);

    /// <summary>The name of the account that the login belongs to; null until the sign-in has been checked.</summary>
    public string? User { get; set; }

    /// <summary>The name that others see, in battles with the vehicle; see <see cref="PlayerNames"/>.</summary>
    public string Name { get; set; } = "";

    // ---- The room ----

    public ServerRoom? Room { get; private set; }
    public int PlayerId { get; private set; } // the client's id in its latest room
    public double JoinedRoomAt { get; private set; }

    /// <summary>The side of the player's clan in a war, once the server has looked it up.</summary>
    public BattleTeam WarTeam { get; set; }

    /// <summary>The objects that this client has requested to own since they last changed owners.</summary>
    public HashSet<int> RequestedViewIds { get; } = [];

    /// <summary>The highest number of any of the client's states. New objects ignore lower ones.</summary>
    public int NewestStateNumber { get; set; }

    // ---- The menu, see MenuCalls ----

    /// <summary>When the client last made a remote call to everybody in the menu, or connected.</summary>
    public double LastMenuCallAt { get; set; } = connectedAt;

    /// <summary>Whether a remote call from this client to everybody in the menu is queued.</summary>
    public bool HasQueuedMenuCall { get; set; }

    // ---- Traffic ----

    public WireWriter ReliableRecords { get; } = new();
    public WireWriter UnreliableRecords { get; } = new();
    public bool HasUnsentRecords => ReliableRecords.Length + UnreliableRecords.Length > 0;

    /// <summary>The limit for everything that the server reads, searches and sends because of the client.</summary>
    public TrafficLimit Traffic { get; } = new();

    /// <summary>Whether the name changes so often that a starting list may contain an older one.</summary>
    public bool ChangesNameTooOften => _nameChanges.IsExceeded(LastMessageAt);

    /// <summary>Notes that a message has arrived, and refills the traffic allowance.</summary>
    public void BeginMessage(double now)
    {
        Traffic.Refill(now - LastMessageAt);
        LastMessageAt = now;
    }

    /// <summary>Counts a name change, or joining a room, which sends the name to everybody in it.</summary>
    public void CountNameChange() => _nameChanges.Count(LastMessageAt);

    public void EnterRoom(ServerRoom room, int playerId, double now)
    {
        Room = room;
        PlayerId = playerId;
        JoinedRoomAt = now;
    }

    public void LeaveRoom()
    {
        Room = null;
        WarTeam = BattleTeam.None;
        RequestedViewIds.Clear();
    }

    public RoomObject? FindObject(int viewId) => Room?.Objects.GetValueOrDefault(viewId);

    /// <summary>Whether the client may use this name. Only bot hosts may use others than their own.</summary>
    public bool MayUseName(string name)
    {
        if (PlayerNames.CleanName(name) != name) return false;
        var teamOrPlatoon = PlayerNames.GetTeam(name);
        var isOwnName = PlayerNames.GetNick(name) == User && teamOrPlatoon >= 0;
        if (!isOwnName && !IsBotHost) return false;
        var mustNameTeam = WarTeam != BattleTeam.None && PlayerNames.IncludesVehicle(name);
        return !mustNameTeam || teamOrPlatoon == (int)WarTeam;
    }
}
