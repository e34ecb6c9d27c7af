using Fenwaith.Net;

namespace Fenwaith.Game;

// What a bot host does in a room with waiting players, until the battle begins.
public sealed partial class LobbyAIManageruUI
{
    private const double MinSecondsBetweenBots = 0.5, MaxSecondsBetweenBots = 4;
    private const int PremiumHostsPercent = 40, StartRetrySeconds = 1;

    private readonly StartRule _startRule = new();
    private double lobbyStartTime, _nextBotTime, _nextStartTime;

    void IRoomListener.OnJoinedRoom()
    {
        if (GameNetwork.Client.Room is not { OtherPlayers: [var player, ..] } room) return;
        FWDebug.Log($"OnJoinedRoom: {room}");
        lobbyStartTime = Clock.Now;
        _nextBotTime = 0;
        if (MenuAiManager.SelectedTankId == 0) UseVehicle(BotRecruiter.ChooseVehicle(player, room));
        // Loading the map early makes the host ready for the battle as soon as the players are.
        if (GameNetwork.GetRoomGameScene() is { } sceneName) Library.Prepare(sceneName);
    }

    private void UpdateRoom(Room room)
    {
        var hasBotsOfOtherHosts = GameNetwork.LobbyAiPlayers.Any(static bot => !GameNetwork.IsOwnBot(bot));
        if (room.OtherPlayers.Count == 0 || hasBotsOfOtherHosts) LeaveRoom("nobody waits for its bots");
        else if (_startRule.CanStart(room, Clock.Now - lobbyStartTime))
        {
            if (Clock.Now < _nextStartTime) return;
            GameNetwork.StartBattle(room);
            _nextStartTime = Clock.Now + StartRetrySeconds;
        }
        else if (Clock.Now >= _nextBotTime) AddBot(room);
        lobbyPanel.ShowPlayers(GameNetwork.RoomPlayerCount, GameNetwork.GetSecondsToBots(room));
    }

    /// <summary>
    /// Adds one bot at a time, so that players who are still joining find a free slot. The last slot is filled when the countdown in the
    /// players' lobby ends.
    /// </summary>
    private void AddBot(Room room)
    {
        BotRecruiter.AddBots(room, botCount: 1);
        var freeSlotCount = GameNetwork.MaxGamePlayers - GameNetwork.RoomPlayerCount;
        var secondsLeft = GameNetwork.GetSecondsToBots(room);
        var pauseSeconds = double.IsNaN(secondsLeft) ? MaxSecondsBetweenBots : secondsLeft / freeSlotCount;
        _nextBotTime = Clock.Now + Math.Clamp(pauseSeconds, MinSecondsBetweenBots, MaxSecondsBetweenBots);
    }

    void IRoomListener.OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        ShowBotNames();
        if (_isLeaving || !changes.ContainsKey(GameNetwork.RoomParam_StartingList)) return;
        if (GameNetwork.Client.Room is not { } room || !GameNetwork.IsReadyRoomStartingList(room)) return;
        var startingList = GameNetwork.GetRoomStartingList(room);
        // The host's own vehicle is a bot too, so that it keeps fighting after the host has left.
        if (startingList.IsMyPlayerOnList()) GameConfig.AiPlayers.Add(startingList.GetPlayer(GameNetwork.NetPlayerName));
        GameConfig.AiPlayers.AddRange(GameNetwork.GetBotsToSpawn(room, startingList));
        if (GameConfig.AiPlayers.Count == 0) LeaveRoom("the battle has begun without its bots");
        else if (GameNetwork.GetRoomGameScene() is { } sceneName) EnterBattle(startingList, sceneName);
        else LeaveRoom("the room has no map");
    }

    private void ShowBotNames()
    {
        var bots = GameNetwork.LobbyAiPlayers;
        var vehicles = bots.Select(GameNetwork.DepackTankIdFromNetPlayerName).Select(TankManager.Instance.GetTank);
        nextAIs.Text = StringUtils.JoinByNewLine([.. bots.Select(GameNetwork.DepackNickNameFromNetPlayerName)]);
        BotVehiclesLabel.Text = StringUtils.JoinByNewLine([.. vehicles.Select(static vehicle => vehicle.Name)]);
    }

    private void EnterBattle(StartingList startingList, string sceneName)
    {
        GameConfig.startingList = startingList;
        GameConfig.JoinedRoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.Player = default;
        GameConfig.PrepareGameSceneForLoading(sceneName);
        MenuAiManager.GamesPlayed++;
        AppManager.LoadGameScene(sceneName);
    }

    private static void LeaveRoom(string reason)
    {
        FWDebug.Log($"LobbyAI: leaves {GameNetwork.GetJoinedRoomName()}, {reason}");
        GameNetwork.Client.LeaveRoom(); // back on the master server, the client searches for another room
    }

    private void UseVehicle(Tank tank)
    {
        var isPremium = Dice.NextInteger(0, 100) < PremiumHostsPercent;
        GameNetwork.SetupLobby(
            MenuAiManager.PlayerName, tank.GetTankID(), tank.DefaultPrimaryWeapon, GameNetwork.BotHostPlatoonId, isPremium);
        tankLabel.Text = tank.Name;
        Vehicle.Show(tank);
    }
}
