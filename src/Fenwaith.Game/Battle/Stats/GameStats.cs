namespace Fenwaith.Game;

/// <summary>Statistics of all players in the battle, kept until the next one for the results screen and the server.</summary>
public sealed partial class GameStats(NetworkSession network)
{
    /// <summary>Each player's statistics, by player id.</summary>
    private readonly Dictionary<int, PlayerStats> _players = [];

    // Clears the statistics when the game starts or another user signs in.
    static GameStats() => PlayerData.RegisterReset(static () =>
    {
        Instance.Reset();
        Instance.SetLobbyData(roomName: "", pingMilliseconds: 0);
    });

    /// <summary>The statistics of the current or last battle.</summary>
    public static GameStats Instance { get; } = new(GameNetwork.Session);

    /// <summary>NA until the battle has ended, and if the player left it.</summary>
    public GameResultEnum GameResult { get; set; }

    public int BattleSeconds { get; private set; }
    public string RoomName { get; private set; } = "";
    internal BattleParty Party { get; private set; }
    public bool IsInPlatoon => Party == BattleParty.Platoon;

    // How well the game ran
    public float LoadingSeconds { get; private set; } // 0 if unknown
    public float AverageFps { get; set; }
    public int PingMilliseconds { get; private set; } // as measured in the lobby

    /// <summary>Whether the battle counts for the player's account and earns rewards.</summary>
    public bool CountsForAccount { get; set; }

    /// <summary>Whether the statistics still have to be sent to the server.</summary>
    public bool HasToUploadToBackend { get; set; }

    /// <summary>Full hit points of all enemies. A player's share of the damage determines their reward.</summary>
    public int EnemyHitPoints { get; set; }
    public IReadOnlyDictionary<int, PlayerStats> Players => _players;

    public int TotalMyTeamKills => GetMyTeamPlayers().Sum(static player => player.Kills);
    public bool HasMyTeamCapturedEnemyFlag => GetMyTeamPlayers().Exists(static player => player.HasCapturedEnemyFlag);

    /// <summary>Clears everything but the ping and the room's name, which the lobby has already set for this battle.</summary>
    public void Reset()
    {
        Party = BattleParty.Alone;
        CountsForAccount = false;
        HasToUploadToBackend = false;
        GameResult = GameResultEnum.NA;
        LoadingSeconds = AverageFps = 0;
        BattleSeconds = EnemyHitPoints = 0;
        _players.Clear();
    }

    internal void BeginBattle(BattleParty party, float loadingSeconds)
    {
        Reset();
        Party = party;
        LoadingSeconds = loadingSeconds;
    }

    internal void SetLobbyData(string roomName, int pingMilliseconds)
    {
        RoomName = roomName;
        PingMilliseconds = pingMilliseconds;
    }

    /// <summary>Adds the players of vehicles that have just arrived, and counts the enemies' hit points again.</summary>
    public void RefreshPlayers(IReadOnlyList<VehicleController> vehicles)
    {
        EnemyHitPoints = 0;
        foreach (var vehicle in vehicles)
        {
            var isListed = vehicle.PlayerId >= 1; // ids on the starting list begin with 1
            if (isListed && !_players.ContainsKey(vehicle.PlayerId))
            {
                Log.Info($"RegisterPlayer {vehicle.PlayerId} {vehicle.NickName}");
                Register(new(
                    vehicle.PlayerId, vehicle.NickName, vehicle.TankId, vehicle.IsEnemy, vehicle.IsMine, vehicle.IsPlatinum));
            }
            if (vehicle.IsEnemy) EnemyHitPoints += vehicle.Health.Maximum;
        }
    }

    internal void Register(PlayerStats player) => _players[player.PlayerId] = player;

    /// <summary>Adds an empty record for a player who lost the connection before any vehicle arrived.</summary>
    public void RegisterWithoutBattle(UserSettings profile) =>
        Register(new(playerId: 0, profile.PlayerName, profile.SelectedTankId, isEnemy: false, isMine: true, isPlatinum: false));

    /// <summary>Returns a player's statistics. For an unknown player, it returns an empty record that isn't stored.</summary>
    public PlayerStats GetPlayerStats(int playerId)
    {
        if (_players.TryGetValue(playerId, out var player)) return player;
        if (!network.IsOffline) Log.Error($"No PlayerStat for playerId={playerId}");
        return new();
    }

    public PlayerStats GetMyPlayerStats()
    {
        foreach (var player in _players.Values)
            if (player.IsMine) return player;
        return new();
    }

    public List<PlayerStats> GetMyTeamPlayers() => [.. _players.Values.Where(static player => !player.IsEnemy)];

    /// <summary>The player's team, most experience first. Only call this after the battle, which decides the experience.</summary>
    public List<PlayerStats> GetMyTeamPlayersSortedByXP() => [.. GetMyTeamPlayers().Order()];

    internal void AddHit(int shooterId, int damage)
    {
        var shooter = GetPlayerStats(shooterId);
        shooter.Hits++;
        shooter.Damage += damage;
    }

    /// <summary>Completes the statistics at the end of the battle, with the values stored in the room.</summary>
    internal void Complete(GameResultEnum result, float battleSeconds, float averageFps)
    {
        if (network.Room is { } room) RoomStatistics.ReadAll(room, this);
        GameResult = result;
        BattleSeconds = (int)battleSeconds;
        AverageFps = averageFps;
        HasToUploadToBackend = true;
    }
}
