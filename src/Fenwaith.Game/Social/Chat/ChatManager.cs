using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player in the lobby room, a network room for everyone who is in the main menu. It shows who is online and transmits remote
/// calls between players. The menu also works without it.
/// </summary>
public sealed partial class ChatManager : Component, IRoomListener
{
    public const string allChatRoomName = Protocol.LobbyRoom;

    private const double RejoinDelaySeconds = 5, StatusDelaySeconds = 2;

    private readonly HashSet<string> _departedPlayers = [];
    private Routine? _rejoinRoutine;

    public static ChatManager? Instance => Registry<ChatManager>.NewestComponent;

    private static RoomClient Client => GameNetwork.Client;
    private static bool IsInLobbyRoom => Client.Room?.Name == allChatRoomName;

    /// <summary>The player's nickname, as other players see it.</summary>
    internal static string OwnName => UserManager.Instance.StorePlayerName();

    /// <summary>Whether the player is outside the lobby room and therefore can't send calls to other players.</summary>
    public bool IsOffline => !IsInLobbyRoom;

    public override void OnCreated()
    {
        CreateNetView();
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
        CallLimiter.Update();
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
        else if (BackEndManager.HasPendingOrder(Endpoints.ChangeNick)) RejoinLater(); // waits until the change of nickname is complete
        else ConnectToChatRoom();
    }

    /// <summary>
    /// Connects to the game server and joins the lobby room. Also tries a server that couldn't be reached earlier, because it may be
    /// available again.
    /// </summary>
    public static void ConnectToChatRoom()
    {
        var usedLocalServer = GameServer.IsLeft;
        GameServer.IsLeft = false;
        var version = BanManagerController.Instance?.ActualVersion ?? AppConstant.VersionCommCenter;
        GameNetwork.ConnectToServerAndJoinLobby(AppManager.EuropeanRegion, version);
        GameServer.IsLeft = usedLocalServer;
    }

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
        if (_joinRoutine != null) return; // the player is joining a platoon battle or a clan war
        if (GameNetwork.IsIdentityCurrent) Client.JoinOrCreateRoom(new() { Name = allChatRoomName });
        else Setup(); // the player has signed in since the client connected
    }

    void IRoomListener.OnJoinedRoom()
    {
        if (_joinRoutine != null) return;
        FWDebug.Log($"OnJoinedRoom: {Client.Room}");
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
        if (_joinRoutine == null) Client.CreateRoom(new() { Name = allChatRoomName });
        else if (TeamPlay.IsBrigadeWar && cause == RoomFailure.Closed) HandleMissedWar();
    }

    void IRoomListener.OnCreateFailed(RoomFailure cause, string message)
    {
        if (_joinRoutine != null) return;
        FWDebug.Log($"Can't join the common room: {cause} {message}");
        FinishSignIn();
        OnClickBackButton();
    }

    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        FWDebug.Log($"No connection: {cause}");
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

    void IRoomListener.OnPlayerJoined(Player player)
    {
        UserRelations.leftUsers.Remove(player.Name.Trim());
        _departedPlayers.Remove(player.Name); // the player is back, so there is no need to check why they left
        if (player.Name == TrustedPlayers.TeammateNick)
        {
            if (IsPlatoonActual) PlatoonController.SendReadyState(); // the teammate couldn't receive the ready state in another room
            else PlatoonController.AwaitReturningTeammate(); // after a restart, the teammate's game may no longer know of the platoon
        }
        // While disconnected, the other player may have written private messages without being able to announce them.
        if (PrivateUserCollection.Find(player.Name) is { Left: false }) RequestController.FetchPrivateMessages(player.Name);
    }

    void IRoomListener.OnPlayerLeft(Player player)
    {
        if (IsPlatoonActual) return; // both players are leaving the lobby room for their battle
        if (player.Name == TrustedPlayers.TeammateNick)
            CallLimiter.Run("mate", RejoinDelaySeconds, () => Instance?.Begin(HandleDepartedPlayers([player.Name])));
        else if (NicknameTracker.IsKnown(player.Name))
        {
            _departedPlayers.Add(player.Name); // many players may leave at the same time, so one request checks several of them
            CallLimiter.Run("left", RejoinDelaySeconds, static () => Instance?.CheckDepartedPlayers());
        }
        // The player has gone offline or started a battle. Only the server knows which, and only after a moment.
        if (UserRelations.Friends.Contains(player.Name)) UpdateBusyList(BackEndManager.FriendListType);
        if (TrustedPlayers.Clan.ContainsKey(player.Name)) UpdateBusyList(BackEndManager.ClanListType);
    }

    /// <summary>
    /// Handles players who have left the lobby room. First asks the server for new nicknames, because a player who changes theirs leaves
    /// the room and returns under the new one.
    /// </summary>
    private static IEnumerator<Wait> HandleDepartedPlayers(string[] nicks)
    {
        if (NicknameTracker.Refresh(nicks) is { } request) yield return Wait.ForOperation(request);
        foreach (var nick in nicks) PlatoonController.OnTeammateDisconnected(nick);
    }

    private void CheckDepartedPlayers()
    {
        if (_departedPlayers.Count > 0) Begin(HandleDepartedPlayers([.. _departedPlayers]));
        _departedPlayers.Clear();
    }

    private void UpdateBusyList(int listId) => RunAfter(StatusDelaySeconds, () =>
        CallLimiter.Run($"busy {listId}", RejoinDelaySeconds, () => BackEndManager.Instance?.GetBusyList(listId)));

    /// <summary>Completes the sign-in and shows the news, once per session and even if the lobby room couldn't be joined.</summary>
    private static void FinishSignIn()
    {
        if (AppManager.IsLoginComplete || MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true) return;
        AppManager.IsLoginComplete = true;
        StartManager.Instance?.ShowNewsPanel();
    }
}
