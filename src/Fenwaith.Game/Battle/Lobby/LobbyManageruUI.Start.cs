using Fenwaith.Net;

namespace Fenwaith.Game;

// From the first player in the room to the battle.
public sealed partial class LobbyManageruUI
{
    /// <summary>What is seen from the moment in which both sides are known.</summary>
    public const string LoadingTemplate = "2DUI/BattleBegins";

    private const int MostOnSide = GameNetwork.MaxGamePlayers / 2;

    /// <summary>So many rooms may begin without this player before the menu is the better place.</summary>
    private const int maxReadStartingList = 3;

    /// <summary>Seconds in which the answer to what this game has written into the room should be here.</summary>
    private const double AnswerSeconds = 1;

    /// <summary>Whoever has lost his line for a moment is back by then.</summary>
    private const double SecondsToReturn = 3;

    private readonly StartRule _start = new();
    private bool isWaitingForPlayers;
    private int countReadStartingList;
    private double _writesAgainAt, _startsAgainAt;

    private void Gather(Room room)
    {
        // Whoever comes last finds no place; the others stay.
        if (TeamPlay.IsBrigadeWar && CountMatesBefore(room) >= MostOnSide)
        {
            GiveUp(Words.SideIsFull, "this side has its players");
            return;
        }
        var waited = Clock.Now - lobbyStartTime;
        if (_start.Holds(room, waited))
        {
            if (Clock.Now < _startsAgainAt) return;
            GameNetwork.StartBattle(room);
            _startsAgainAt = Clock.Now + AnswerSeconds;
        }
        else if (!TeamPlay.IsBrigadeWar) Fill(room);
        if (!CanOthersCome) return;
        var secondsLeft = TeamPlay.IsBrigadeWar ? StartRule.SecondsToWar(room, waited) : SecondsToBots(room);
        if (!lobbyPanel.ShowPlayers(GameNetwork.RoomPlayerCount, secondsLeft)) return;
        lobbyPanel.Advice?.IsOn = TeamPlay.TeamPlayId == 0 && room.Others.Any(IsAlone);
    }

    /// <summary>Without a platoon.</summary>
    private static bool IsAlone(Player player) =>
        !GameNetwork.IsFromMenu(player.Name) && GameNetwork.DepackTeamIdFromNetPlayerName(player.Name) == 0;

    private static int CountMatesBefore(Room room) => room.Players
        .TakeWhile(static player => !player.IsMe)
        .Count(static player => GameNetwork.DepackTeamIdFromNetPlayerName(player.Name) == TeamPlay.TeamPlayId);

    void IRoomListener.PlayerJoined(Player player) => LookForMate();
    void IRoomListener.PlayerLeft(Player player) => After(SecondsToReturn, LookForMate);

    /// <summary>Whoever would go into battle without his mate reads it in time to leave too. That one may still come back.</summary>
    private void LookForMate()
    {
        var mate = PlatoonController.PlatoonFriendName;
        var isAlone = TeamPlay.IsMyPlayerInTeamPlay && GameNetwork.Client.Room is { } room
            && !room.Others.Any(player => ChatManager.CorrectPlayerName(player.Name) == mate);
        lobbyPanel.InRoom = isAlone ? Words.MateIsNotHere.With(PlayerName.Shown(mate)) : Words.WaitingForPlayers;
    }

    /// <summary>Others may come until all places are taken. The room's master says how long they can, and brings bots then.</summary>
    private void Fill(Room room)
    {
        var left = SecondsToBots(room);
        var overdue = double.IsNaN(left) ? Clock.Now - lobbyStartTime : -left;
        var isMasterSlow = overdue > BattleStart.HowLongWaitForSlowMaster;
        if (Clock.Now < _writesAgainAt || !(GameNetwork.IsMaster || isMasterSlow)) return;
        var isClosed = GameNetwork.RoomPlayerCount > 1 && room[GameNetwork.RoomParam_IsClosed].Int != 0; // a platoon's
        if (isClosed) GameNetwork.OpenRoomForNewPlayers(room);
        var botsComeAt = GameNetwork.GetTime() + BattleStart.SecondsToBots;
        if (double.IsNaN(left)) GameNetwork.Client.Write(GameNetwork.RoomParam_BotsComeTime, botsComeAt);
        else if (left <= 0) BotRecruiter.TakeFreePlaces(room);
        else if (!isClosed) return;
        _writesAgainAt = Clock.Now + AnswerSeconds;
    }

    private static double SecondsToBots(Room room) => CanOthersCome ? GameNetwork.SecondsToBots(room) : 0;

    /// <summary>
    /// The list leads on at once, inside this call: what quicker players send next then waits for the map,
    /// instead of coming into the lobby and going with it.
    /// </summary>
    void IRoomListener.PropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        if (changes.ContainsKey(GameNetwork.RoomParam_BotsComeTime)) _writesAgainAt = 0; // that was the answer
        if (changes.ContainsKey(GameNetwork.RoomParam_StartingList) && GameNetwork.Client.Room is { } room) FollowList(room);
    }

    private void FollowList(Room room)
    {
        if (_isLeaving || !GameNetwork.IsReadyRoomStartingList(room)) return;
        isWaitingForPlayers = false;
        var list = GameNetwork.GetRoomStartingList(room);
        if (!list.IsMyPlayerOnList()) LookElsewhere(list);
        else if (GameNetwork.GetRoomGameScene() is { } scene) EnterBattle(list, scene);
        else GiveUp(Words.ServerHasNoRoom, "Failed gameScene is null");
    }

    /// <summary>The battle has begun just before the others heard of this player. That happens, and is no error.</summary>
    private void LookElsewhere(StartingList list)
    {
        FWDebug.Log("Lobby: Sorry my player is not on StartingList.");
        connectedRoomName = "";
        if (TeamPlay.IsBrigadeWar) MissWar();
        else if (TeamPlay.IsMyPlayerInTeamPlay && IsMateOn(list)) MissMate();
        else if (++countReadStartingList > maxReadStartingList) GoBackToMenu();
        else GameNetwork.Client.Leave(); // from the server's door the search begins anew
    }

    private static bool IsMateOn(StartingList list) =>
        list.All.Any(static record => GameNetwork.DepackTeamIdFromNetPlayerName(record) == TeamPlay.TeamPlayId);

    private void MissWar()
    {
        TeamPlay.WarResult = Words.WarHasBegun;
        GoBackToMenu();
    }

    /// <summary>The mate fights without this player. They meet again in the menu: in another battle each would be alone.</summary>
    private void MissMate()
    {
        RequestController.PasteSystemMessage(Words.PlatoonIsLate, ActualChatPanel.Platoon);
        GoBackToMenu();
    }

    private void EnterBattle(StartingList list, string scene)
    {
        GameStats.Instance.NetworkPing = GameNetwork.GetNetworkPing();
        GameStats.Instance.RoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.startingList = list;
        GameConfig.JoinedRoomName = GameNetwork.GetJoinedRoomName();
        GameConfig.Player = list.GetPlayer(GameNetwork.NetPlayerName) with { NickName = UserSettings.Instance.PlayerName };
        GameConfig.AiPlayers.AddRange(GameNetwork.BotsToBring(GameNetwork.Client.Room!, list));
        Tips?.HideTipsAndTrics();
        WindowManager.HideWindowConfirmQuitGame(); // he is asked in vain
        GameConfig.PrepareGameSceneForLoading(scene);
        AppManager.LoadGameScene(scene);
        Begin(ShowBothSides());
        var vehicles = list.All.Select(GameNetwork.DepackTankIdFromNetPlayerName);
        var paths = vehicles.Select(TankManager.Instance.ResolveTankResourcePathById).Distinct();
        Begin(TryVehicles([.. paths]));
    }

    private IEnumerator<Wait> ShowBothSides()
    {
        yield return Wait.Frames(1); // where nothing has to be prepared, the battle is there by now
        Library.Find<Template>(LoadingTemplate)?.Make();
        foreach (var part in Scenery) part.IsOn = false;
    }

    /// <summary>
    /// The first vehicle of a kind takes several times as long to make as the next one: that is better done before the battle.
    /// </summary>
    private static IEnumerator<Wait> TryVehicles(string[] paths)
    {
        foreach (var path in paths) Library.Prepare(path);
        yield return Wait.Frames(1); // the sides come first
        foreach (var path in paths)
        {
            do yield return Wait.Frames(1);
            while (!Library.IsPrepared(path));
            _ = Library.Find<Template>(path)?.Sample;
        }
    }
}
