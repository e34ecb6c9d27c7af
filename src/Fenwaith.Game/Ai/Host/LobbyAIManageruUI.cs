using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Lobby of a bot host: joins rooms in which players are waiting, fills the free slots with bots and enters the battle with them. After a
/// failure, it tries again a few seconds later.
/// </summary>
public sealed partial class LobbyAIManageruUI : Component, IRegistered, IRoomListener
{
    private const double ConnectRetrySeconds = 5, SearchRetrySeconds = 2;
    private const int PremiumHostsPercent = 40;

    private readonly BotHostSettings _settings = BotHostSettings.Current;
    private readonly BattleSearch _search = new();

    /// <summary>The current bot host's lobby, or null in other scenes.</summary>
    public static LobbyAIManageruUI? Instance => Registry<LobbyAIManageruUI>.NewestComponent;

    private HostedRoom HostedRoom => field ??= new(GameNetwork.Client);

    public required LobbyPanel StatusPanel { get; init; }
    public required LobbyVehicle Vehicle { get; init; }
    public required Label NickLabel { get; init; }
    public required Label VehicleLabel { get; init; }

    /// <summary>Shows the number of battles since the program was started.</summary>
    public required Label BattleCountLabel { get; init; }

    /// <summary>Names of the bots in the room, one per line.</summary>
    public required Label BotNamesLabel { get; init; }
    public required Label BotVehiclesLabel { get; init; }

    public override void OnStarted()
    {
        _settings.PlayerName = _settings.ChosenName != "" ? _settings.ChosenName : new UserName().CreateNickAI();
        NickLabel.Text = _settings.PlayerName;
        BattleCountLabel.Text = NumberFormatter.FormatGrouped(_settings.GamesPlayed);
        GameConfig.ResetAiPlayers();
        GameNetwork.DisconnectFromServer(); // an earlier battle may have left a connection open
        Connect();
    }

    public override void OnFrame()
    {
        if (!_search.IsLeaving && !Scenes.IsChanging && GameNetwork.Client.Room is { } room) UpdateRoom(room);
    }

    public void OnClickBackButton()
    {
        _search.Leave();
        GameNetwork.DisconnectFromServer();
        GameScenes.LoadBotHostMenu();
    }

    private void Connect()
    {
        if (_search.IsLeaving) return;
        StatusPanel.ShowMessage(UiText.Connecting);
        UseVehicle(_settings.SelectedTankId == 0 ? Tanks.Mosquito : Tanks.Get(_settings.SelectedTankId));
        GameNetwork.ConnectToServer(_settings.Region);
    }

    void IRoomListener.OnConnectedToMaster()
    {
        _search.OnConnected();
        Search();
    }

    private void Search()
    {
        if (!_search.IsConnected) return;
        StatusPanel.ShowMessage(UiText.LookingForPlayers);
        GameNetwork.AiJoinRandomRoom();
    }

    void IRoomListener.OnRandomJoinFailed(RoomFailure cause, string message) => RunAfter(SearchRetrySeconds, Search);

    void IRoomListener.OnConnectFailed(ConnectionError cause) =>
        RetryConnecting(cause == ConnectionError.SignInRefused ? UiText.HostKeyRefused : UiText.ServerNotResponding, $"{cause}");

    void IRoomListener.OnDisconnected()
    {
        if (!_search.IsConnected) return; // the connection of an earlier battle was closed on purpose
        _search.OnDisconnected();
        RetryConnecting(UiText.ServerNotResponding, "Disconnected");
    }

    private void RetryConnecting(Phrase message, string cause)
    {
        Log.Info($"No room to bring bots to: {cause}");
        Log.WarnPlayer(message);
        StatusPanel.ShowMessage(message);
        RunAfter(ConnectRetrySeconds, Connect);
    }

    void IRoomListener.OnJoinedRoom()
    {
        if (GameNetwork.Client.Room is not { OtherPlayers: [var player, ..] } room) return;
        Log.Info($"OnJoinedRoom: {room}");
        _search.OnRoomEntered(room.Name);
        HostedRoom.OnEntered();
        if (_settings.SelectedTankId == 0) UseVehicle(BotRecruiter.ChooseVehicle(player, room));
        // Loading the map early makes the host ready for the battle as soon as the players are.
        if (GameNetwork.GetRoomGameScene() is { } sceneName) Library.Prepare(sceneName);
    }

    private void UpdateRoom(Room room)
    {
        if (HostedRoom.IsHostNeeded(room)) HostedRoom.Update(room, _search.WaitedSeconds);
        else LeaveRoom("nobody waits for its bots");
        StatusPanel.ShowPlayers(GameNetwork.RoomPlayerCount, room.GetSecondsToBots());
    }

    void IRoomListener.OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        ShowBotNames();
        if (_search.IsLeaving || !changes.ContainsKey(RoomKeys.StartingList)) return;
        if (GameNetwork.Client.Room is not { } room || !room.HasStartingList()) return;
        var startingList = room.ReadStartingList(GameNetwork.NetPlayerName);
        // The host's own vehicle is a bot too, so that it keeps fighting after the host has left.
        if (startingList.IsMyPlayerOnList()) GameConfig.AiPlayers.Add(startingList.GetPlayer(GameNetwork.NetPlayerName));
        GameConfig.AiPlayers.AddRange(new SpawnDuties(room).FindOwnBots(startingList));
        if (GameConfig.AiPlayers.Count == 0) LeaveRoom("the battle has begun without its bots");
        else if (GameNetwork.GetRoomGameScene() is { } sceneName) EnterBattle(startingList, sceneName);
        else LeaveRoom("the room has no map");
    }

    private void ShowBotNames()
    {
        var bots = Array.ConvertAll(GameNetwork.Bots.Records, ParticipantRecord.Parse);
        BotNamesLabel.Text = StringUtils.JoinByNewLine(Array.ConvertAll(bots, static bot => bot.GetDisplayNick(isOwn: false)));
        BotVehiclesLabel.Text = StringUtils.JoinByNewLine(Array.ConvertAll(bots, static bot => Tanks.Get(bot.VehicleId).Name));
    }

    private void EnterBattle(StartingList startingList, string sceneName)
    {
        _settings.GamesPlayed++;
        BattleLoading.LoadMap(sceneName, startingList, player: default);
    }

    private static void LeaveRoom(string reason)
    {
        Log.Info($"LobbyAI: leaves {GameNetwork.GetJoinedRoomName()}, {reason}");
        GameNetwork.Client.LeaveRoom(); // back on the master server, the client searches for another room
    }

    private void UseVehicle(Tank tank)
    {
        var isPremium = Dice.NextInteger(0, 100) < PremiumHostsPercent;
        GameNetwork.SetupLobby(
            _settings.PlayerName, tank.GetTankID(), tank.DefaultPrimaryWeapon, ParticipantRecord.BotHostPlatoonId, isPremium);
        VehicleLabel.Text = tank.Name;
        Vehicle.Show(tank);
    }
}
