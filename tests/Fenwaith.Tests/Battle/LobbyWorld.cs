using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Several complete games that meet in the lobby of one server in memory. Unless a test asks for the real maps, the maps have no terrain,
/// so that battles load immediately.
/// </summary>
internal sealed class LobbyWorld : IDisposable
{
    public const int Port = 9;

    /// <summary>
    /// The beginning of the error that games log because this server has no accounts. The games keep working without an account.
    /// </summary>
    public const string NoAccountsError = "IsExistNick.php error:";

    /// <summary>The beginnings of the errors that games log when a battle begins on a map without sounds and shells.</summary>
    public const string NoSoundsError = "LoadClip failed", NoShellsError = "CreateSceneNodeByPath cannot load";

    private const double FrameSeconds = 1 / 30.0;
    private const string BotHostKey = "for hosts";

    private readonly MemoryNet _net;
    private readonly List<Client> _games = [];
    private readonly bool _hasContent;
    private RoomServer? _server;

    /// <param name="hasBotHost">Whether the last client is a bot host instead of a player.</param>
    /// <param name="hasContent">Whether the games load the real maps, on which battles can be fought.</param>
    /// <param name="vehicleId">The vehicle that all players use in the first battle.</param>
    public LobbyWorld(int playerCount, bool hasBotHost = false, bool hasContent = false,
        double packetLoss = 0, double delaySeconds = 0.04, int seed = 0, string vehicleId = "")
    {
        _net = new(seed: 3 + seed) { Delay = delaySeconds, PacketLoss = packetLoss };
        _hasContent = hasContent;
        IsServerRunning = true;
        for (var number = 1; number <= playerCount; number++)
        {
            var hostKey = hasBotHost && number == playerCount ? BotHostKey : "";
            _games.Add(new(
                100 * seed + number, hasContent: hasContent, serverAddress: $"127.0.0.1:{Port}", hostKey: hostKey, vehicleName: vehicleId));
        }
        if (hasBotHost) EnterScene(playerCount - 1, LobbyActions.OpenBotHostMenu);
    }

    /// <summary>The server's log entries about messages that it refused. Unmodified games cause none.</summary>
    public List<string> Refusals { get; } = [];

    public double PacketLoss { set => _net.PacketLoss = value; }

    public Client this[int playerIndex] => _games[playerIndex];

    public bool IsServerRunning
    {
        set
        {
            _server?.Dispose();
            _server = !value ? null : new(_net.Listen(Port), new()
            {
                Accounts = new UncheckedAccounts(),
                HostKey = BotHostKey,
                GenerateRoomName = _net.GenerateRoomName,
                Log = Refusals.Add,
            });
        }
    }

    public void EnterLobby(int playerIndex) => EnterScene(playerIndex, LobbyActions.EnterLobby);

    /// <summary>Connects all players to the menu, and waits until the server expects no more friends to come online.</summary>
    public void MeetInMenu()
    {
        for (var playerIndex = 0; playerIndex < _games.Count; playerIndex++) EnterScene(playerIndex, LobbyActions.ConnectForMenu);
        Advance(1);
        foreach (var playerIndex in _games) playerIndex.Invoke(LobbyActions.JoinMenuRoom);
        Advance(BattleStart.OnlineGraceSeconds + 1, frameSeconds: 0.5);
    }

    /// <param name="nameIndex">The index of another player whose name to use. Null to use the player's own name.</param>
    public void EnterWarLobby(int playerIndex, int? nameIndex = null) => EnterScene(playerIndex, LobbyActions.EnterWarLobby, nameIndex);

    /// <summary>Ends the player's game, whether it is in the menu, the lobby or a battle.</summary>
    public void Quit(int playerIndex)
    {
        _games[playerIndex].Dispose();
        _games.RemoveAt(playerIndex);
    }

    private void EnterScene(int playerIndex, Action<int> enterScene, int? nameIndex = null)
    {
        _games[playerIndex].Invoke(LobbyActions.UseNetwork, _net);
        if (!_hasContent) _games[playerIndex].Invoke(LobbyActions.DefineScenes);
        _games[playerIndex].Invoke(enterScene, nameIndex ?? playerIndex);
    }

    public T[] QueryAll<T>(Func<T> query) => [.. _games.Select(game => game.Evaluate(query))];

    /// <param name="frozenPlayerIndex">The index of a player whose game is frozen during this time, or -1.</param>
    public void Advance(double seconds, int frozenPlayerIndex = -1, double frameSeconds = FrameSeconds)
    {
        for (var remainingSeconds = seconds; remainingSeconds > 1e-6; remainingSeconds -= frameSeconds)
        {
            _net.Now += frameSeconds;
            _server?.Step(_net.Now);
            for (var i = 0; i < _games.Count; i++)
                if (i != frozenPlayerIndex) _games[i].RunFrame(frameSeconds);
        }
    }

    /// <param name="playerIndex">The index of the player whose game is checked, or -1 to check all games.</param>
    public void AdvanceUntil(Func<bool> condition, double maxSeconds, int playerIndex = -1)
    {
        for (var elapsedSeconds = 0.0; !IsConditionMet(); elapsedSeconds += FrameSeconds)
        {
            if (elapsedSeconds >= maxSeconds)
                throw new TimeoutException($"The condition was not met within {maxSeconds} s: {DescribeGames()}");
            Advance(FrameSeconds);
        }

        bool IsConditionMet() => playerIndex < 0 ? QueryAll(condition).All(static isMet => isMet) : _games[playerIndex].Evaluate(condition);
        string DescribeGames() => string.Join(" / ", QueryAll(LobbyActions.DescribeGame));
    }

    public void Dispose()
    {
        foreach (var game in _games) game.Dispose();
        _server?.Dispose();
    }
}
