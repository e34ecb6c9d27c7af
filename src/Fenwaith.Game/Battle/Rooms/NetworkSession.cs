namespace Fenwaith.Game;

/// <summary>This client's connection to the multiplayer server, and the room that it is in. The game has a single session.</summary>
public sealed class NetworkSession
{
    /// <summary>Minimum estimate of the seconds until a frame processes an event that has arrived.</summary>
    private const float MinFrameDelaySeconds = 0.015f;

    private RoomClient? _client;
    private ClientIdentity? _identity;
    private GameServerConnection? _connection;

    /// <summary>The network transport. Tests replace it with an in-memory network.</summary>
    public INet? Transport { get; set; }

    /// <summary>Whether the battle is played without a server or other players, as in training.</summary>
    public bool IsOffline { get; set; } = true;
    public BattleRoster Roster { get; } = new();

    /// <summary>Exchanges messages with the server. Created on first use, but not connected by that.</summary>
    public RoomClient Client => _client ??= CreateClient();
    public Room? Room => Client.Room;

    /// <summary>Whether this is the one client in the room that acts on behalf of everyone.</summary>
    public bool IsMaster => Client.IsMaster;
    public double SharedTime => Client.ToSharedTime(Clock.RealTime);

    /// <summary>Estimated seconds until an event on another client arrives here and is processed, on average half a frame later.</summary>
    public float DelaySeconds => Client.PingMilliseconds / 1000f + MathF.Max(MinFrameDelaySeconds, Clock.Delta / 2);
    public int ParticipantCount => Room?.CountParticipants() ?? 0;

    // These have no state of their own, so a new one can be created for each use.
    internal RoomBots Bots => new(Client);
    internal SpawnRecords SpawnRecords => new(Roster, UserSettings.Instance, BotHostSettings.Current);

    internal ClientIdentity Identity =>
        _identity ??= new(UserManager.Instance.Nickname, BackEndManager.Session.Login, BotHostSettings.Current);

    private GameServerConnection Connection => _connection ??= new(Client, Identity, GamePropertiesManager.Current);
    internal VehicleProperties GetVehicle(int playerId) => new(Client, playerId);

    internal void Connect(ConnectRequest request)
    {
        IsOffline = false;
        Connection.Connect(request);
    }

    /// <inheritdoc cref="GameServerConnection.Reconnect"/>
    public void Reconnect()
    {
        IsOffline = false;
        Connection.Reconnect();
    }

    public void Disconnect() => Client.Disconnect();

    /// <summary>Removes the objects of an earlier battle, and gives the player a record for the next one.</summary>
    internal void PrepareForNextBattle(string playerRecord)
    {
        NetObjects.RemoveAll(Client);
        Client.PlayerName = playerRecord;
        Log.Info("NET name: " + Client.PlayerName);
    }

    internal void Reset()
    {
        Close();
        Transport = null;
        IsOffline = true;
        Roster.Reset();
    }

    private RoomClient CreateClient()
    {
        Transport ??= new UdpNet();
        var client = new RoomClient(Transport) { Log = Log.Info, ShouldHoldEvents = static () => Scenes.IsChanging };
        client.Instantiated += view => NetObjects.CreateNode(view, this);
        client.ConnectedToMaster += () => Preferences.Set(GameProperties.PreferredRegionSetting, client.Region);
        client.PlayerLeft += _ => Bots.RemoveWithoutHost();
        client.ConnectFailed += RequestSignInRefusalReason;
        client.ConnectionLost += RequestSignInRefusalReason;
        RoomEvents.Forward(client);
        App.FrameStarting += () => _client?.Step(Clock.RealTime);
        App.Quitting += Close;
        return client;
    }

    /// <summary>Asks the back end why the login was refused, because an attacker on the network could have forged the refusal.</summary>
    private static void RequestSignInRefusalReason(ConnectionError cause)
    {
        if (cause == ConnectionError.SignInRefused) BackEndManager.Instance?.SignIn.AskWhyRefused();
    }

    private void Close()
    {
        _client?.Dispose();
        _client = null;
        _identity = null;
        _connection = null;
    }
}
