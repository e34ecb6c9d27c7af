using Fenwaith.Net;

namespace Fenwaith.Game;

// What a bot host does in a room with waiting players, until the battle begins.
public sealed partial class LobbyAIManageruUI
{
    private const double MinSecondsBetweenBots = 0.5, MaxSecondsBetweenBots = 4;
    private const int PremiumHostsPercent = 40, StartRetrySeconds = 1;

    private readonly StartRule _startRule = new();
    private double lobbyStartTime, _nextBotAt, _nextStartAt;

    void IRoomListener.JoinedRoom()
    {
        if (GameNetwork.Client.Room is not { Others: [var player, ..] } room) return;
        FWDebug.Log($"OnJoinedRoom: {room}");
        lobbyStartTime = Clock.Now;
        _nextBotAt = 0;
        if (MenuAiManager.SelectedTankId == 0) UseVehicle(BotRecruiter.ChooseVehicle(player, room));
        // Loading the map early makes the host ready for the battle as soon as the players are.
        if (GameNetwork.GetRoomGameScene() is { } scene) Library.Prepare(scene);
    }

    private void UpdateRoom(Room room)
    {
        var hasOthersBots = GameNetwork.LobbyAiPlayers.Any(static bot => !GameNetwork.IsOwnBot(bot));
        if (room.Others.Count == 0 || hasOthersBots) LeaveRoom("nobody waits for its bots");
        else if (_startRule.CanStart(room, Clock.Now - lobbyStartTime))
        {
            if (Clock.Now < _nextStartAt) return;
            GameNetwork.StartBattle(room);
            _nextStartAt = Clock.Now + StartRetrySeconds;
        }
        else if (Clock.Now >= _nextBotAt) AddBot(room);
        lobbyPanel.ShowPlayers(GameNetwork.RoomPlayerCount, GameNetwork.SecondsToBots(room));
    }

    /// <summary>
    /// Adds one bot at a time, so that players who are still joining find a free slot. The last slot is filled when the countdown in the
    /// players' lobby ends.
    /// </summary>
    private void AddBot(Room room)
    {
        BotRecruiter.AddBots(room, places: 1);
        var free = GameNetwork.MaxGamePlayers - GameNetwork.RoomPlayerCount;
        var left = GameNetwork.SecondsToBots(room);
        var pause = double.IsNaN(left) ? MaxSecondsBetweenBots : left / free;
        _nextBotAt = Clock.Now + Math.Clamp(pause, MinSecondsBetweenBots, MaxSecondsBetweenBots);
    }

    void IRoomListener.PropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        ShowBots();
        if (_isLeaving || !changes.ContainsKey(GameNetwork.RoomParam_StartingList)) return;
        if (GameNetwork.Client.Room is not { } room || !GameNetwork.IsReadyRoomStartingList(room)) return;
        var list = GameNetwork.GetRoomStartingList(room);
        // The host's own vehicle is a bot too, so that it keeps fighting after the host has left.
        if (list.IsMyPlayerOnList()) GameConfig.AiPlayers.Add(list.GetPlayer(GameNetwork.NetPlayerName));
        GameConfig.AiPlayers.AddRange(GameNetwork.BotsToSpawn(room, list));
        if (GameConfig.AiPlayers.Count == 0) LeaveRoom("the battle has begun without its bots");
        else if (GameNetwork.GetRoomGameScene() is { } scene) EnterBattle(list, scene);
        else LeaveRoom("the room has no map");
    }

    private void ShowBots()
    {
        var bots = GameNetwork.LobbyAiPlayers;
        var vehicles = bots.Select(GameNetwork.DepackTankIdFromNetPlayerName).Select(TankManager.Instance.GetTank);
        nextAIs.Text = StringUtils.JoinByNewLine([.. bots.Select(GameNetwork.DepackNickNameFromNetPlayerName)]);
        VehiclesOfAIs.Text = StringUtils.JoinByNewLine([.. vehicles.Select(static vehicle => vehicle.Name)]);
    }

    private void EnterBattle(StartingList list, string scene)
    {
        GameConfig.startingList = list;
        GameConfig.JoinedRoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.Player = default;
        GameConfig.PrepareGameSceneForLoading(scene);
        MenuAiManager.GamesPlayed++;
        AppManager.LoadGameScene(scene);
    }

    private static void LeaveRoom(string reason)
    {
        FWDebug.Log($"LobbyAI: leaves {GameNetwork.GetJoinedRoomName()}, {reason}");
        GameNetwork.Client.Leave(); // the search begins again once the client is back on the master server
    }

    private void UseVehicle(Tank tank)
    {
        var isPremium = Dice.NextInteger(0, 100) < PremiumHostsPercent;
        GameNetwork.SetupLobby(
            MenuAiManager.PlayerName, tank.GetTankID(), tank.DefaultPrimaryWeapon, GameNetwork.PlatoonOfHost, isPremium);
        tankLabel.Text = tank.Name;
        Vehicle.Show(tank);
    }
}
