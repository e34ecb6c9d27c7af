using Fenwaith.Net;

namespace Fenwaith.Game;

// From the first player in the room to the start of the battle.
public sealed partial class LobbyManageruUI
{
    /// <summary>The screen that's shown once the players on both sides are known.</summary>
    public const string LoadingTemplate = "2DUI/BattleBegins";

    private const int MaxPerTeam = GameNetwork.MaxGamePlayers / 2;

    /// <summary>How many battles may start without this player before the lobby returns to the menu.</summary>
    private const int maxReadStartingList = 3;

    /// <summary>Seconds within which the server should have answered a write to the room.</summary>
    private const double AnswerSeconds = 1;

    /// <summary>Seconds that a player gets to return after a short loss of the connection.</summary>
    private const double SecondsToReturn = 3;

    private readonly StartRule _startRule = new();
    private bool isWaitingForPlayers;
    private int countReadStartingList;
    private double _nextWriteAt, _nextStartAt;

    private void UpdateRoom(Room room)
    {
        // The last player to arrive has to leave; the others stay.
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
        else if (!TeamPlay.IsBrigadeWar) Fill(room);
        if (!IsServerShared) return;
        var secondsLeft = TeamPlay.IsBrigadeWar ? StartRule.SecondsToWar(room, waited) : SecondsToBots(room);
        if (!lobbyPanel.ShowPlayers(GameNetwork.RoomPlayerCount, secondsLeft)) return;
        lobbyPanel.Advice?.IsOn = TeamPlay.TeamPlayId == 0 && room.Others.Any(HasNoPlatoon);
    }

    /// <summary>Whether the player has no platoon.</summary>
    private static bool HasNoPlatoon(Player player) =>
        !GameNetwork.IsFromMenu(player.Name) && GameNetwork.DepackTeamIdFromNetPlayerName(player.Name) == 0;

    private static int CountMatesBefore(Room room) => room.Players
        .TakeWhile(static player => !player.IsMe)
        .Count(static player => GameNetwork.DepackTeamIdFromNetPlayerName(player.Name) == TeamPlay.TeamPlayId);

    void IRoomListener.PlayerJoined(Player player) => CheckPlatoonMate();
    void IRoomListener.PlayerLeft(Player player) => After(SecondsToReturn, CheckPlatoonMate);

    /// <summary>Tells the player if their teammate isn't in the room, in time to leave as well.</summary>
    private void CheckPlatoonMate()
    {
        var mate = PlatoonController.PlatoonFriendName;
        var isAlone = TeamPlay.IsMyPlayerInTeamPlay && GameNetwork.Client.Room is { } room
            && !room.Others.Any(player => ChatManager.CorrectPlayerName(player.Name) == mate);
        lobbyPanel.RoomHeadline = isAlone ? Words.TeammateMissing.With(PlayerName.Shown(mate)) : Words.WaitingForPlayers;
    }

    /// <summary>Lets others join until all places are taken or the time set by the master client is up. Then adds bots.</summary>
    private void Fill(Room room)
    {
        var left = SecondsToBots(room);
        var overdue = double.IsNaN(left) ? Clock.Now - lobbyStartTime : -left;
        var isMasterSlow = overdue > BattleStart.HowLongWaitForSlowMaster;
        if (Clock.Now < _nextWriteAt || !(GameNetwork.IsMaster || isMasterSlow)) return;
        // A platoon's room is closed until somebody else has joined it.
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
    /// Follows the starting list at once, inside this call. Messages that quicker players send next then wait until the map is loaded,
    /// instead of being handled in the lobby and removed with it.
    /// </summary>
    void IRoomListener.PropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        if (changes.ContainsKey(GameNetwork.RoomParam_BotsComeTime)) _nextWriteAt = 0; // this answers the last write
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

    /// <summary>Called when the battle started before the others knew of this player. That can happen, and isn't an error.</summary>
    private void LeaveStartedRoom(StartingList list)
    {
        FWDebug.Log("Lobby: Sorry my player is not on StartingList.");
        connectedRoomName = "";
        if (TeamPlay.IsBrigadeWar) OnWarMissed();
        else if (TeamPlay.IsMyPlayerInTeamPlay && IsMateOn(list)) OnPlatoonMateMissed();
        else if (++countReadStartingList > maxReadStartingList) GoBackToMenu();
        else GameNetwork.Client.Leave(); // back on the server, the search starts again
    }

    private static bool IsMateOn(StartingList list) =>
        list.All.Any(static record => GameNetwork.DepackTeamIdFromNetPlayerName(record) == TeamPlay.TeamPlayId);

    private void OnWarMissed()
    {
        TeamPlay.WarResult = Words.WarHasBegun;
        GoBackToMenu();
    }

    /// <summary>
    /// Called when the teammate is fighting without this player. They meet again in the menu, because in another battle the player would be
    /// alone.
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
        yield return Wait.Frames(1); // if nothing has to be loaded, the battle is there by now
        Library.Find<Template>(LoadingTemplate)?.Instantiate();
        foreach (var part in Scenery) part.IsOn = false;
    }

    /// <summary>Creates one vehicle of each kind before the battle, because the first takes several times as long.</summary>
    private static IEnumerator<Wait> WarmUpVehicles(string[] paths)
    {
        foreach (var path in paths) Library.Prepare(path);
        yield return Wait.Frames(1); // show both sides first
        foreach (var path in paths)
        {
            do yield return Wait.Frames(1);
            while (!Library.IsPrepared(path));
            _ = Library.Find<Template>(path)?.Sample;
        }
    }
}
