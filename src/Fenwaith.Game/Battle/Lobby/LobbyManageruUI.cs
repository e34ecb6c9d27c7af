namespace Fenwaith.Game;

/// <summary>
/// The lobby: takes the player from the Play button into a battle. Each step is a class of its own:
/// <see cref="RoomConnection"/> finds a room, <see cref="RoomEntry"/> checks whether the player can fight there, and
/// <see cref="WaitingRoom"/> waits for the others.
/// </summary>
public sealed partial class LobbyManageruUI : Component, IRegistered, IRoomListener
{
    // Names of settings that the server sends, and the preferences store
    private const string IsTesterSetting = "istester", SeparatesSlowPlayersSetting = "pingstop";

    /// <summary>Seconds that a player has to return after briefly losing the connection.</summary>
    private const double MaxReturnSeconds = 3;

    private readonly NetworkSession _network = GameNetwork.Session;
    private readonly LobbyPlayer _player;
    private readonly BattleSearch _search = new(); // keeps track of the steps
    private readonly RoomConnection _connection;
    private readonly RoomEntry _roomEntry;
    private readonly LobbyExit _exit; // back to the menu

    public LobbyManageruUI()
    {
        _player = new(_network, UserSettings.Instance, UserManager.Instance.Nickname);
        _exit = new(this, _network, _search, _player, ShowMessage);
        _connection = new(this, _network, _search, _player, _exit, ShowMessage);
        _roomEntry = new(_network, _search, _player, _exit, EnterBattle);
    }

    public static LobbyManageruUI? Instance => Registry<LobbyManageruUI>.NewestComponent;

    /// <summary>Shows who has arrived and when the battle starts or, before that, messages.</summary>
    public required LobbyPanel StatusPanel { get; init; }

    /// <summary>Nodes that are shown until the players on both teams are known.</summary>
    public required IReadOnlyList<Node> WaitingNodes { get; init; }
    public TipsAndTricsController? Tips { get; init; }

    /// <summary>The lobby's music, which <see cref="LobbySounduUI"/> turns on and off.</summary>
    public required Speaker Music { get; init; }
    public required LobbyVehicle Vehicle { get; init; }

    /// <summary>The name of the battle's map, which only testers see.</summary>
    public required Label MapName { get; init; }

    // Created on first use, because the panel is set after the constructor.
    private WaitingRoom WaitingRoom => field ??= new(_network.Client, StatusPanel, _player);

    /// <summary>Whether the lobby's time limit is up. There is none without a connection: the player sees that, and can wait.</summary>
    private bool IsTimeUp => _search.IsConnected && _search.WaitedSeconds > AppConstant.StayInLobbyMaxTime;

    public override void OnStarted()
    {
        SoundSetting.Apply();
        MapName.Node.IsOn = Preferences.GetInteger(IsTesterSetting) != 0;
        if (_player.War is { } war)
        {
            war.HasReachedLobby = true;
            StatusPanel.TimeCaptionLabel.Text = UiText.WarCountdown; // no bots join a clan war
        }

        ChooseVehicle();
        BackEndManager.Instance?.SignIn.Start();
        _player.CompleteDueUpgrades();
        _network.Roster.ClearOwnBots();

        var hasMetTeam = _player.Party != BattleParty.Alone; // in the menu, where the team has already joined a room
        if (hasMetTeam && _network.Room is { } room) OnRoomJoined(room);
        else Begin(_connection.ConnectWhenSignedIn());
    }

    private void ChooseVehicle()
    {
        _player.Tank = Tanks.Get(_player.SelectedVehicleId);
        FirstBattleChoice.ApplyOnce(_player, _connection);
        Vehicle.Show(_player.Tank);
        Library.Prepare(_player.Tank.TemplatePath); // the vehicle loads while the client is connecting
    }

    public override void OnFrame()
    {
        if (_search.IsLeaving || Scenes.IsChanging) return;
        if (IsTimeUp)
        {
            Log.Info("LeftLobbyTimeIsOver");
            _exit.GoBackToMenu();
            return;
        }
        if (!_search.IsWaitingForPlayers || _network.Room is not { } room) return;
        if (WaitingRoom.IsClanTeamFull(room))
            _exit.ShowReasonAndLeave(UiText.ClanTeamIsFull, logText: "this side is full");
        else WaitingRoom.Update(room, _search.WaitedSeconds);
    }

    private void ShowMessage(Phrase message) => StatusPanel.ShowMessage(message);

    public void OnClickBackButton()
    {
        Log.Info("OnClickBackButton");
        // Players can't rejoin a clan war that they have left.
        var mustConfirm = _player.War != null && !_search.IsLeaving;
        if (mustConfirm) WindowManager.ShowWindowConfirmQuitGame();
        else _exit.GoBackToMenu();
    }

    /// <summary>Returns to the menu without asking.</summary>
    public void Leave() => _exit.GoBackToMenu();

    /// <summary>Looks for other players with a slow connection, if the server allows it and the player has no teammates.</summary>
    public bool TrySearchAmongSlowPlayers()
    {
        BackEndManager.Instance?.Developers.SendAnalytics("Bad Ping");
        var isAllowed = Preferences.GetInteger(SeparatesSlowPlayersSetting) == 1;
        if (!isAllowed || _player.Party != BattleParty.Alone || _search.IsAmongSlowPlayers) return false;
        _connection.ConnectToSlowPlayers();
        return true;
    }

    void IRoomListener.OnConnectedToMaster() => _connection.OnConnected();
    void IRoomListener.OnConnectFailed(ConnectionError cause) => _connection.OnConnectFailed(cause);
    void IRoomListener.OnDisconnected() => _connection.OnDisconnected();
    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => _connection.OnJoinFailed(cause, message);
    void IRoomListener.OnCreateFailed(RoomFailure cause, string message) => _connection.OnCreateFailed(cause, message);

    void IRoomListener.OnJoinedRoom()
    {
        if (_network.Room is { } room) OnRoomJoined(room);
    }

    private void OnRoomJoined(Room room)
    {
        UpdateTeammateWarningLater();
        var canStay = _roomEntry.TryStay(room);
        if (!canStay || room.GetMapScene() is not { } scene) return;
        Library.Prepare(scene); // load the map early, so that it's ready when the other players are
        MapName.Text = Phrase.FromLocalizedText(Maps.All[room[RoomKeys.Map].Int].Name);
        // The battle may have started while the platoon was joining or the connection was lost.
        _roomEntry.EnterStartedBattle(room);
    }

    void IRoomListener.OnPlayerJoined(Player player) => WaitingRoom.UpdateTeammateWarning();
    void IRoomListener.OnPlayerLeft(Player player) => UpdateTeammateWarningLater();

    /// <summary>Warns the player if their teammate is missing, but first gives one who has lost the connection time to return.</summary>
    private void UpdateTeammateWarningLater() => RunAfter(MaxReturnSeconds, WaitingRoom.UpdateTeammateWarning);

    /// <summary>Enters the battle at once. Any later, messages from players who load the map faster would be lost.</summary>
    void IRoomListener.OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        if (changes.ContainsKey(RoomKeys.BotsJoinAt)) WaitingRoom.OnBotTimeChanged();
        if (changes.ContainsKey(RoomKeys.StartingList) && _network.Room is { } room)
            _roomEntry.EnterStartedBattle(room);
    }

    private void EnterBattle(Room room, StartingList startingList, string sceneName)
    {
        GameStats.Instance.SetLobbyData(room.Name, _network.Client.PingMilliseconds);
        _network.Roster.OwnBots.AddRange(new SpawnDuties(room).FindOwnBots(startingList));
        Tips?.HideTipsAndTrics();
        GameWindow.QuitConfirmation.Hide(); // it's too late to leave the lobby
        var player = startingList.GetPlayer(_network.Client.PlayerName) with { NickName = _player.Nick };
        BattleLoading.LoadMap(_network, sceneName, startingList, player);
        Begin(BattleLoading.ShowBothTeams(WaitingNodes));
        Begin(BattleLoading.WarmUpVehicles(startingList));
    }
}
