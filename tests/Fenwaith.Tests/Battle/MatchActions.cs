using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Actions and queries for tests with a <see cref="Match"/>. They run inside one player's game.</summary>
internal static class MatchActions
{
    private static Line? _network;

    public static GameManager Battle => GameManager.Instance!;
    public static VehicleController Own => Battle.GetMyTankController()!;

    public static void PressKey(string key) => ClientActions.Press(Enum.Parse<Key>(key));
    public static void ReleaseKey(string key) => ClientActions.Release(Enum.Parse<Key>(key));
    public static bool IsInBattle() => GameManager.IsReady;
    public static bool IsStarted() => Battle.IsGameStarted;
    public static bool IsOver() => Battle.IsGameOver;
    public static bool IsAtResults() => Scenes.Name == AppConstant.SceneGameResults;
    public static bool IsReconnecting() => GameNetManager.Instance!.IsReconnecting;
    public static INet WrapNetwork(MemoryNet net) => _network = new(net);
    public static void CutConnection() => _network!.CutConnection();

    /// <summary>Prevents new connections, or allows them again.</summary>
    public static void BlockConnections(bool isBroken) => _network!.IsBlocked = isBroken;

    public static void HitEnemies(int hitPoints)
    {
        const int oneHit = 500; // the damage of a rocket
        foreach (var enemy in Battle.GetEnemyLiveTank())
            for (var left = hitPoints; left > 0 && !enemy.IsDestroyed; left -= oneHit)
                Battle.LocalTankHitTank(Own, enemy, Math.Min(left, oneHit), engine_hitted: false);
    }

    public static void Connect((string Name, int Tank, MemoryNet Net, int Port, int Players) player)
    {
        var port = player.Port;
        GameNetwork.Net = WrapNetwork(player.Net);
        GameServer.GetLocalServerPort = () => port;
        Scenes.Root.Add(TestGame.BackEnd());
        UserSettings.Instance.PlayerName = player.Name;
        GameNetwork.SetupLobby(player.Name, player.Tank, WeaponOf(player.Tank), isPlatinum: false);
        Scenes.Root.Add(new Node("Door") { new RoomJoiner(player.Players) });
        GameNetwork.ConnectToServer();
    }

    public static void InviteBot()
    {
        var room = GameNetwork.Client.Room!;
        if (double.IsNaN(GameNetwork.SecondsToBots(room))) GameNetwork.Client.Write(RoomKeys.BotsComeAt, GameNetwork.GetTime());
        var tank = GameNetwork.TankId;
        GameNetwork.SetRoomAiPlayers(room, [GameNetwork.BuildAiPlayerName("Bot", tank, WeaponOf(tank))]);
    }

    public static void PublishStartingList()
    {
        var room = GameNetwork.Client.Room!;
        string[] records = [.. room.Players.Select(static player => player.Name), .. GameNetwork.LobbyAiPlayers];
        GameNetwork.SetRoomStartingList(room, new(GameNetwork.NetPlayerName, records));
    }

    /// <summary>Enters the battle on level ground. The two teams start 80 m apart, with 12 m between neighbouring vehicles.</summary>
    public static void EnterBattle()
    {
        var room = GameNetwork.Client.Room!;
        var list = StartingList.DeSerialize(GameNetwork.NetPlayerName, room[GameNetwork.RoomParam_StartingList].Text);
        var id = list.GetPlayerId();
        GameConfig.startingList = list;
        GameConfig.JoinedRoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.Player = new()
        {
            ID = id,
            IsTeamA = list.IsPlayerInTeamA(id),
            OrderInTeam = list.GetPlayerOrderInTeam(id),
            TankId = GameNetwork.TankId,
            WeaponId = WeaponOf(GameNetwork.TankId),
            NickName = UserSettings.Instance.PlayerName,
        };
        GameConfig.AiPlayers.AddRange(GameNetwork.BotsToSpawn(room, list));
        TestObjects.Ground(static (_, _) => 5);
        var places = new Node("Group");
        for (var i = 0; i < 7; i++)
        {
            places.Add(new Node($"AteamPos{i + 1}", at: new(500 + 12 * i, 5, 450)));
            places.Add(new Node($"BteamPos{i + 1}", at: new(500 + 12 * i, 5, 530), turn: new(0, 180, 0)));
        }
        Scenes.Root.Add(new Node("StartPositions") { new StartPositions { group = [places] }, places });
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
    public static string VehicleStates()
    {
        return string.Join(';', Battle.GetAllTankControllers().OrderBy(static tank => tank.PlayerId).Select(Describe));

        static string Describe(VehicleController tank)
        {
            var stats = GameStats.Instance.GetPlayerStats(tank.PlayerId);
            var place = tank.Node.Position;
            return string.Create(CultureInfo.InvariantCulture,
                $"{tank.NickName} {tank.CurrentHP} {stats.Kills} {stats.Shots} "
                + $"{place.X} {place.Y} {place.Z} {tank.Node.Angles.Y}");
        }
    }

    private static int WeaponOf(int tankId) => TankManager.Instance.GetTank(tankId).DefaultPrimaryWeapon;

    /// <summary>Joins the match's room, or creates it.</summary>
    private sealed class RoomJoiner(int players) : Component, IRoomListener
    {
        // On maps with flags, the server would reject the capture of a base.
        private static readonly int _mapWithBases = Maps.All.IndexOf(Maps.All.First(static map => !map.HasFlags));

        void IRoomListener.ConnectedToMaster()
        {
            if (GameNetManager.IsReady) return;
            GameNetwork.Client.JoinOrCreate(new()
            {
                Name = "match",
                MaxPlayers = players,
                Properties = { [RoomKeys.Map] = _mapWithBases, [RoomKeys.StartingList] = "", [RoomKeys.HasBots] = 0, [RoomKeys.Level] = 2 },
            });
        }
    }

    /// <summary>A network that can refuse new connections, and whose latest connection a test can cut.</summary>
    private sealed class Line(MemoryNet net) : INet
    {
        private const int UnusedPort = 1;

        private ILink? _lastLink;

        public bool IsBlocked { get; set; }
        public ILink Listen(int port) => net.Listen(port);
        public ILink Connect(string address, int port, SignIn signIn) =>
            _lastLink = net.Connect(address, IsBlocked ? UnusedPort : port, signIn);

        public void CutConnection() => net.Cut(_lastLink!);
    }
}
