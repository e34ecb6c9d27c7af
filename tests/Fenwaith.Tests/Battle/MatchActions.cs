using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Actions and queries for tests with a <see cref="Match"/>. They run inside one player's game.</summary>
internal static class MatchActions
{
    private static InterruptibleNetwork? _network;

    public static GameManager Battle => GameManager.Instance!;
    public static VehicleController OwnVehicle => Battle.Vehicles.Own!;

    public static void PressKey(string key) => ClientActions.PressKey(Enum.Parse<Key>(key));
    public static void ReleaseKey(string key) => ClientActions.ReleaseKey(Enum.Parse<Key>(key));
    public static bool IsInBattle() => GameManager.IsReady;
    public static bool IsStarted() => Battle.IsGameStarted;
    public static bool IsOver() => Battle.IsGameOver;
    public static bool IsAtResults() => Scenes.Name == AppConstant.SceneGameResults;
    public static bool IsReconnecting() => GameNetManager.Instance!.IsReconnecting;
    public static INet WrapNetwork(MemoryNet net) => _network = new(net);
    public static void CutConnection() => _network!.CutConnection();

    /// <summary>Prevents new connections, or allows them again.</summary>
    public static void BlockConnections(bool isBlocked) => _network!.IsBlocked = isBlocked;

    public static void HitEnemies(int hitPoints)
    {
        const int damagePerHit = 500; // the damage that one rocket deals
        foreach (var enemy in Battle.Vehicles.FindLivingEnemies())
            for (var remainingDamage = hitPoints; remainingDamage > 0 && !enemy.IsDestroyed; remainingDamage -= damagePerHit)
                Battle.Damage.HitByLocalVehicle(OwnVehicle, enemy, Math.Min(remainingDamage, damagePerHit), isEngineHit: false);
    }

    public static void Connect((string Name, int TankId, MemoryNet Net, int Port, int PlayerCount) player)
    {
        var port = player.Port;
        GameNetwork.Net = WrapNetwork(player.Net);
        GameServer.Local = new(() => port);
        Scenes.Root.Add(TestGame.CreateBackEnd());
        UserSettings.Instance.PlayerName = player.Name;
        GameNetwork.SetupLobby(player.Name, player.TankId, GetWeaponId(player.TankId), isPlatinum: false);
        Scenes.Root.Add(new Node("Door") { new RoomJoiner(player.PlayerCount) });
        GameNetwork.ConnectToServer();
    }

    public static void InviteBot()
    {
        var room = GameNetwork.Client.Room!;
        if (room.GetSecondsToBots() == null) GameNetwork.Client.Write(RoomKeys.BotsJoinAt, GameNetwork.GetTime());
        var tankId = ParticipantRecord.Parse(GameNetwork.NetPlayerName).VehicleId;
        GameNetwork.Bots.Add(room, [GameNetwork.BuildAiPlayerName("Bot", tankId, GetWeaponId(tankId))]);
    }

    public static void PublishStartingList()
    {
        var room = GameNetwork.Client.Room!;
        string[] records = [.. room.Players.Select(static player => player.Name), .. GameNetwork.Bots.Records];
        GameNetwork.SetRoomStartingList(room, new(GameNetwork.NetPlayerName, records));
    }

    /// <summary>Enters the battle on level ground. The two teams start 80 m apart, with 12 m between neighbouring vehicles.</summary>
    public static void EnterBattle()
    {
        var room = GameNetwork.Client.Room!;
        var startingList = StartingList.DeSerialize(GameNetwork.NetPlayerName, room[RoomKeys.StartingList].Text);
        var id = startingList.GetPlayerId();
        GameConfig.startingList = startingList;
        GameConfig.JoinedRoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.Player = new()
        {
            ID = id,
            IsTeamA = startingList.IsPlayerInTeamA(id),
            OrderInTeam = startingList.GetPlayerOrderInTeam(id),
            TankId = ParticipantRecord.Parse(GameNetwork.NetPlayerName).VehicleId,
            WeaponId = GetWeaponId(ParticipantRecord.Parse(GameNetwork.NetPlayerName).VehicleId),
            NickName = UserSettings.Instance.PlayerName,
        };
        GameConfig.AiPlayers.AddRange(new SpawnDuties(room).FindOwnBots(startingList));
        TestObjects.AddTerrain(static (_, _) => 5);
        var startPositions = new Node("Group");
        for (var i = 0; i < 7; i++)
        {
            startPositions.Add(new Node($"AteamPos{i + 1}", position: new(500 + 12 * i, 5, 450)));
            startPositions.Add(new Node($"BteamPos{i + 1}", position: new(500 + 12 * i, 5, 530), rotation: new(0, 180, 0)));
        }
        Scenes.Root.Add(new Node("StartPositions") { new StartPositions { group = [startPositions] }, startPositions });
        Scenes.Root.Add(new Node("Camera") { new Camera { IsMain = true }, new PlayerCamera() });
        Scenes.Root.Add(new Node("GameManager")
        {
            new GameManager(),
            new QualityManager(),
            new GameNetManager(),
            new RoomPropsManager(),
            new TankLodSpotManager(),
        });
    }

    /// <summary>Describes each vehicle: its player's name, hit points, kills and shots, then its position and heading.</summary>
    public static string DescribeVehicles()
    {
        return string.Join(';', Battle.Vehicles.All.OrderBy(static vehicle => vehicle.PlayerId).Select(DescribeVehicle));

        static string DescribeVehicle(VehicleController vehicle)
        {
            var stats = GameStats.Instance.GetPlayerStats(vehicle.PlayerId);
            var position = vehicle.Node.Position;
            return string.Create(CultureInfo.InvariantCulture,
                $"{vehicle.NickName} {vehicle.CurrentHP} {stats.Kills} {stats.Shots} "
                + $"{position.X} {position.Y} {position.Z} {vehicle.Node.Angles.Y}");
        }
    }

    private static int GetWeaponId(int tankId) => Tanks.Get(tankId).DefaultPrimaryWeapon;

    /// <summary>Joins the match's room, or creates it.</summary>
    private sealed class RoomJoiner(int playerCount) : Component, IRoomListener
    {
        // Selects a map with bases. On a map with flags, the server would reject the capture of a base.
        private static readonly int _baseMapIndex = Maps.All.IndexOf(Maps.All.First(static map => !map.HasFlags));

        void IRoomListener.OnConnectedToMaster()
        {
            if (GameNetManager.IsReady) return;
            GameNetwork.Client.JoinOrCreateRoom(new()
            {
                Name = "match",
                MaxPlayers = playerCount,
                Properties =
                {
                    [RoomKeys.Map] = _baseMapIndex,
                    [RoomKeys.StartingList] = "",
                    [RoomKeys.HasBotsKey] = 0,
                    [RoomKeys.Level] = 2,
                },
            });
        }
    }

    /// <summary>A network that can refuse new connections, and whose latest connection a test can cut.</summary>
    private sealed class InterruptibleNetwork(MemoryNet net) : INet
    {
        private const int UnusedPort = 1;

        private ILink? _lastConnection;

        public bool IsBlocked { get; set; }
        public ILink Listen(int port) => net.Listen(port);
        public ILink Connect(string address, int port, SignIn signIn) =>
            _lastConnection = net.Connect(address, IsBlocked ? UnusedPort : port, signIn);

        public void CutConnection() => net.CutConnections(_lastConnection!);
    }
}
