using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Several complete games that meet in the rooms of a server in memory.</summary>
public sealed class GameRoomTests
{
    private const string Vehicle = "drives 10101 with 690 hit points, cannon 0|6|10|200.00|10|200|100|0|0|False|1|0.00";

    [Fact]
    public void Players_in_a_room_see_each_others_vehicles()
    {
        using var world = new World();
        world.Games[0].Do(ConnectToLobby, world.Net);
        world.Games.Advance(1);
        world.Games[0].Do(CreateDuel);
        world.Games[1].Do(ConnectToLobby, world.Net);
        world.Games.Advance(1);
        world.Games[1].Do(JoinDuel);
        world.Games.Advance(1);
        Assert.Equal((2, 2), (world.Games[0].Ask(Count), world.Games[1].Ask(Count)));

        world.Games[0].Do(StartBattle);
        world.Games.Advance(1);
        world.Games[0].Do(Spawn);
        world.Games.Advance(1);
        Assert.Equal($"Bo[ABC] {Vehicle}, here", world.Games[0].Ask(VehicleState));
        Assert.Equal($"Bo[ABC] {Vehicle}, elsewhere", world.Games[1].Ask(VehicleState));

        world.Games[1].Do(CleanUpBattle);
        world.Games.Advance(0.1);
        Assert.Equal("", world.Games[1].Ask(VehicleState));
    }

    [Fact]
    public void Menu_opens_with_and_without_a_connection_to_the_shared_room()
    {
        using var world = new World();
        world.Games[0].Do(GoToMenu, world.Net);
        world.Games[1].Do(GoToMenu, world.EmptyNet);
        world.Games.Advance(2);
        Assert.Equal(
            (AppConstant.SceneMainMenu, ChatManager.allChatRoomName),
            (world.Games[0].Ask(GetSceneName), world.Games[0].Ask(GetRoomName)));
        world.Games.Advance(20);
        Assert.Equal((AppConstant.SceneMainMenu, ""), (world.Games[1].Ask(GetSceneName), world.Games[1].Ask(GetRoomName)));
    }

    [Fact]
    public void Bots_leave_with_their_host_and_another_host_can_join()
    {
        using var world = new World();
        world.Games[0].Do(ConnectToLobby, world.Net);
        world.Games[1].Do(ConnectToLobby, world.Net);
        world.Games.Advance(1);
        world.Games[0].Do(CreateRoom);
        world.Games.Advance(1);
        world.Games[0].Do(AddBots);
        world.Games.Advance(0.5);
        world.Games[1].Do(Join);
        world.Games.Advance(1);
        Assert.Equal((4, "1"), (world.Games[1].Ask(Count), world.Games[1].Ask(HasBotHost)));
        Assert.Equal(1, world.Games[0].Ask(NumberUnderNewRecord));

        world.Games[0].Do(Disconnect);
        world.Games.Advance(1);
        Assert.Equal((1, "0"), (world.Games[1].Ask(Count), world.Games[1].Ask(HasBotHost)));
        Assert.Equal("p0", world.Games[1].Ask(FindFreeBotSlot));
    }

    [Fact]
    public void Bots_with_the_same_vehicle_as_the_player_do_not_get_the_players_upgrades()
    {
        using var world = new World();
        world.Games[0].Do(ConnectToLobby, world.Net);
        world.Games.Advance(1);
        world.Games[0].Do(CreateDuel);
        world.Games.Advance(1);
        world.Games[0].Do(SpawnBestWithBot);
        var seen = world.Games[0].Ask(VehicleStates);
        Assert.DoesNotContain("Bo[ABC] drives 10101 with 690", seen, StringComparison.Ordinal);
        Assert.Contains($"Robo {Vehicle}, here", seen, StringComparison.Ordinal);
    }

    [Fact]
    public void Battles_can_use_a_different_server_region_than_the_menu()
    {
        using var world = new World();
        world.Games[0].Do(ConnectForMenu, world.Net);
        world.Games.Advance(1);
        Assert.Equal("eu", world.Games[0].Ask(Region));
        world.Games[0].Do(Disconnect);
        world.Games.Advance(2);
        world.Games[0].Do(ConnectForBattle);
        world.Games.Advance(1);
        Assert.Equal("us", world.Games[0].Ask(Region));
    }

    private static void AddBots()
    {
        var room = GameNetwork.Client.Room!;
        GameNetwork.SetRoomAiPlayer(room, "p0", GameNetwork.BuildAiPlayerName("Robo", 10101, 1010101));
        GameNetwork.SetRoomAiPlayer(room, "p1", GameNetwork.BuildAiPlayerName("Robert", 10101, 1010101));
        GameNetwork.CloseRoomForNewAiPlayers(room);
    }

    /// <summary>
    /// Gives the host a new player record, and returns its number in the room. The host's bots are assigned to it by this number.
    /// </summary>
    private static int NumberUnderNewRecord()
    {
        GameNetwork.SetNetPlayerName("Bo", 10101, 1010101, isPlatinum: false);
        return GameNetwork.NetPlayerId;
    }

    private static void ConnectForMenu(MemoryNet net)
    {
        Prepare(net);
        GamePropertiesManager.RestoreFromString("regionUS:1");
        GameNetwork.ConnectToServerAndJoinLobby("eu", GameNetwork.GameNetVersion);
    }

    private static void ConnectForBattle()
    {
        GamePropertiesManager.SetOverrideBestCloudServer();
        GameNetwork.ConnectToServer();
    }

    private static void Disconnect() => GameNetwork.DisconnectFromServer();
    private static string Region() => GameNetwork.IsConnected ? GameNetwork.Client.Region : "";
    private static string? FindFreeBotSlot() => GameNetwork.GetFreeRoomAiPlayerParam();
    private static string? HasBotHost() => GameNetwork.GetRoomProperty(GameNetwork.Client.Room!, GameNetwork.RoomParam_IsAiPlayer);
    private static string GetSceneName() => Scenes.Name;
    private static string GetRoomName() => GameNetwork.GetJoinedRoomName();
    private static void CreateRoom() => GameNetwork.CreateRoom(12);
    private static void CreateDuel() => GameNetwork.CreateRoom("duel", isVisible: true, 2);
    private static void JoinDuel() => GameNetwork.JoinPrivateRoom("duel");
    private static void StartBattle() => GameNetwork.StartBattle(GameNetwork.Client.Room!);
    private static void Join() => GameNetwork.JoinRandomRoom();
    private static void CleanUpBattle() => GameNetwork.PreviousGameCleanUp();
    private static int Count() => GameNetwork.RoomPlayerCount;

    private static void Prepare(MemoryNet net)
    {
        GameNetwork.Net = net;
        GameServer.GetLocalServerPort = static () => World.Port;
        UserSettings.Instance.PlayerName = "Bo";
        UserSettings.Instance.ShortcutClan = "ABC";
    }

    private static void ConnectToLobby(MemoryNet net)
    {
        Prepare(net);
        Scenes.Root.Add(TestGame.BackEnd());
        var path = TankManager.Instance.ResolveTankResourcePathById(10101);
        Library.Add(path, new Template(static () => new Node("Vehicle") { new Driver() }));
        new TankUpgrades(10101).PurchaseTank();
        GameNetwork.SetupLobby("Bo", 10101, 1010101, isPlatinum: false);
        GameNetwork.ConnectToServer();
    }

    private static void Spawn()
    {
        var own = new GCPlayer { NickName = "Bo", ID = 1, TankId = 10101, WeaponId = 1010101 };
        GameNetwork.InstantiateTank(own, new(1, 2, 3), Quaternion.Identity);
    }

    private static string VehicleState() => Scenes.Find<Driver>("Vehicle")?.Description ?? "";

    private static void SpawnBestWithBot()
    {
        new TankUpgrades(10101).ProtectionLevel = UpgradePrices.MaxLevel;
        new WeaponUpgrades(1010101).WeaponLevel = UpgradePrices.MaxLevel;
        var boosters = $"{(int)BoosterId.AmmoAP},{(int)BoosterId.Armor1}//";
        UserSettings.Instance.daoManager.WriteString(BoosterManagerUUI.DaoKey(10101), boosters);
        var bot = new GCPlayer { NickName = "Robo", ID = 2, TankId = 10101, WeaponId = 1010101 };
        GameConfig.AiPlayers.Add(bot);
        Spawn();
        GameNetwork.InstantiateTank(bot, default, Quaternion.Identity);
    }

    private static string VehicleStates()
    {
        List<Driver> all = [];
        Scenes.Root.GetBelow(all);
        return string.Join('\n', all.Select(static driver => driver.Description));
    }

    private static void GoToMenu(MemoryNet net)
    {
        Prepare(net);
        Scenes.Define(AppConstant.SceneLoading, static () => new("Way") { TestGame.BackEnd(), new SceneLoadingManager() });
        Scenes.Define(AppConstant.SceneMainMenu, static () => new("Menu"));
        AppManager.LoadMenuScene();
    }

    private sealed class Driver : Component, INetObject
    {
        public string Description { get; private set; } = "";

        public void Joined(NetView view)
        {
            var record = TankNetDto.Deserialize(view.Data[0].Bytes);
            var hitPoints = record.CurrentTankSettings.HP;
            var cannon = record.CurrentWeaponSettings.Serialize();
            var place = view.IsLocallyOwned ? "here" : "elsewhere";
            Description = $"{record.NickName} drives {record.TankId} with {hitPoints} hit points, cannon {cannon}, {place}";
        }
    }

    private sealed class World : IDisposable
    {
        public const int Port = 7;
        private readonly RoomServer _server;

        public World()
        {
            _server = new(Net.Listen(Port), new() { Accounts = new UncheckedAccounts() });
            Games = new(2)
            {
                BetweenFrames = now =>
                {
                    Net.Now = EmptyNet.Now = now;
                    _server.Step(now);
                },
            };
        }

        public MemoryNet Net { get; } = new(seed: 1) { Delay = 0.02 };

        /// <summary>A network without a server.</summary>
        public MemoryNet EmptyNet { get; } = new(seed: 2);
        public Clients Games { get; }

        public void Dispose()
        {
            Games.Dispose();
            _server.Dispose();
        }
    }
}
