using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>What a <see cref="Match"/> and its tests do inside one player's game.</summary>
internal static class MatchSide
{
    private static Line? _line;

    public static GameManager Battle => GameManager.Instance!;
    public static VehicleController Own => Battle.GetMyTankController()!;

    public static void Hold(string key) => ClientSide.Press(Enum.Parse<Key>(key));
    public static void LetGo(string key) => ClientSide.Release(Enum.Parse<Key>(key));
    public static bool IsInBattle() => GameManager.IsReady;
    public static bool IsStarted() => Battle.IsGameStarted;
    public static bool IsOver() => Battle.IsGameOver;
    public static bool IsAtResults() => Scenes.Name == AppConstant.SceneGameResults;
    public static bool IsAway() => GameNetManager.Instance!.IsReconnecting;
    public static INet LineTo(MemoryNet net) => _line = new(net);
    public static void CutConnection() => _line!.Cut();

    /// <summary>No connection can be made until it is mended.</summary>
    public static void BreakLine(bool isBroken) => _line!.IsBroken = isBroken;

    public static void HitEnemies(int hitPoints)
    {
        const int oneHit = 500; // that of a good rocket
        foreach (var enemy in Battle.GetEnemyLiveTank())
            for (var left = hitPoints; left > 0 && !enemy.IsDestroyed; left -= oneHit) Battle.LocalTankHitTank(Own, enemy, Math.Min(left, oneHit), engine_hitted: false);
    }

    public static void Connect((string Name, int Tank, MemoryNet Net, int Port, int Players) player)
    {
        var port = player.Port;
        (GameNetwork.Net, GameServer.HostsItself) = (LineTo(player.Net), () => port);
        Scenes.Root.Add(TestGame.BackEnd());
        UserSettings.Instance.PlayerName = player.Name;
        GameNetwork.SetupLobby(player.Name, player.Tank, WeaponOf(player.Tank), isPlatinum: false);
        Scenes.Root.Add(new Node("Door") { new Door(player.Players) });
        GameNetwork.ConnectToServer();
    }

    public static void InviteBot()
    {
        var tank = GameNetwork.TankId;
        if (double.IsNaN(GameNetwork.SecondsToBots(GameNetwork.Client.Room!))) GameNetwork.Client.Write(RoomKeys.BotsComeAt, GameNetwork.GetTime());
        GameNetwork.SetRoomAiPlayers(GameNetwork.Client.Room!, [GameNetwork.BuildAiPlayerName("Bot", tank, WeaponOf(tank))]);
    }

    public static void Announce() =>
        GameNetwork.SetRoomStartingList(GameNetwork.Client.Room!, new(GameNetwork.NetPlayerName, [.. GameNetwork.Client.Room!.Players.Select(static player => player.Name), .. GameNetwork.LobbyAiPlayers]));

    /// <summary>Sides face each other over 80 m, neighbours stand 12 m apart.</summary>
    public static void EnterBattle()
    {
        var list = StartingList.DeSerialize(GameNetwork.NetPlayerName, GameNetwork.Client.Room![GameNetwork.RoomParam_StartingList].Text);
        var id = list.GetPlayerId();
        (GameConfig.startingList, GameConfig.JoinedRoomName) = (list, GameNetwork.GetJoinedRoomName());
        GameConfig.Player = new()
        {
            ID = id, IsTeamA = list.IsPlayerInTeamA(id), OrderInTeam = list.GetPlayerOrderInTeam(id),
            TankId = GameNetwork.TankId, WeaponId = WeaponOf(GameNetwork.TankId), NickName = UserSettings.Instance.PlayerName,
        };
        GameConfig.AiPlayers.AddRange(GameNetwork.BotsToBring(GameNetwork.Client.Room, list));
        Yard.Ground(static (_, _) => 5);
        var places = new Node("Group");
        for (var i = 0; i < 7; i++)
        {
            places.Add(new Node($"AteamPos{i + 1}", at: new(500 + 12 * i, 5, 450)));
            places.Add(new Node($"BteamPos{i + 1}", at: new(500 + 12 * i, 5, 530), turn: new(0, 180, 0)));
        }
        Scenes.Root.Add(new Node("StartPositions") { new StartPositions { group = [places] }, places });
        Scenes.Root.Add(new Node("Camera") { new Camera { IsMain = true }, new PlayerCamera() });
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager(), new GameNetManager(), new RoomPropsManager(), new TankLodSpotManager() });
    }

    /// <summary>Each vehicle's driver, hit points, kills and shots, then its place and heading.</summary>
    public static string Seen() => string.Join(';', Battle.GetAllTankControllers().OrderBy(static tank => tank.PlayerId).Select(static tank => string.Create(CultureInfo.InvariantCulture,
        $"{tank.NickName} {tank.CurrentHP} {GameStats.Instance.GetPlayerStats(tank.PlayerId).Kills} {GameStats.Instance.GetPlayerStats(tank.PlayerId).Shots} {tank.Node.Position.X} {tank.Node.Position.Y} {tank.Node.Position.Z} {tank.Node.Angles.Y}")));

    private static int WeaponOf(int tankId) => TankManager.Instance.GetTank(tankId).DefaultPrimaryWeapon;

    /// <summary>Leads into the one room of the match.</summary>
    private sealed class Door(int players) : Component, IRoomListener
    {
        void IRoomListener.ConnectedToMaster()
        {
            if (!GameNetManager.IsReady) GameNetwork.Client.JoinOrCreate(new() { Name = "match", MaxPlayers = players, Properties = { [RoomKeys.StartingList] = "", [RoomKeys.HasBots] = 0, [RoomKeys.Level] = 2 } });
        }
    }

    /// <summary>Remembers the game's last connection.</summary>
    private sealed class Line(MemoryNet net) : INet
    {
        private const int Nowhere = 1;

        private ILink? _last;

        public bool IsBroken { get; set; }
        public ILink Listen(int port) => net.Listen(port);
        public ILink Connect(string address, int port, SignIn signIn) => _last = net.Connect(address, IsBroken ? Nowhere : port, signIn);
        public void Cut() => net.Cut(_last!);
    }
}
