using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player in the lobby room, a network room for everyone who is in the main menu. It shows who is online and transmits remote
/// calls between players. The menu also works without it.
/// </summary>
public sealed class ChatManager : Component, IRoomListener
{
    public const string allChatRoomName = Protocol.LobbyRoom;

    private const double RejoinDelaySeconds = 5;

    private readonly TeamJourney _journey;
    private LobbyCallLink? _callLink;
    private Routine? _rejoinRoutine;

    public ChatManager()
    {
        _journey = new(this);
        Presence = new(this);
    }

    public static ChatManager? Instance => Registry<ChatManager>.NewestComponent;

    private static RoomClient Client => GameNetwork.Client;
    private static bool IsInLobbyRoom => Client.Room?.Name == allChatRoomName;

    /// <summary>The player's nickname, as other players see it.</summary>
    internal static string OwnName => UserManager.Instance.StorePlayerName();

    /// <summary>Whether the player is outside the lobby room and therefore can't send calls to other players.</summary>
    public bool IsOffline => !IsInLobbyRoom;

    /// <summary>Whether the player and their teammate are currently joining a battle.</summary>
    public bool IsPlatoonActual => _journey.IsUnderWay;

    internal LobbyPresence Presence { get; }

    public override void OnCreated()
    {
        _callLink = new(this, Client);
        App.Quitting += LeavePlatoon; // quit handlers run in reverse order, so the connection is still open for this one
    }

    public override void OnDestroyed() => App.Quitting -= LeavePlatoon;

    /// <summary>Leaves the platoon when the game closes. Otherwise, the teammate would wait for the player to return.</summary>
    private static void LeavePlatoon() => PlatoonController.ResetPlatoonInfo(shouldNotifyTeammate: true);

    public override void OnStarted()
    {
        if (Client.IsConnected) Client.PlayerName = OwnName;
    }

    public override void OnFrame()
    {
        RequestController.Limiter.Update();
        PlatoonController.Update();
        BrigadeBattlesController.Update();
    }

    /// <summary>
    /// Joins the lobby room. Called whenever the menu opens, and after the player has signed in or changed their nickname.
    /// </summary>
    public void Setup()
    {
        if (Scenes.IsChanging) return; // a battle or the tutorial is already loading
        if (GameServer.HasBackEnd && !UserAccount.Instance.IsLogin) return; // called again after signing in
        if (!GameNetwork.IsIdentityCurrent) Client.Disconnect(); // the connection still uses an old nickname or sign-in
        Client.PlayerName = OwnName;
        if (IsInLobbyRoom) OnLobbyJoined(); // after a battle, the client may already be back in the lobby room
        else if (BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick)) RejoinLater(); // under the new nickname
        else ConnectToChatRoom();
    }

    /// <summary>Connects to the game server and joins the lobby room.</summary>
    public static void ConnectToChatRoom()
    {
        var version = BanManagerController.Instance?.ActualVersion ?? AppConstant.VersionCommCenter;
        GameNetwork.ConnectToServerAndJoinLobby(AppManager.EuropeanRegion, version);
    }

    internal static void JoinLobbyRoom() => Client.JoinOrCreateRoom(new() { Name = allChatRoomName });

    // ---- platoon battles and clan wars ----

    public void OnClickMakeTeamPlay() => _journey.StartPlatoonBattle();
    internal void StartBrigadeWar() => _journey.StartWar();
    internal void DecodeMessage(string message) => _journey.HandleMessage(message);

    /// <summary>
    /// Returns the matchmaking level for both players. This is the higher one, except that a beginner with their first vehicle joins the
    /// teammate's level.
    /// </summary>
    internal static int GetMaxMatchMaking(int ownLevel, int teammateLevel)
    {
        const int beginnerLevel = (int)MatchMakingLevel.Novice;
        if (ownLevel == beginnerLevel) return teammateLevel;
        return teammateLevel == beginnerLevel ? ownLevel : Math.Max(ownLevel, teammateLevel);
    }

    // ---- players and calls ----

    public static bool SendAllChatMessage(string text) => PublicMessages.Send(text);

    /// <summary>
    /// Sends a remote call to its receivers. Players who aren't in the lobby room don't receive it. They get the same information from the
    /// server when they return.
    /// </summary>
    /// <param name="receiverNick">Nick of the receiver, if neither the type of the call nor its text determines who that is.</param>
    public void Call(LobbyCall lobbyCall, string text, string receiverNick = "") => _callLink?.Call(lobbyCall, text, receiverNick);

    /// <summary>Sends a remote call that has the player's own nick as its first field.</summary>
    internal static void CallWithOwnNick(LobbyCall lobbyCall, params IEnumerable<string> otherFields) =>
        Instance?.Call(lobbyCall, Records.Join(lobbyCall.Separator, [OwnName, .. otherFields]));

    public static void OnClickBackButton() => GameNetwork.DisconnectFromServer();

    /// <summary>Extracts the nickname from a player's network name, which contains additional data during a battle.</summary>
    public static string CorrectPlayerName(string name) => PlayerNames.GetNick(name);

    public static IReadOnlyList<Player> GetUserList() => Client.Room?.OtherPlayers ?? [];
    public static bool UserIsOnline(string name) => GetUserList().Any(player => player.Name.Trim() == name.Trim());

    /// <summary>
    /// Finds a player in the lobby room by name. After a crash and restart, a player is listed twice until the server drops the old
    /// connection, so this returns the latest entry.
    /// </summary>
    public static Player? GetTargetPlayer(string name) => GetUserList().LastOrDefault(player => player.Name == name);

    // ---- room events ----

    void IRoomListener.OnConnectedToMaster()
    {
        if (GameNetwork.IsIdentityCurrent) Client.PlayerName = OwnName;
    }

    void IRoomListener.OnJoinedLobby()
    {
        if (_journey.IsJoining) return; // the player is joining a platoon battle or a clan war
        if (GameNetwork.IsIdentityCurrent) JoinLobbyRoom();
        else Setup(); // the player has signed in since the client connected
    }

    void IRoomListener.OnJoinedRoom()
    {
        if (_journey.IsJoining) return;
        Log.Info($"OnJoinedRoom: {Client.Room}");
        PlatoonController.AwaitReturningTeammate(); // the teammate may have given up waiting for the player
        OnLobbyJoined();
    }

    private static void OnLobbyJoined()
    {
        NicknameTracker.Refresh();
        AppManager.FirstConnection = true;
        GameServer.IsLeft = false;
        NotificationController.GetNotification();
        FetchMissedMessages();
        ClanManager.Setup();
        FinishSignIn();
    }

    /// <summary>
    /// Loads chat messages that the player has missed while disconnected. Clan and platoon messages are loaded elsewhere.
    /// </summary>
    private static void FetchMissedMessages()
    {
        PublicMessages.HasNewMessages = true;
        foreach (var chat in PrivateUserCollection.UserMessages) RequestController.FetchPrivateMessages(chat.UserName);
    }

    void IRoomListener.OnJoinFailed(RoomFailure cause, string message)
    {
        if (!_journey.IsJoining) Client.CreateRoom(new() { Name = allChatRoomName });
        else if (TeamPlay.IsBrigadeWar && cause == RoomFailure.Closed) _journey.HandleMissedWar();
    }

    void IRoomListener.OnCreateFailed(RoomFailure cause, string message)
    {
        if (_journey.IsJoining) return;
        Log.Info($"Can't join the common room: {cause} {message}");
        FinishSignIn();
        OnClickBackButton();
    }

    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        Log.Info($"No connection: {cause}");
        FinishSignIn();
        RejoinLater();
    }

    void IRoomListener.OnDisconnected() => RejoinLater();

    /// <summary>Joins the lobby room again after a few seconds. If the player starts a battle in the meantime, nothing happens.</summary>
    private void RejoinLater()
    {
        _rejoinRoutine?.Stop();
        _rejoinRoutine = RunAfter(RejoinDelaySeconds, Setup);
    }

    void IRoomListener.OnPlayerJoined(Player player) => Presence.OnPlayerJoined(player);
    void IRoomListener.OnPlayerLeft(Player player) => Presence.OnPlayerLeft(player);

    /// <summary>Completes the sign-in and shows the news, once per session and even if the lobby room couldn't be joined.</summary>
    private static void FinishSignIn()
    {
        if (AppManager.IsLoginComplete || MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true) return;
        AppManager.IsLoginComplete = true;
        StartManager.Instance?.ShowNewsPanel();
    }
}
