using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Several complete games that meet in the rooms of a server in memory.</summary>
public sealed class GameRoomTests
{
    private const string VehicleDescription = "drives 10101 with 690 hit points, cannon 0|6|10|200.00|10|200|100|0|0|False|1|0.00";

    [Fact]
    public void Players_in_a_room_see_each_others_vehicles()
    {
        using var world = new RoomSimulation();
        world.Games[0].Invoke(ConnectToLobby, world.Net);
        world.Games.Advance(1);
        world.Games[0].Invoke(CreateDuel);
        world.Games[1].Invoke(ConnectToLobby, world.Net);
        world.Games.Advance(1);
        world.Games[1].Invoke(JoinDuel);
        world.Games.Advance(1);
        Assert.Equal((2, 2), (world.Games[0].Evaluate(CountPlayers), world.Games[1].Evaluate(CountPlayers)));

        world.Games[0].Invoke(StartBattle);
        world.Games.Advance(1);
        world.Games[0].Invoke(SpawnVehicle);
        world.Games.Advance(1);
        Assert.Equal($"Bo[ABC] {VehicleDescription}, here", world.Games[0].Evaluate(DescribeVehicle));
        Assert.Equal($"Bo[ABC] {VehicleDescription}, elsewhere", world.Games[1].Evaluate(DescribeVehicle));

        world.Games[1].Invoke(CleanUpBattle);
        world.Games.Advance(0.1);
        Assert.Equal("", world.Games[1].Evaluate(DescribeVehicle));
    }

    [Fact]
    public void Menu_opens_with_and_without_a_connection_to_the_shared_room()
    {
        using var world = new RoomSimulation();
        world.Games[0].Invoke(GoToMenu, world.Net);
        world.Games[1].Invoke(GoToMenu, world.EmptyNet);
        world.Games.Advance(2);
        Assert.Equal(
            (AppConstant.SceneMainMenu, ChatManager.allChatRoomName),
            (world.Games[0].Evaluate(GetSceneName), world.Games[0].Evaluate(GetRoomName)));
        world.Games.Advance(20);
        Assert.Equal((AppConstant.SceneMainMenu, ""), (world.Games[1].Evaluate(GetSceneName), world.Games[1].Evaluate(GetRoomName)));
    }

    [Fact]
    public void Bots_leave_with_their_host_and_another_host_can_join()
    {
        using var world = new RoomSimulation();
        world.Games[0].Invoke(ConnectToLobby, world.Net);
        world.Games[1].Invoke(ConnectToLobby, world.Net);
        world.Games.Advance(1);
        world.Games[0].Invoke(CreateRoom);
        world.Games.Advance(1);
        world.Games[0].Invoke(AddBots);
        world.Games.Advance(0.5);
        world.Games[1].Invoke(JoinRoom);
        world.Games.Advance(1);
        Assert.Equal((4, "1"), (world.Games[1].Evaluate(CountPlayers), world.Games[1].Evaluate(GetBotHostProperty)));
        Assert.Equal(1, world.Games[0].Evaluate(ChangeRecordAndGetNumber));

        world.Games[0].Invoke(Disconnect);
        world.Games.Advance(1);
        Assert.Equal((1, "0"), (world.Games[1].Evaluate(CountPlayers), world.Games[1].Evaluate(GetBotHostProperty)));
        Assert.Equal("p0", world.Games[1].Evaluate(FindFreeBotSlot));
    }

    [Fact]
    public void Bots_with_the_same_vehicle_as_the_player_do_not_get_the_players_upgrades()
    {
        using var world = new RoomSimulation();
        world.Games[0].Invoke(ConnectToLobby, world.Net);
        world.Games.Advance(1);
        world.Games[0].Invoke(CreateDuel);
        world.Games.Advance(1);
        world.Games[0].Invoke(SpawnUpgradedVehicleAndBot);
        var descriptions = world.Games[0].Evaluate(DescribeVehicles);
        Assert.DoesNotContain("Bo[ABC] drives 10101 with 690", descriptions, StringComparison.Ordinal);
        Assert.Contains($"Robo {VehicleDescription}, here", descriptions, StringComparison.Ordinal);
    }

    [Fact]
    public void Battles_can_use_a_different_server_region_than_the_menu()
    {
        using var world = new RoomSimulation();
        world.Games[0].Invoke(ConnectForMenu, world.Net);
        world.Games.Advance(1);
        Assert.Equal("eu", world.Games[0].Evaluate(GetRegion));
        world.Games[0].Invoke(Disconnect);
        world.Games.Advance(2);
        world.Games[0].Invoke(ConnectForBattle);
        world.Games.Advance(1);
        Assert.Equal("us", world.Games[0].Evaluate(GetRegion));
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
    private static int ChangeRecordAndGetNumber()
    {
        GameNetwork.SetNetPlayerName("Bo", 10101, 1010101, isPlatinum: false);
        return GameNetwork.NetPlayerId;
    }

    private static void ConnectForMenu(MemoryNet net)
    {
        UseNetwork(net);
        GamePropertiesManager.RestoreFromString("regionUS:1");
        GameNetwork.ConnectToServerAndJoinLobby("eu", GameNetwork.GameNetVersion);
    }

    private static void ConnectForBattle()
    {
        GamePropertiesManager.Current.ResetRegions();
        GameNetwork.ConnectToServer();
    }

    private static void Disconnect() => GameNetwork.DisconnectFromServer();
    private static string GetRegion() => GameNetwork.IsConnected ? GameNetwork.Client.Region : "";
    private static string? FindFreeBotSlot() => GameNetwork.Bots.FindFreeSlot();
    private static string? GetBotHostProperty() => GameNetwork.GetRoomProperty(GameNetwork.Client.Room!, RoomKeys.HasBotsKey);
    private static string GetSceneName() => Scenes.Name;
    private static string GetRoomName() => GameNetwork.GetJoinedRoomName();
    private static void CreateRoom() => GameNetwork.CreateRoom(12);
    private static void CreateDuel() => GameNetwork.CreateRoom("duel", isVisible: true, 2);
    private static void JoinDuel() => GameNetwork.Client.JoinRoom("duel");
    private static void StartBattle() => new BattleStarter(GameNetwork.Client, isClanWar: false).Start(GameNetwork.Client.Room!);
    private static void JoinRoom() => GameNetwork.Rooms.JoinRandom();
    private static void CleanUpBattle() => NetObjects.RemoveAll(GameNetwork.Client);
    private static int CountPlayers() => GameNetwork.RoomPlayerCount;

    private static void UseNetwork(MemoryNet net)
    {
        GameNetwork.Net = net;
        GameServer.Local = new(static () => RoomSimulation.Port);
        UserSettings.Instance.PlayerName = "Bo";
        UserSettings.Instance.ShortcutClan = "ABC";
    }

    private static void ConnectToLobby(MemoryNet net)
    {
        UseNetwork(net);
        Scenes.Root.Add(TestGame.CreateBackEnd());
        var path = Tanks.Get(10101).TemplatePath;
        Library.Add(path, new Template(static () => new Node("Vehicle") { new VehicleRecorder() }));
        new TankUpgrades(10101).PurchaseTank();
        GameNetwork.SetupLobby("Bo", 10101, 1010101, isPlatinum: false);
        GameNetwork.ConnectToServer();
    }

    private static void SpawnVehicle()
    {
        var player = new GCPlayer { NickName = "Bo", ID = 1, TankId = 10101, WeaponId = 1010101 };
        GameNetwork.InstantiateTank(player, new(1, 2, 3), Quaternion.Identity);
    }

    private static string DescribeVehicle() => Scenes.Find<VehicleRecorder>("Vehicle")?.Description ?? "";

    private static void SpawnUpgradedVehicleAndBot()
    {
        new TankUpgrades(10101).ProtectionLevel = UpgradePrices.MaxLevel;
        new WeaponUpgrades(1010101).WeaponLevel = UpgradePrices.MaxLevel;
        var boosters = $"{(int)BoosterId.AmmoAP},{(int)BoosterId.Armor1}//";
        UserSettings.Instance.daoManager.WriteString(VehicleKeys.GetBoostersKey(10101), boosters);
        var bot = new GCPlayer { NickName = "Robo", ID = 2, TankId = 10101, WeaponId = 1010101 };
        GameConfig.AiPlayers.Add(bot);
        SpawnVehicle();
        GameNetwork.InstantiateTank(bot, default, Quaternion.Identity);
    }

    private static string DescribeVehicles()
    {
        List<VehicleRecorder> recorders = [];
        Scenes.Root.GetBelow(recorders);
        return string.Join('\n', recorders.Select(static recorder => recorder.Description));
    }

    private static void GoToMenu(MemoryNet net)
    {
        UseNetwork(net);
        Scenes.Define(AppConstant.SceneLoading, static () => new("Way") { TestGame.CreateBackEnd(), new SceneLoadingManager() });
        Scenes.Define(AppConstant.SceneMainMenu, static () => new("Menu"));
        GameScenes.LoadMenu();
    }

    private sealed class VehicleRecorder : Component, INetObject
    {
        public string Description { get; private set; } = "";

        public void OnAttachedToView(NetView view)
        {
            var record = TankNetDto.Deserialize(view.CreationData[0].Bytes);
            var hitPoints = record.CurrentTankSettings.HP;
            var cannon = record.CurrentWeaponSettings.Serialize();
            var location = view.IsLocallyOwned ? "here" : "elsewhere";
            Description = $"{record.NickName} drives {record.TankId} with {hitPoints} hit points, cannon {cannon}, {location}";
        }
    }

    private sealed class RoomSimulation : IDisposable
    {
        public const int Port = 7;
        private readonly RoomServer _server;

        public RoomSimulation()
        {
            _server = new(Net.Listen(Port), new() { Accounts = new UncheckedAccounts() });
            Games = new(2)
            {
                BeforeFrame = time =>
                {
                    Net.Now = EmptyNet.Now = time;
                    _server.Step(time);
                },
            };
        }

        public MemoryNet Net { get; } = new(seed: 1) { Delay = 0.02 };

        /// <summary>A network without a server.</summary>
        public MemoryNet EmptyNet { get; } = new(seed: 2);
        public GameClients Games { get; }

        public void Dispose()
        {
            Games.Dispose();
            _server.Dispose();
        }
    }
}
