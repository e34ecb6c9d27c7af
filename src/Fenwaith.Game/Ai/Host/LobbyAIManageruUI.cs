namespace Fenwaith.Game;

/// <summary>
/// Lobby of a bot host, a client that fills battles with bots. The host connects to the server, joins a room with waiting players, adds
/// bots to it, and enters the battle with them. If it isn't needed in a room, it leaves and looks for another one.
/// </summary>
public sealed partial class LobbyAIManageruUI : Component, IRegistered, IRoomListener
{
    private const double ConnectRetrySeconds = 5, SearchRetrySeconds = 2;
    private const int PremiumHostsPercent = 40;

    private readonly BotHostSettings _settings = BotHostSettings.Current;
    private readonly NetworkSession _network = GameNetwork.Session;
    private readonly BattleSearch _progress = new(); // how far the host has got on its way into a battle

    /// <summary>The current bot host's lobby, or null in other scenes.</summary>
    public static LobbyAIManageruUI? Instance => Registry<LobbyAIManageruUI>.NewestComponent;

    public required BotHostDisplay Display { get; init; }

    private RoomClient Client => _network.Client;
    private HostedRoom HostedRoom => field ??= new(Client);

    public override void OnStarted()
    {
        var hasChosenName = _settings.ChosenName != "";
        _settings.PlayerName = hasChosenName ? _settings.ChosenName : new UserName().CreateNickAI();
        Display.ShowHost(_settings);
        _network.Roster.ClearOwnBots();
        Client.Disconnect(); // an earlier battle may have left a connection open
        Connect();
    }

    public override void OnFrame()
    {
        if (!_progress.IsLeaving && !Scenes.IsChanging && Client.Room is { } room) UpdateRoom(room);
    }

    public void OnClickBackButton()
    {
        _progress.OnLeaving();
        Client.Disconnect();
        GameScenes.LoadBotHostMenu();
    }

    private void Connect()
    {
        if (_progress.IsLeaving) return;
        Display.StatusPanel.ShowMessage(UiText.Connecting);
        PrepareHost(_settings.SelectedVehicle ?? Tanks.Mosquito);
        Preferences.Set(GameProperties.PreferredRegionSetting, _settings.Region);
        _network.Connect(new());
    }

    void IRoomListener.OnConnectedToMaster()
    {
        _progress.OnConnected();
        FindRoom();
    }

    private void FindRoom()
    {
        if (!_progress.IsConnected) return;
        Display.StatusPanel.ShowMessage(UiText.LookingForPlayers);
        new RoomFinder(Client).JoinAsBotHost(isAnyLevel: _settings.SelectedVehicle == null);
    }

    void IRoomListener.OnRandomJoinFailed(RoomFailure cause, string message) => RunAfter(SearchRetrySeconds, FindRoom);

    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        var isKeyRefused = cause == ConnectionError.SignInRefused;
        ConnectLater(isKeyRefused ? UiText.HostKeyRefused : UiText.ServerNotResponding, $"{cause}");
    }

    void IRoomListener.OnDisconnected()
    {
        if (!_progress.IsConnected) return; // the connection of an earlier battle was closed on purpose
        _progress.OnDisconnected();
        ConnectLater(UiText.ServerNotResponding, "Disconnected");
    }

    private void ConnectLater(Phrase message, string cause)
    {
        Log.Info($"No room to bring bots to: {cause}");
        Log.WarnPlayer(message);
        Display.StatusPanel.ShowMessage(message);
        RunAfter(ConnectRetrySeconds, Connect);
    }

    void IRoomListener.OnJoinedRoom()
    {
        // The players have just left, so OnFrame leaves too.
        if (Client.Room is not { OtherPlayers.Count: > 0 } room) return;
        Log.Info($"OnJoinedRoom: {room}");
        _progress.OnRoomEntered(room.Name);
        HostedRoom.OnEntered();
        var mustMatchPlayer = _settings.SelectedVehicle == null;
        if (mustMatchPlayer) PrepareHost(BotEquipment.ChooseVehicle(room.OtherPlayers[0], room));
        // Loading the map early makes the host ready for the battle as soon as the players are.
        if (room.GetMapScene() is { } sceneName) Library.Prepare(sceneName);
    }

    private void UpdateRoom(Room room)
    {
        if (HostedRoom.IsHostNeeded(room)) HostedRoom.Update(room, _progress.WaitedSeconds);
        else LeaveRoom("nobody waits for its bots");
        Display.StatusPanel.ShowPlayers(Client.Room?.CountParticipants() ?? 0, room.GetSecondsToBots());
    }

    void IRoomListener.OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        Display.ShowBots(new RoomBots(Client).Records);
        if (_progress.IsLeaving || !changes.ContainsKey(RoomKeys.StartingList)) return;
        if (Client.Room is { } room && room.HasStartingList())
            EnterBattle(room, room.ReadStartingList(Client.PlayerName));
    }

    private void EnterBattle(Room room, StartingList startingList)
    {
        var ownBots = _network.Roster.OwnBots;
        // The host's own vehicle is a bot too, and not that of a player, so that it keeps fighting after the host has left.
        if (startingList.IsMyPlayerOnList()) ownBots.Add(startingList.GetPlayer(Client.PlayerName));
        ownBots.AddRange(new SpawnDuties(room).FindOwnBots(startingList));
        if (ownBots.Count == 0)
        {
            LeaveRoom("the battle has begun without its bots");
            return;
        }
        if (room.GetMapScene() is not { } sceneName)
        {
            LeaveRoom("the room has no map");
            return;
        }
        _settings.GamesPlayed++;
        BattleLoading.LoadMap(_network, sceneName, startingList, player: default);
    }

    private void LeaveRoom(string reason)
    {
        Log.Info($"LobbyAI: leaves {Client.Room?.Name}, {reason}");
        Client.LeaveRoom(); // returns to the master server, where OnConnectedToMaster searches for another room
    }

    /// <summary>Creates the player's record with which the host enters a room, and shows its vehicle.</summary>
    private void PrepareHost(Tank tank)
    {
        var isPremium = Dice.NextInteger(0, 100) < PremiumHostsPercent;
        var nick = UserSettings.Instance.CreateClanNick(_settings.PlayerName);
        _network.PrepareForNextBattle(
            NewParticipant.CreatePlayer(nick, tank.Id, tank.DefaultCannonId, ParticipantRecord.BotHostPlatoonId, isPremium));
        Display.ShowVehicle(tank);
    }
}
