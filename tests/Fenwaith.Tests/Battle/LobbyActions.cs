using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Actions and queries for tests with a <see cref="LobbyWorld"/>. They run inside one player's game.</summary>
internal static class LobbyActions
{
    private const string WarRoom = "War";

    private static readonly string[] _names = ["Ann", "Bob", "Cid", "Dan", "Eve", "Fay", "Gus"];

    public static bool IsInBattle() => AppConstant.SceneGames.Contains(Scenes.Name);

    /// <summary>Whether players and bots have taken all slots of the room, so that the battle is about to begin.</summary>
    public static bool IsFull() => GameNetwork.RoomPlayerCount == GameNetwork.MaxGamePlayers;

    /// <summary>Whether the game has left the lobby and is loading the menu.</summary>
    public static bool IsBackInMenu() => Scenes.Name == AppConstant.SceneLoading;

    public static bool HasOtherPlayers() => GameNetwork.Client.Room is { Others.Count: > 0 };

    public static void Prepare(MemoryNet net) => GameNetwork.Net = MatchActions.WrapNetwork(net);

    public static void EnterLobby(int player)
    {
        UserSettings.Instance.PlayerName = _names[player];
        GameNetwork.DisconnectFromServer(); // the game always does this before it opens the lobby
        AppManager.LoadLobbyScene();
    }

    public static void ConnectToMenu(int player)
    {
        UserSettings.Instance.PlayerName = _names[player];
        GameNetwork.ConnectToServerAndJoinLobby();
    }

    public static void EnterMenu() => GameNetwork.Client.JoinOrCreate(new() { Name = ChatManager.allChatRoomName });

    /// <summary>Enters the lobby of a clan war. All players fight for the same clan.</summary>
    public static void EnterWarLobby(int player)
    {
        TeamPlay.IsBrigadeWar = true;
        TeamPlay.BrigadeWarID = 1;
        TeamPlay.BrigadeRoomName = WarRoom;
        EnterLobby(player);
    }

    public static bool IsBattleAboutToStart() =>
        GameNetManager.Instance is { IsGameStartCountDownActivated: true } battle && battle.GetStartCountDown() < 1;
    public static bool HasWon() => GameStats.Instance.GameResult == GameResultEnum.Victory;
    public static bool IsInWarRoom() => GameNetwork.GetJoinedRoomName() == WarRoom;
    public static bool CanEnterWar() => TeamPlay.CanRejoinWar;
    public static bool ShowsSideFull() => LobbyManageruUI.Instance?.lobbyPanel.Headline.Text == Words.ClanTeamIsFull;
    public static bool ShowsWaitingForPlayers() => LobbyManageruUI.Instance?.lobbyPanel.Headline.Text == Words.WaitingForPlayers;
    public static bool ShowsMateMissing() =>
        LobbyManageruUI.Instance?.lobbyPanel.Headline.Text == Words.TeammateMissing.With(TrustedPlayers.Mate);
    public static bool ShowsPlatoonAdvice() => LobbyManageruUI.Instance?.lobbyPanel.Advice?.IsOn == true;
    public static float SecondsLeft() =>
        float.Parse(LobbyManageruUI.Instance!.lobbyPanel.Time.Text[^2..], CultureInfo.InvariantCulture);
    public static bool HasNoRoom() => GameNetwork.Client.Room == null;

    /// <summary>Opens the menu as a bot host: a game without a player, which only provides bots.</summary>
    public static void EnterAsBotHost(int player)
    {
        MenuAiManager.IsActiveAI = true;
        AppManager.LoadMenuScene();
    }

    public static void DefineScenes()
    {
        foreach (var tank in Tanks.All)
            Library.Add(tank.TemplatePath, new Template(static () => new Node("Vehicle", tag: "Tank")));
        foreach (var map in AppConstant.SceneGames) Scenes.Define(map, Map);
        Scenes.Define(AppConstant.SceneLobby, Lobby);
        Scenes.Define(AppConstant.SceneLoading, static () => new("Way"));
        Scenes.Define(AppConstant.SceneMenuAI, HostMenu);
        Scenes.Define(AppConstant.SceneLobbyAI, HostLobby);
    }

    /// <summary>Starts the battle without waiting for other players.</summary>
    public static void StartAlone()
    {
        var own = GameNetwork.NetPlayerName;
        GameNetwork.SetRoomStartingList(GameNetwork.Client.Room!, new(own, [own]));
    }

    /// <summary>Leaves the lobby scene, but stays in the room.</summary>
    public static void LeaveLobbyScene()
    {
        Scenes.Define("Way", static () => new("Way"));
        Scenes.Load("Way");
    }

    public static void JoinPlatoon() => TeamPlay.TeamPlayId = 7;

    public static void JoinPlatoonWith(int mate)
    {
        JoinPlatoon();
        TrustedPlayers.Mate = _names[mate];
    }

    public static bool IsInRoom() => GameNetwork.Client.Room != null;

    /// <summary>Simulates a reconnect to a room that has filled up in the meantime.</summary>
    public static void SimulateFullRoom() => ((IRoomListener)LobbyManageruUI.Instance!).JoinFailed(RoomFailure.Full, "");

    public static void EnterWithPlatoon()
    {
        JoinPlatoon();
        AppManager.LoadLobbyScene();
    }

    /// <summary>Switches to the name used in the menu, like a platoon member whose lobby hasn't opened yet.</summary>
    public static void UseMenuName() => GameNetwork.Client.PlayerName = UserSettings.Instance.PlayerName;
    public static void Leave() => LobbyManageruUI.Instance?.GoBackToMenu();

    /// <summary>The number of bots that this game hosts.</summary>
    public static int CountBots() => GameConfig.AiPlayers.Count;
    public static string GetStartingList() => GameConfig.startingList?.Serialize() ?? "";
    public static string Room() => GameNetwork.GetJoinedRoomName();
    public static int CountVehicles() => SceneNodeUtils.GetAllTanksInTheScene().Count();

    public static string Describe() =>
        $"{Scenes.Name}, {GameNetwork.Client.State} {GameNetwork.Client.Room}, {GameNetwork.RoomPlayerCount} places taken";

    private static LobbyPanel BuildPanel(out Node room, out Label time) => new()
    {
        Headline = new(),
        Room = room = new("Room"),
        Advice = new("Advice"),
        Places = [],
        TakenColor = default,
        FreeColor = default,
        PlayerCount = new(),
        TimeCaption = new(),
        Time = time = new(),
    };

    private static LobbyVehicle CreateShowroom() => new() { Lens = new() { Camera = new() } };

    private static Node HostMenu()
    {
        var vehicle = CreateShowroom();
        var manager = new MenuAiManager
        {
            Vehicle = vehicle,
            tankNameLabel = new(),
            inputTankId = new(),
            OneVehicleRow = new("Row"),
            RegionLabel = new(),
            AggressivityLabels = [],
            TimeLeft = new(),
        };
        return new("Menu") { vehicle, manager };
    }

    private static Node HostLobby()
    {
        var panel = BuildPanel(out var room, out var time);
        var vehicle = CreateShowroom();
        var lobby = new LobbyAIManageruUI
        {
            lobbyPanel = panel,
            Vehicle = vehicle,
            nickLabel = new(),
            tankLabel = new(),
            gameStatsLabel = new(),
            nextAIs = new(),
            VehiclesOfAIs = new(),
        };
        return new("Lobby")
        {
            TestGame.BackEnd(),
            new Node("Screen") { panel, vehicle, lobby },
            new Node("Row") { new Node("Time") { time } },
            room,
        };
    }

    private static Node Lobby()
    {
        var mapName = new Label();
        var vehicle = CreateShowroom();
        var panel = BuildPanel(out var room, out var time);
        var lobby = new LobbyManageruUI { lobbyPanel = panel, Scenery = [], music = new(), Vehicle = vehicle, MapName = mapName };
        return new("Lobby")
        {
            TestGame.BackEnd(),
            new Node("Screen") { panel, vehicle, lobby },
            new Node("MapName") { mapName },
            new Node("Row") { new Node("Time") { time } },
            room,
        };
    }

    private static Node Map()
    {
        var places = new Node("Group");
        for (var i = 1; i <= 7; i++) places.AddChildren(new Node($"AteamPos{i}"), new Node($"BteamPos{i}"));
        return new("Map")
        {
            new Node("StartPositions") { new StartPositions { group = [places] }, places },
            new Node("GameManager") { new GameNetManager() },
        };
    }

    private static Node AddChildren(this Node parent, params ReadOnlySpan<Node> children)
    {
        foreach (var child in children) parent.Add(child);
        return parent;
    }
}
