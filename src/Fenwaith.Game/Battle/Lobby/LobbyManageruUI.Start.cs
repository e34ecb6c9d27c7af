using Fenwaith.Net;

namespace Fenwaith.Game;

// Everything that happens between entering a room and the start of the battle.
public sealed partial class LobbyManageruUI
{
    /// <summary>Template of the screen that is shown once the players on both teams are known.</summary>
    public const string LoadingTemplate = "2DUI/BattleBegins";

    private const int MaxPlayersPerTeam = GameNetwork.MaxGamePlayers / 2;

    /// <summary>The lobby returns to the menu after this many battles have started without the player.</summary>
    private const int maxReadStartingList = 3;

    /// <summary>Seconds to wait for the server's response before writing to the room again.</summary>
    private const double ResponseTimeoutSeconds = 1;

    /// <summary>Seconds that a player has to return after briefly losing the connection.</summary>
    private const double MaxReturnSeconds = 3;

    private readonly StartRule _startRule = new();
    private bool isWaitingForPlayers;
    private int countReadStartingList;
    private double _nextWriteTime, _nextStartTime;

    private void UpdateRoom(Room room)
    {
        // If a clan sends too many players, the last ones to arrive have to leave.
        if (TeamPlay.IsBrigadeWar && CountEarlierTeammates(room) >= MaxPlayersPerTeam)
        {
            GiveUp(UiText.ClanTeamIsFull, "this side is full");
            return;
        }
        var waitedSeconds = Clock.Now - lobbyStartTime;
        if (_startRule.CanStart(room, waitedSeconds))
        {
            if (Clock.Now < _nextStartTime) return;
            GameNetwork.StartBattle(room);
            _nextStartTime = Clock.Now + ResponseTimeoutSeconds;
        }
        else if (!TeamPlay.IsBrigadeWar) FillRoom(room);
        if (!IsServerShared) return;
        var secondsLeft = TeamPlay.IsBrigadeWar ? StartRule.GetSecondsToClanWar(room, waitedSeconds) : GetSecondsToBots(room);
        if (!lobbyPanel.ShowPlayers(GameNetwork.RoomPlayerCount, secondsLeft)) return;
        lobbyPanel.AdviceNode?.IsOn = TeamPlay.TeamPlayId == 0 && room.OtherPlayers.Any(HasNoPlatoon);
    }

    private static bool HasNoPlatoon(Player player) =>
        !GameNetwork.IsPlainName(player.Name) && GameNetwork.DepackTeamIdFromNetPlayerName(player.Name) == 0;

    private static int CountEarlierTeammates(Room room) => room.Players
        .TakeWhile(static player => !player.IsLocal)
        .Count(static player => GameNetwork.DepackTeamIdFromNetPlayerName(player.Name) == TeamPlay.TeamPlayId);

    void IRoomListener.OnPlayerJoined(Player player) => UpdateTeammateWarning();
    void IRoomListener.OnPlayerLeft(Player player) => RunAfter(MaxReturnSeconds, UpdateTeammateWarning);

    /// <summary>Tells the player if their teammate isn't in the room, while there is still time to leave.</summary>
    private void UpdateTeammateWarning()
    {
        var teammateName = PlatoonController.PlatoonFriendName;
        var isTeammateMissing = TeamPlay.IsMyPlayerInTeamPlay && GameNetwork.Client.Room is { } room
            && !room.OtherPlayers.Any(player => ChatManager.CorrectPlayerName(player.Name) == teammateName);
        lobbyPanel.RoomHeadline = isTeammateMissing
            ? UiText.TeammateMissing.Format(PlayerName.EscapeMarkup(teammateName))
            : UiText.WaitingForPlayers;
    }

    /// <summary>Lets other players join until the room is full or the time set by the master client is up, and then adds bots.</summary>
    private void FillRoom(Room room)
    {
        var secondsLeft = GetSecondsToBots(room);
        var overdueSeconds = double.IsNaN(secondsLeft) ? Clock.Now - lobbyStartTime : -secondsLeft;
        var isMasterSlow = overdueSeconds > BattleStart.HowLongWaitForSlowMaster;
        if (Clock.Now < _nextWriteTime || !(GameNetwork.IsMaster || isMasterSlow)) return;
        // A platoon's room is closed until another player has joined it.
        var isClosed = GameNetwork.RoomPlayerCount > 1 && room[GameNetwork.RoomParam_IsClosed].Int != 0;
        if (isClosed) GameNetwork.OpenRoomForNewPlayers(room);
        var botJoinTime = GameNetwork.GetTime() + BattleStart.BotDelaySeconds;
        if (double.IsNaN(secondsLeft)) GameNetwork.Client.Write(GameNetwork.RoomParam_BotJoinTime, botJoinTime);
        else if (secondsLeft <= 0) BotRecruiter.FillFreeSlots(room);
        else if (!isClosed) return;
        _nextWriteTime = Clock.Now + ResponseTimeoutSeconds;
    }

    private static double GetSecondsToBots(Room room) => IsServerShared ? GameNetwork.GetSecondsToBots(room) : 0;

    /// <summary>
    /// Handles a new starting list immediately. From then on, messages from players who load the map faster are kept until this client has
    /// loaded it too. Before that, the lobby would ignore them.
    /// </summary>
    void IRoomListener.OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        if (changes.ContainsKey(GameNetwork.RoomParam_BotJoinTime)) _nextWriteTime = 0; // the server has processed the last write
        if (changes.ContainsKey(GameNetwork.RoomParam_StartingList) && GameNetwork.Client.Room is { } room) ApplyStartingList(room);
    }

    private void ApplyStartingList(Room room)
    {
        if (_isLeaving || !GameNetwork.IsReadyRoomStartingList(room)) return;
        isWaitingForPlayers = false;
        var startingList = GameNetwork.GetRoomStartingList(room);
        if (!startingList.IsMyPlayerOnList()) LeaveStartedRoom(startingList);
        else if (GameNetwork.GetRoomGameScene() is { } sceneName) EnterBattle(startingList, sceneName);
        else GiveUp(UiText.ServerHasNoRoom, "Failed gameScene is null");
    }

    /// <summary>Called if the battle started just before this player joined the room.</summary>
    private void LeaveStartedRoom(StartingList startingList)
    {
        FWDebug.Log("Lobby: Sorry my player is not on StartingList.");
        connectedRoomName = "";
        if (TeamPlay.IsBrigadeWar) OnClanWarMissed();
        else if (TeamPlay.IsMyPlayerInTeamPlay && IsTeammateOnList(startingList)) OnTeammateMissed();
        else if (++countReadStartingList > maxReadStartingList) GoBackToMenu();
        else GameNetwork.Client.LeaveRoom(); // searches for another room once the client has left this one
    }

    private static bool IsTeammateOnList(StartingList startingList) =>
        startingList.All.Any(static record => GameNetwork.DepackTeamIdFromNetPlayerName(record) == TeamPlay.TeamPlayId);

    private void OnClanWarMissed()
    {
        TeamPlay.WarResult = UiText.WarHasBegun;
        GoBackToMenu();
    }

    /// <summary>
    /// Called if the teammate's battle has started without this player. Returns to the menu, where the platoon can meet again, instead of
    /// starting a battle alone.
    /// </summary>
    private void OnTeammateMissed()
    {
        RequestController.PasteSystemMessage(UiText.PlatoonJoinFailed, ActualChatPanel.Platoon);
        GoBackToMenu();
    }

    private void EnterBattle(StartingList startingList, string sceneName)
    {
        GameStats.Instance.NetworkPing = GameNetwork.GetNetworkPing();
        GameStats.Instance.RoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.startingList = startingList;
        GameConfig.JoinedRoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.Player = startingList.GetPlayer(GameNetwork.NetPlayerName) with { NickName = UserSettings.Instance.PlayerName };
        GameConfig.AiPlayers.AddRange(GameNetwork.GetBotsToSpawn(GameNetwork.Client.Room!, startingList));
        Tips?.HideTipsAndTrics();
        WindowManager.HideWindowConfirmQuitGame(); // it's too late to leave the lobby
        GameConfig.PrepareGameSceneForLoading(sceneName);
        AppManager.LoadGameScene(sceneName);
        Begin(ShowBothTeams());
        var tankIds = startingList.All.Select(GameNetwork.DepackTankIdFromNetPlayerName);
        var templatePaths = tankIds.Select(TankManager.Instance.ResolveTankResourcePathById).Distinct();
        Begin(WarmUpVehicles([.. templatePaths]));
    }

    private IEnumerator<Wait> ShowBothTeams()
    {
        yield return Wait.ForFrames(1); // if the map is already loaded, the battle starts now and this screen isn't needed
        Library.Find<Template>(LoadingTemplate)?.Instantiate();
        foreach (var sceneryNode in WaitingNodes) sceneryNode.IsOn = false;
    }

    /// <summary>
    /// Creates one vehicle of each type before the battle, because the first one of a type takes several times as long as the next.
    /// </summary>
    private static IEnumerator<Wait> WarmUpVehicles(string[] templatePaths)
    {
        foreach (var path in templatePaths) Library.Prepare(path);
        yield return Wait.ForFrames(1); // show the players on both teams first
        foreach (var path in templatePaths)
        {
            do yield return Wait.ForFrames(1);
            while (!Library.IsPrepared(path));
            _ = Library.Find<Template>(path)?.Sample;
        }
    }
}
