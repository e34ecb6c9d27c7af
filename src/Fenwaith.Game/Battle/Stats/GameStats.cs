namespace Fenwaith.Game;

/// <summary>
/// Statistics of all players in the battle. They are kept until the next battle, for the results screen and for uploading them.
/// </summary>
public sealed partial class GameStats
{
    private readonly Dictionary<int, PlayerStats> playerStatsDict = [];

    static GameStats() => PlayerData.RegisterReset(static () =>
    {
        Instance.Reset();
        Instance.SetLobbyData(roomName: "", ping: 0);
    });

    /// <summary>The statistics of the current or last battle.</summary>
    public static GameStats Instance { get; } = new();

    public GameResultEnum GameResult { get; set; }

    /// <summary>Length of the battle in whole seconds.</summary>
    public int GameDuration { get; private set; }
    public float GameLoadingDuration { get; private set; }
    public float GameAvgFps { get; set; }

    /// <summary>The ping in milliseconds, as measured in the lobby.</summary>
    public int NetworkPing { get; private set; }
    public string RoomName { get; private set; } = "";

    /// <summary>Whether the battle counts for the player's account and earns rewards.</summary>
    public bool IsMyPlayerStatsValid { get; set; }
    public bool IsMyPlayerInTeamPlay { get; private set; }
    public bool HasToUploadToBackend { get; set; }
    public int TotalEnemiesHP { get; set; }

    /// <summary>The statistics of all players, by player id.</summary>
    public IReadOnlyDictionary<int, PlayerStats> PlayerStatsDict => playerStatsDict;

    public int TotalMyTeamKills => SumOverOwnTeam(static player => player.Kills);
    public bool HasMyTeamCapturedEnemyFlag => SumOverOwnTeam(static player => player.HasCapturedEnemyFlag ? 1 : 0) > 0;

    /// <summary>Clears everything but the ping and the room's name, which the lobby has already set for this battle.</summary>
    public void Reset()
    {
        IsMyPlayerStatsValid = IsMyPlayerInTeamPlay = HasToUploadToBackend = false;
        GameResult = GameResultEnum.NA;
        GameLoadingDuration = GameAvgFps = 0;
        GameDuration = TotalEnemiesHP = 0;
        playerStatsDict.Clear();
    }

    /// <param name="loadingSeconds">Seconds that it took to load the map. 0 if unknown.</param>
    internal void BeginBattle(bool isInPlatoon, float loadingSeconds)
    {
        Reset();
        IsMyPlayerInTeamPlay = isInPlatoon;
        GameLoadingDuration = loadingSeconds;
    }

    /// <param name="ping">Round-trip time to the server in milliseconds.</param>
    internal void SetLobbyData(string roomName, int ping)
    {
        RoomName = roomName;
        NetworkPing = ping;
    }

    public void RefreshPlayers(IReadOnlyList<VehicleController> vehicles)
    {
        TotalEnemiesHP = 0;
        foreach (var vehicle in vehicles)
        {
            if (vehicle.PlayerId >= 1 && !playerStatsDict.ContainsKey(vehicle.PlayerId))
            {
                Log.Info($"RegisterPlayer {vehicle.PlayerId} {vehicle.NickName}");
                Register(new(vehicle.PlayerId, vehicle.NickName, vehicle.TankId, vehicle.IsEnemy, vehicle.isMine, vehicle.IsPlatinum));
            }
            if (vehicle.IsEnemy) TotalEnemiesHP += vehicle.MaxHP;
        }
    }

    internal void Register(PlayerStats player) => playerStatsDict[player.PlayerId] = player;

    /// <summary>Adds an empty record for a player who lost the connection before any vehicle arrived.</summary>
    public void RegisterWithoutBattle()
    {
        var settings = UserSettings.Instance;
        Register(new(playerId: 0, settings.PlayerName, settings.SelectedTankId, isEnemy: false, isMine: true, isPlatinum: false));
    }

    /// <summary>Returns a player's statistics. For an unknown player, it returns an empty record that isn't stored.</summary>
    public PlayerStats GetPlayerStats(int playerId)
    {
        if (playerStatsDict.TryGetValue(playerId, out var player)) return player;
        if (!GameNetwork.IsOfflineGame) Log.Error($"No PlayerStat for playerId={playerId}");
        return new();
    }

    public PlayerStats GetMyPlayerStats()
    {
        foreach (var player in playerStatsDict.Values)
            if (player.IsMine) return player;
        return new();
    }

    public List<PlayerStats> GetMyTeamPlayers() => [.. playerStatsDict.Values.Where(static player => !player.IsEnemy)];

    public List<PlayerStats> GetMyTeamPlayersSortedByXP()
    {
        var players = GetMyTeamPlayers();
        players.Sort();
        return players;
    }

    public void PlayerHitEnemy(int playerId, int enemyLostHP)
    {
        var player = GetPlayerStats(playerId);
        player.Hits++;
        player.Damage += enemyLostHP;
    }

    /// <summary>Completes the statistics at the end of the battle, with the values stored in the room.</summary>
    public void GameIsOver(GameResultEnum result, float elapsedTime, float avgFps)
    {
        if (GameNetwork.Client.Room is { } room) RoomStatistics.ReadAll(room, this);
        GameResult = result;
        GameDuration = (int)elapsedTime;
        GameAvgFps = avgFps;
        HasToUploadToBackend = true;
    }

    private int SumOverOwnTeam(Func<PlayerStats, int> getValue)
    {
        var sum = 0;
        foreach (var player in playerStatsDict.Values)
            if (!player.IsEnemy) sum += getValue(player);
        return sum;
    }
}
