using Fenwaith.Net;

namespace Fenwaith.Game;

// Everything that happens between entering a room and the start of the battle.
public sealed partial class LobbyManageruUI
{
    /// <summary>Template of the screen that is shown once the players on both teams are known.</summary>
    public const string LoadingTemplate = "2DUI/BattleBegins";

    private const int MaxPerTeam = GameNetwork.MaxGamePlayers / 2;

    /// <summary>How many battles may start without this player before the lobby returns to the menu.</summary>
    private const int maxReadStartingList = 3;

    /// <summary>Seconds to wait for the server's response before writing to the room again.</summary>
    private const double AnswerSeconds = 1;

    /// <summary>Seconds that a player has to return after briefly losing the connection.</summary>
    private const double SecondsToReturn = 3;

    private readonly StartRule _startRule = new();
    private bool isWaitingForPlayers;
    private int countReadStartingList;
    private double _nextWriteAt, _nextStartAt;

    private void UpdateRoom(Room room)
    {
        // If a clan sends too many players, the last ones to arrive have to leave.
        if (TeamPlay.IsBrigadeWar && CountMatesBefore(room) >= MaxPerTeam)
        {
            GiveUp(Words.ClanTeamIsFull, "this side is full");
            return;
        }
        var waited = Clock.Now - lobbyStartTime;
        if (_startRule.CanStart(room, waited))
        {
            if (Clock.Now < _nextStartAt) return;
            GameNetwork.StartBattle(room);
            _nextStartAt = Clock.Now + AnswerSeconds;
        }
        else if (!TeamPlay.IsBrigadeWar) FillRoom(room);
        if (!IsServerShared) return;
        var secondsLeft = TeamPlay.IsBrigadeWar ? StartRule.SecondsToWar(room, waited) : SecondsToBots(room);
        if (!lobbyPanel.ShowPlayers(GameNetwork.RoomPlayerCount, secondsLeft)) return;
        lobbyPanel.Advice?.IsOn = TeamPlay.TeamPlayId == 0 && room.Others.Any(HasNoPlatoon);
    }

    private static bool HasNoPlatoon(Player player) =>
        !GameNetwork.IsFromMenu(player.Name) && GameNetwork.DepackTeamIdFromNetPlayerName(player.Name) == 0;

    private static int CountMatesBefore(Room room) => room.Players
        .TakeWhile(static player => !player.IsMe)
        .Count(static player => GameNetwork.DepackTeamIdFromNetPlayerName(player.Name) == TeamPlay.TeamPlayId);

    void IRoomListener.PlayerJoined(Player player) => CheckPlatoonMate();
    void IRoomListener.PlayerLeft(Player player) => After(SecondsToReturn, CheckPlatoonMate);

    /// <summary>Tells the player if their teammate isn't in the room, while there is still time to leave.</summary>
    private void CheckPlatoonMate()
    {
        var mate = PlatoonController.PlatoonFriendName;
        var isAlone = TeamPlay.IsMyPlayerInTeamPlay && GameNetwork.Client.Room is { } room
            && !room.Others.Any(player => ChatManager.CorrectPlayerName(player.Name) == mate);
        lobbyPanel.RoomHeadline = isAlone
            ? Words.TeammateMissing.With(PlayerName.EscapeMarkup(mate))
            : Words.WaitingForPlayers;
    }

    /// <summary>Lets other players join until the room is full or the time set by the master client is up, and then adds bots.</summary>
    private void FillRoom(Room room)
    {
        var left = SecondsToBots(room);
        var overdue = double.IsNaN(left) ? Clock.Now - lobbyStartTime : -left;
        var isMasterSlow = overdue > BattleStart.HowLongWaitForSlowMaster;
        if (Clock.Now < _nextWriteAt || !(GameNetwork.IsMaster || isMasterSlow)) return;
        // A platoon's room is closed until another player has joined it.
        var isClosed = GameNetwork.RoomPlayerCount > 1 && room[GameNetwork.RoomParam_IsClosed].Int != 0;
        if (isClosed) GameNetwork.OpenRoomForNewPlayers(room);
        var botsComeAt = GameNetwork.GetTime() + BattleStart.SecondsToBots;
        if (double.IsNaN(left)) GameNetwork.Client.Write(GameNetwork.RoomParam_BotsComeTime, botsComeAt);
        else if (left <= 0) BotRecruiter.FillFreePlaces(room);
        else if (!isClosed) return;
        _nextWriteAt = Clock.Now + AnswerSeconds;
    }

    private static double SecondsToBots(Room room) => IsServerShared ? GameNetwork.SecondsToBots(room) : 0;

    /// <summary>
    /// Handles a new starting list immediately, within this call. From then on, messages from players who load the map faster are held back
    /// until this client has loaded it too. Otherwise, the lobby would receive them, and they would be lost.
    /// </summary>
    void IRoomListener.PropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        if (changes.ContainsKey(GameNetwork.RoomParam_BotsComeTime)) _nextWriteAt = 0; // the server has responded to the last write
        if (changes.ContainsKey(GameNetwork.RoomParam_StartingList) && GameNetwork.Client.Room is { } room) FollowStartingList(room);
    }

    private void FollowStartingList(Room room)
    {
        if (_isLeaving || !GameNetwork.IsReadyRoomStartingList(room)) return;
        isWaitingForPlayers = false;
        var list = GameNetwork.GetRoomStartingList(room);
        if (!list.IsMyPlayerOnList()) LeaveStartedRoom(list);
        else if (GameNetwork.GetRoomGameScene() is { } scene) EnterBattle(list, scene);
        else GiveUp(Words.ServerHasNoRoom, "Failed gameScene is null");
    }

    /// <summary>Called if the battle started just before this player joined. This can happen, and isn't an error.</summary>
    private void LeaveStartedRoom(StartingList list)
    {
        FWDebug.Log("Lobby: Sorry my player is not on StartingList.");
        connectedRoomName = "";
        if (TeamPlay.IsBrigadeWar) OnWarMissed();
        else if (TeamPlay.IsMyPlayerInTeamPlay && IsMateOn(list)) OnPlatoonMateMissed();
        else if (++countReadStartingList > maxReadStartingList) GoBackToMenu();
        else GameNetwork.Client.Leave(); // the search starts again once the client has left the room
    }

    private static bool IsMateOn(StartingList list) =>
        list.All.Any(static record => GameNetwork.DepackTeamIdFromNetPlayerName(record) == TeamPlay.TeamPlayId);

    private void OnWarMissed()
    {
        TeamPlay.WarResult = Words.WarHasBegun;
        GoBackToMenu();
    }

    /// <summary>
    /// Called if the teammate's battle has started without this player. Returns to the menu, where the platoon can meet again, instead of
    /// starting a battle alone.
    /// </summary>
    private void OnPlatoonMateMissed()
    {
        RequestController.PasteSystemMessage(Words.PlatoonJoinFailed, ActualChatPanel.Platoon);
        GoBackToMenu();
    }

    private void EnterBattle(StartingList list, string scene)
    {
        GameStats.Instance.NetworkPing = GameNetwork.GetNetworkPing();
        GameStats.Instance.RoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.startingList = list;
        GameConfig.JoinedRoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.Player = list.GetPlayer(GameNetwork.NetPlayerName) with { NickName = UserSettings.Instance.PlayerName };
        GameConfig.AiPlayers.AddRange(GameNetwork.BotsToSpawn(GameNetwork.Client.Room!, list));
        Tips?.HideTipsAndTrics();
        WindowManager.HideWindowConfirmQuitGame(); // it's too late to leave the lobby
        GameConfig.PrepareGameSceneForLoading(scene);
        AppManager.LoadGameScene(scene);
        Begin(ShowBothSides());
        var vehicles = list.All.Select(GameNetwork.DepackTankIdFromNetPlayerName);
        var paths = vehicles.Select(TankManager.Instance.ResolveTankResourcePathById).Distinct();
        Begin(WarmUpVehicles([.. paths]));
    }

    private IEnumerator<Wait> ShowBothSides()
    {
        yield return Wait.Frames(1); // if the map is already loaded, the battle replaces the lobby now
        Library.Find<Template>(LoadingTemplate)?.Instantiate();
        foreach (var part in Scenery) part.IsOn = false;
    }

    /// <summary>
    /// Creates one vehicle of each type before the battle, because the first one of a type takes several times as long as the next.
    /// </summary>
    private static IEnumerator<Wait> WarmUpVehicles(string[] paths)
    {
        foreach (var path in paths) Library.Prepare(path);
        yield return Wait.Frames(1); // show the players on both teams first
        foreach (var path in paths)
        {
            do yield return Wait.Frames(1);
            while (!Library.IsPrepared(path));
            _ = Library.Find<Template>(path)?.Sample;
        }
    }
}
