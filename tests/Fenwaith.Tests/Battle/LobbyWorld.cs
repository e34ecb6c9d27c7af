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
    public const string NoAccounts = "IsExistNick.php error:";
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
        _net = new(seed: 3 + seed) { Delay = delaySeconds, Loss = packetLoss };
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

    public double Loss { set => _net.Loss = value; }

    public Client this[int player] => _games[player];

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

    public void EnterLobby(int player) => EnterScene(player, LobbyActions.EnterLobby);

    /// <summary>Connects all players to the menu, and waits until the server expects no more friends to come online.</summary>
    public void MeetInMenu()
    {
        for (var player = 0; player < _games.Count; player++) EnterScene(player, LobbyActions.ConnectForMenu);
        Advance(1);
        foreach (var player in _games) player.Invoke(LobbyActions.JoinMenuRoom);
        Advance(BattleStart.OnlineGraceSeconds + 1, frameSeconds: 0.5);
    }

    /// <param name="nameSource">The index of another player whose name to use. Null to use the player's own name.</param>
    public void EnterWarLobby(int player, int? nameSource = null) => EnterScene(player, LobbyActions.EnterWarLobby, nameSource);

    /// <summary>Ends the player's game, whether it is in the menu, the lobby or a battle.</summary>
    public void Quit(int player)
    {
        _games[player].Dispose();
        _games.RemoveAt(player);
    }

    private void EnterScene(int player, Action<int> enterScene, int? nameSource = null)
    {
        _games[player].Invoke(LobbyActions.UseNetwork, _net);
        if (!_hasContent) _games[player].Invoke(LobbyActions.DefineScenes);
        _games[player].Invoke(enterScene, nameSource ?? player);
    }

    public T[] Ask<T>(Func<T> query) => [.. _games.Select(game => game.Evaluate(query))];

    /// <param name="frozenPlayer">The index of a player whose game is frozen during this time, or -1.</param>
    public void Advance(double seconds, int frozenPlayer = -1, double frameSeconds = FrameSeconds)
    {
        for (var remainingSeconds = seconds; remainingSeconds > 1e-6; remainingSeconds -= frameSeconds)
        {
            _net.Now += frameSeconds;
            _server?.Step(_net.Now);
            for (var i = 0; i < _games.Count; i++)
                if (i != frozenPlayer) _games[i].RunFrame(frameSeconds);
        }
    }

    /// <param name="player">The index of the player whose game is checked, or -1 to check all games.</param>
    public void AdvanceUntil(Func<bool> condition, double maxSeconds, int player = -1)
    {
        for (var elapsedSeconds = 0.0; !IsConditionMet(); elapsedSeconds += FrameSeconds)
        {
            if (elapsedSeconds >= maxSeconds)
                throw new TimeoutException($"The condition was not met within {maxSeconds} s: {DescribeGames()}");
            Advance(FrameSeconds);
        }

        bool IsConditionMet() => player < 0 ? Ask(condition).All(static isMet => isMet) : _games[player].Evaluate(condition);
        string DescribeGames() => string.Join(" / ", Ask(LobbyActions.DescribeGame));
    }

    public void Dispose()
    {
        foreach (var game in _games) game.Dispose();
        _server?.Dispose();
    }
}
