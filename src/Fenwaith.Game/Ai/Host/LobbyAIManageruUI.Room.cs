using Fenwaith.Net;

namespace Fenwaith.Game;

// From a room in which somebody waits to the battle.
public sealed partial class LobbyAIManageruUI
{
    private const double LeastSecondsBetweenBots = 0.5, MostSecondsBetweenBots = 4;
    private const int PremiumHostsPercent = 40, SecondsToAnswer = 1;

    private readonly StartRule _start = new();
    private double lobbyStartTime, _nextBotAt, _startsAgainAt;

    void IRoomListener.JoinedRoom()
    {
        if (GameNetwork.Client.Room is not { Others: [var player, ..] } room) return;
        FWDebug.Log($"OnJoinedRoom: {room}");
        (lobbyStartTime, _nextBotAt) = (Clock.Now, 0);
        if (MenuAiManager.SelectedTankId == 0) Drive(BotRecruiter.VehicleFor(player));
        if (GameNetwork.GetRoomGameScene() is { } scene) Library.Prepare(scene); // the land is ready when the others are
    }

    private void Serve(Room room)
    {
        if (room.Others.Count == 0 || GameNetwork.LobbyAiPlayers.Any(static bot => !GameNetwork.IsOwnBot(bot))) LookElsewhere("nobody waits for its bots");
        else if (_start.Holds(room, Clock.Now - lobbyStartTime))
        {
            if (Clock.Now < _startsAgainAt) return;
            GameNetwork.StartBattle(room);
            _startsAgainAt = Clock.Now + SecondsToAnswer;
        }
        else if (Clock.Now >= _nextBotAt) BringBot(room);
        lobbyPanel.ShowPlayers(GameNetwork.RoomPlayerCount, GameNetwork.SecondsToBots(room));
    }

    /// <summary>One after the other: who comes until then takes a place, and the last one is taken when the players expect it.</summary>
    private void BringBot(Room room)
    {
        BotRecruiter.Take(room, places: 1);
        var (free, left) = (GameNetwork.MaxGamePlayers - GameNetwork.RoomPlayerCount, GameNetwork.SecondsToBots(room));
        _nextBotAt = Clock.Now + Math.Clamp(double.IsNaN(left) ? MostSecondsBetweenBots : left / free, LeastSecondsBetweenBots, MostSecondsBetweenBots);
    }

    void IRoomListener.PropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        var bots = GameNetwork.LobbyAiPlayers;
        nextAIs.Text = StringUtils.JoinByNewLine([.. bots.Select(GameNetwork.DepackNickNameFromNetPlayerName)]);
        VehiclesOfAIs.Text = StringUtils.JoinByNewLine([.. bots.Select(static bot => TankManager.Instance.GetTank(GameNetwork.DepackTankIdFromNetPlayerName(bot)).Name)]);
        if (_isLeaving || !changes.ContainsKey(GameNetwork.RoomParam_StartingList) || GameNetwork.Client.Room is not { } room || !GameNetwork.IsReadyRoomStartingList(room)) return;
        var list = GameNetwork.GetRoomStartingList(room);
        // All that it brings are bots, its own vehicle too: they go on fighting when this game is gone.
        GameConfig.AiPlayers.AddRange(GameNetwork.LobbyAiPlayers.Where(GameNetwork.IsOwnBot).Prepend(GameNetwork.NetPlayerName).Where(list.Has).Select(list.GetPlayer));
        if (GameConfig.AiPlayers.Count == 0) LookElsewhere("the battle has begun without its bots");
        else if (GameNetwork.GetRoomGameScene() is { } scene) EnterBattle(list, scene);
        else LookElsewhere("the room has no map");
    }

    private void EnterBattle(StartingList list, string scene)
    {
        (GameConfig.startingList, GameConfig.JoinedRoomName, GameConfig.Player) = (list, GameNetwork.GetJoinedRoomName(), default);
        GameConfig.PrepareGameSceneForLoading(scene);
        MenuAiManager.GamesPlayed++;
        AppManager.LoadGameScene(scene);
    }

    private static void LookElsewhere(string reason)
    {
        FWDebug.Log($"LobbyAI: leaves {GameNetwork.GetJoinedRoomName()}, {reason}");
        GameNetwork.Client.Leave(); // from the server's door the search begins anew
    }

    private void Drive(Tank tank)
    {
        GameNetwork.SetupLobby(MenuAiManager.PlayerName, tank.GetTankID(), tank.DefaultPrimaryWeapon, isPlatinum: Dice.Whole(0, 100) < PremiumHostsPercent);
        tankLabel.Text = tank.Name;
        Vehicle.Show(tank);
    }
}
