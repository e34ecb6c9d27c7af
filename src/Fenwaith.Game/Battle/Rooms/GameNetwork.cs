using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The connection to the multiplayer server, and the room that the player is in.</summary>
public static partial class GameNetwork
{
    public const int MaxGamePlayers = AppConstant.MaxGamePlayers;
    private const string BetaNetVersion = "beta";

    private static RoomClient? _client;
    private static GameServerConnection? _connection;

    static GameNetwork() => GameHost.GameStarting += static () =>
    {
        Dispose();
        Net = null;
        IsOfflineGame = true;
    };

    /// <summary>The network transport. Tests replace it with an in-memory network.</summary>
    public static INet? Net { get; set; }

    /// <summary>Whether the battle is played without a server or other players, as in training.</summary>
    public static bool IsOfflineGame { get; set; } = true;

    public static string GameNetVersion => AppManager.IsBetaTesting ? BetaNetVersion : AppConstant.VersionNetWW2;

    public static RoomClient Client => _client ??= CreateClient();

    /// <summary>Finds and creates rooms.</summary>
    internal static RoomFinder Rooms => new(Client);

    /// <summary>The bots in the current room.</summary>
    internal static RoomBots Bots => new(Client);

    private static GameServerConnection Connection => _connection ??= new(Client);

    /// <summary>A vehicle's properties in the current room.</summary>
    /// <param name="playerId">The participant's number on the starting list.</param>
    internal static VehicleProperties GetVehicleProperties(int playerId) => new(Client, playerId);

    /// <summary>This client's number in its room. 0 outside rooms.</summary>
    public static int NetPlayerId => Client.Room?.LocalPlayer.Id ?? 0;

    /// <summary>Number of participants in the room, including bots.</summary>
    public static int RoomPlayerCount => Client.Room?.CountParticipants() ?? 0;

    /// <summary>
    /// Whether the connection uses the player's current name and latest login. The server soon closes connections with an older login.
    /// </summary>
    public static bool IsIdentityCurrent => GameServerConnection.IsIdentityCurrent(Client.SignIn);

    /// <summary>Seconds on the clock that all clients in a room share.</summary>
    public static double GetTime() => Client.ToSharedTime(Clock.RealTime);

    /// <summary>Returns a pseudorandom result that is the same on all clients. It depends only on the seed and the room's name.</summary>
    public static bool FlipCoin(int seed)
    {
        if (Client.Room is not { } room) return Dice.NextInteger(0, 2) == 0;
        var hash = (uint)seed;
        foreach (var character in room.Name) hash = (hash ^ character) * 16777619;
        return (hash >> 16 & 1) == 0;
    }

    /// <summary>Removes the objects of an earlier battle, and gives the player a record for the next one.</summary>
    public static void SetupLobby(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        NetObjects.RemoveAll(Client);
        SetNetPlayerName(nickName, tankId, weaponId, teamId, isPlatinum);
    }

    /// <summary>Connects to the game server, unless the client is already connected.</summary>
    internal static void Connect(ConnectRequest request)
    {
        IsOfflineGame = false;
        Connection.Connect(request);
    }

    /// <summary>Connects to the same pool of players as before: the normal one, or the one for slow connections.</summary>
    public static void Reconnect()
    {
        IsOfflineGame = false;
        Connection.Reconnect();
    }

    private static RoomClient CreateClient()
    {
        var client = new RoomClient(Net ??= new UdpNet()) { Log = Log.Info, ShouldHoldEvents = static () => Scenes.IsChanging };
        client.Instantiated += NetObjects.CreateNode;
        client.ConnectedToMaster += () => Preferences.Set(GameServerConnection.PreferredRegionSetting, client.Region);
        client.PlayerLeft += _ => new RoomBots(client).RemoveWithoutHost();
        client.ConnectFailed += RequestSignInRefusalReason;
        client.ConnectionLost += RequestSignInRefusalReason;
        RoomEvents.Forward(client);
        App.FrameStarting += static () => _client?.Step(Clock.RealTime);
        App.Quitting += Dispose;
        return client;
    }

    /// <summary>
    /// Asks the back end why the server refused the login. The refusal alone doesn't sign the player out, because an attacker on the
    /// network could forge it.
    /// </summary>
    private static void RequestSignInRefusalReason(ConnectionError cause)
    {
        if (cause == ConnectionError.SignInRefused) BackEndManager.Instance?.SignIn.AskWhyRefused();
    }

    private static void Dispose()
    {
        _client?.Dispose();
        _client = null;
        _connection = null;
    }
}
