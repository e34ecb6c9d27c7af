using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Actions and queries for tests with a <see cref="LobbyWorld"/>. They run inside one player's game.</summary>
internal static class LobbyActions
{
    private const string WarRoomName = "War";

    private static readonly string[] _playerNames = ["Ann", "Bob", "Cid", "Dan", "Eve", "Fay", "Gus"];

    public static bool IsInBattle() => AppConstant.SceneGames.Contains(Scenes.Name);

    /// <summary>Whether players and bots have taken all slots of the room, so that the battle is about to begin.</summary>
    public static bool IsRoomFull() => GameNetwork.RoomPlayerCount == GameNetwork.MaxGamePlayers;

    /// <summary>Whether the game has left the lobby and is loading the menu.</summary>
    public static bool IsReturningToMenu() => Scenes.Name == AppConstant.SceneLoading;

    public static bool HasOtherPlayers() => GameNetwork.Client.Room is { OtherPlayers.Count: > 0 };

    public static void UseNetwork(MemoryNet net) => GameNetwork.Net = MatchActions.WrapNetwork(net);

    public static void EnterLobby(int playerIndex)
    {
        UserSettings.Instance.PlayerName = _playerNames[playerIndex];
        GameNetwork.DisconnectFromServer(); // the real game also disconnects before it opens the lobby
        GameScenes.LoadLobby();
    }

    public static void ConnectForMenu(int playerIndex)
    {
        UserSettings.Instance.PlayerName = _playerNames[playerIndex];
        GameNetwork.ConnectToServerAndJoinLobby();
    }

    public static void JoinMenuRoom() => GameNetwork.Client.JoinOrCreateRoom(new() { Name = ChatManager.allChatRoomName });

    /// <summary>Enters the lobby of a clan war. All players fight for the same clan.</summary>
    public static void EnterWarLobby(int playerIndex)
    {
        TeamPlay.War = new() { ClanTag = "", RoomName = WarRoomName, Team = 1 };
        EnterLobby(playerIndex);
    }

    public static bool IsBattleAboutToStart() =>
        GameNetManager.Instance is { IsGameStartCountDownActivated: true } battle && battle.GetStartCountDown() < 1;
    public static bool HasWon() => GameStats.Instance.GameResult == GameResultEnum.Victory;
    public static bool IsInWarRoom() => GameNetwork.GetJoinedRoomName() == WarRoomName;
    public static bool CanEnterWar() => TeamPlay.War is { CanRejoin: true };
    public static bool IsTeamFullMessageShown() => LobbyManageruUI.Instance?.StatusPanel.HeadlineLabel.Text == UiText.ClanTeamIsFull;
    public static bool IsWaitingMessageShown() => LobbyManageruUI.Instance?.StatusPanel.HeadlineLabel.Text == UiText.WaitingForPlayers;
    public static bool IsTeammateMissingMessageShown() =>
        LobbyManageruUI.Instance?.StatusPanel.HeadlineLabel.Text == UiText.TeammateMissing.Format(Social.Instance.Platoon.TeammateNick);
    public static bool IsPlatoonAdviceShown() => LobbyManageruUI.Instance?.StatusPanel.AdviceNode.IsOn == true;
    public static float GetRemainingSeconds() =>
        float.Parse(LobbyManageruUI.Instance!.StatusPanel.TimeLabel.Text[^2..], CultureInfo.InvariantCulture);
    public static bool IsOutsideRooms() => GameNetwork.Client.Room == null;

    /// <summary>Opens the menu as a bot host: a game without a player, which only provides bots.</summary>
    public static void OpenBotHostMenu(int playerIndex)
    {
        BotHostSettings.Current.IsActive = true;
        GameScenes.LoadMenu();
    }

    public static void DefineScenes()
    {
        foreach (var tank in Tanks.All)
            Library.Add(tank.TemplatePath, new Template(static () => new Node("Vehicle", tag: "Tank")));
        foreach (var map in AppConstant.SceneGames) Scenes.Define(map, BuildMap);
        Scenes.Define(AppConstant.SceneLobby, BuildLobby);
        Scenes.Define(AppConstant.SceneLoading, static () => new("Way"));
        Scenes.Define(AppConstant.SceneMenuAI, BuildBotHostMenu);
        Scenes.Define(AppConstant.SceneLobbyAI, BuildBotHostLobby);
    }

    /// <summary>Starts the battle without waiting for other players.</summary>
    public static void StartAlone()
    {
        var ownRecord = GameNetwork.NetPlayerName;
        GameNetwork.SetRoomStartingList(GameNetwork.Client.Room!, new(ownRecord, [ownRecord]));
    }

    /// <summary>Leaves the lobby scene, but stays in the room.</summary>
    public static void LeaveLobbyScene()
    {
        Scenes.Define("Way", static () => new("Way"));
        Scenes.Load("Way");
    }

    public static void JoinPlatoon() => TeamPlay.Platoon = new() { Id = 7 };

    public static void JoinPlatoonWith(int teammateIndex)
    {
        JoinPlatoon();
        Social.Instance.Platoon.BeginInvitation(_playerNames[teammateIndex], isInviter: true);
    }

    public static bool IsInRoom() => GameNetwork.Client.Room != null;

    /// <summary>Simulates a room that fills up after the player has lost the connection, so that they can't rejoin it.</summary>
    public static void SimulateFullRoom() => ((IRoomListener)LobbyManageruUI.Instance!).OnJoinFailed(RoomFailure.Full, "");

    public static void EnterLobbyWithPlatoon()
    {
        JoinPlatoon();
        GameScenes.LoadLobby();
    }

    /// <summary>Switches to the player name that is used in the menu. Platoon members keep that name until their lobby opens.</summary>
    public static void RenameToMenuNickname() => GameNetwork.Client.PlayerName = UserSettings.Instance.PlayerName;
    public static void LeaveLobby() => LobbyManageruUI.Instance?.Leave();

    /// <summary>The number of bots that this game hosts.</summary>
    public static int CountBots() => GameConfig.AiPlayers.Count;
    public static string GetStartingList() => GameConfig.startingList?.Serialize() ?? "";
    public static string GetRoomName() => GameNetwork.GetJoinedRoomName();

    public static int CountVehicles()
    {
        List<Node> vehicles = [];
        Scenes.FindTagged("Tank", vehicles);
        return vehicles.Count;
    }

    public static string DescribeGame() =>
        $"{Scenes.Name}, {GameNetwork.Client.State} {GameNetwork.Client.Room}, {GameNetwork.RoomPlayerCount} places taken";

    private static LobbyPanel BuildPanel(out Node roomNode, out Label timeLabel) => new()
    {
        HeadlineLabel = new(),
        RoomInfoNode = roomNode = new("Room"),
        AdviceNode = new("Advice"),
        SlotMarks = [],
        TakenSlotColor = default,
        FreeSlotColor = default,
        PlayerCountLabel = new(),
        TimeCaptionLabel = new(),
        TimeLabel = timeLabel = new(),
    };

    private static LobbyVehicle CreateShowroom() => new() { CameraAspect = new() { Camera = new() } };

    private static Node BuildBotHostMenu()
    {
        var vehicle = CreateShowroom();
        var manager = new MenuAiManager
        {
            Vehicle = vehicle,
            VehicleNameLabel = new(),
            VehicleIdEntry = new(),
            SameVehicleOption = new("Row"),
            RegionLabel = new(),
            AccuracyLabels = [],
            TimeLeftLabel = new(),
        };
        return new("Menu") { vehicle, manager };
    }

    private static Node BuildBotHostLobby()
    {
        var panel = BuildPanel(out var roomNode, out var timeLabel);
        var vehicle = CreateShowroom();
        var display = new BotHostDisplay
        {
            StatusPanel = panel,
            Vehicle = vehicle,
            NickLabel = new(),
            VehicleLabel = new(),
            BattleCountLabel = new(),
            BotNamesLabel = new(),
            BotVehiclesLabel = new(),
        };
        var lobby = new LobbyAIManageruUI { Display = display };
        return new("Lobby")
        {
            TestGame.CreateBackEnd(),
            new Node("Screen") { panel, vehicle, lobby },
            new Node("Row") { new Node("Time") { timeLabel } },
            roomNode,
        };
    }

    private static Node BuildLobby()
    {
        var mapName = new Label();
        var vehicle = CreateShowroom();
        var panel = BuildPanel(out var roomNode, out var timeLabel);
        var lobby = new LobbyManageruUI { StatusPanel = panel, WaitingNodes = [], Music = new(), Vehicle = vehicle, MapName = mapName };
        return new("Lobby")
        {
            TestGame.CreateBackEnd(),
            new Node("Screen") { panel, vehicle, lobby },
            new Node("MapName") { mapName },
            new Node("Row") { new Node("Time") { timeLabel } },
            roomNode,
        };
    }

    private static Node BuildMap()
    {
        var startPositions = new Node("Group");
        for (var i = 1; i <= 7; i++) startPositions.AddChildren(new Node($"AteamPos{i}"), new Node($"BteamPos{i}"));
        return new("Map")
        {
            new Node("StartPositions") { new StartPositions { group = [startPositions] }, startPositions },
            new Node("GameManager") { new GameManager(), new GameNetManager(), new QualityManager() },
        };
    }

    private static Node AddChildren(this Node parent, params ReadOnlySpan<Node> children)
    {
        foreach (var child in children) parent.Add(child);
        return parent;
    }
}
