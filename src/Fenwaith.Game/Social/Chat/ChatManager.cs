using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player in the lobby room, which everyone in the menu shares and which shows who is online. The menu works without it too.
/// Calls between players are in ChatManager.Calls.cs.
/// </summary>
public sealed partial class ChatManager : Component, IRoomListener
{
    public const string allChatRoomName = Wire.LobbyRoom;

    private const double RejoinSeconds = 5, StatusDelaySeconds = 2;

    private readonly HashSet<string> _leftPlayers = [];
    private Routine? _rejoin;

    public static ChatManager? Instance => Registry<ChatManager>.Newest;

    private static RoomClient Client => GameNetwork.Client;
    private static bool IsInLobbyRoom => Client.Room?.Name == allChatRoomName;

    /// <summary>The player's nickname, as others see it.</summary>
    internal static string OwnName => UserManager.Instance.StoreMyName();

    /// <summary>True while the player is outside the lobby room and therefore can't call other players.</summary>
    public bool IsOffline => !IsInLobbyRoom;

    public override void Created()
    {
        CreateView();
        App.Quitting += LeavePlatoon; // handlers run in reverse order, so the connection can still send a goodbye
    }

    public override void Ended() => App.Quitting -= LeavePlatoon;

    /// <summary>Leaves the platoon when the game closes. Otherwise the mate would keep waiting, as after a lost connection.</summary>
    private static void LeavePlatoon() => PlatoonController.ResetPlatoonInfo(tellsMate: true);

    public override void Started()
    {
        if (Client.IsConnected) Client.PlayerName = OwnName;
    }

    public override void Frame()
    {
        CallLimiter.Frame();
        PlatoonController.Frame();
        BrigadeBattlesController.Frame();
    }

    /// <summary>
    /// Joins the lobby room. Called whenever the menu opens, and after the player has signed in or changed their nickname.
    /// </summary>
    public void Setup()
    {
        if (Scenes.IsChanging) return; // the player is on the way into a battle or the training
        if (GameServer.HasBackEnd && !UserAccount.Instance.IsLogin) return; // the server doesn't know the player yet; signing in calls this again
        if (!GameNetwork.IsIdentityCurrent) Client.Disconnect(); // the connection was made with an old nickname or sign-in
        Client.PlayerName = OwnName;
        if (IsInLobbyRoom) OnLobbyJoined(); // returning from a battle already leads into the room
        else if (BackEndManager.HasOpenOrder(Scripts.ChangeNick)) RejoinLater(); // a change of nickname is pending, so tries again later
        else ConnectToChatRoom();
    }

    /// <summary>Connects to the game server, even if it couldn't be reached earlier, since it may be back.</summary>
    public static void ConnectToChatRoom()
    {
        var isLeft = GameServer.IsLeft;
        GameServer.IsLeft = false;
        var version = BanManagerController.Instance?.ActualVersion ?? AppConstant.VersionCommCenter;
        GameNetwork.ConnectToServerAndJoinLobby(AppManager.EuropeanRegion, version);
        GameServer.IsLeft = isLeft;
    }

    public static void OnClickBackButton() => GameNetwork.DisconnectFromServer();

    /// <summary>Extracts the nickname from a player's name, which contains further data during a battle.</summary>
    public static string CorrectPlayerName(string name) => PlayerNames.NickOf(name);

    public static IReadOnlyList<Player> GetUserList() => Client.Room?.Others ?? [];
    public static bool UserIsOnline(string name) => GetUserList().Any(player => player.Name.Trim() == name.Trim());

    /// <summary>
    /// Returns the latest entry: after a crash and restart, a player is listed twice until the server drops the old connection.
    /// </summary>
    public static Player? GetTargetPlayer(string name) => GetUserList().LastOrDefault(player => player.Name == name);

    // ---- events of the room ----

    void IRoomListener.ConnectedToMaster()
    {
        if (GameNetwork.IsIdentityCurrent) Client.PlayerName = OwnName;
    }

    void IRoomListener.JoinedLobby()
    {
        if (_joinRoutine != null) return; // on the way into a battle with the mate, or a clan war
        if (GameNetwork.IsIdentityCurrent) Client.JoinOrCreate(new() { Name = allChatRoomName });
        else Setup(); // the player has signed in since then
    }

    void IRoomListener.JoinedRoom()
    {
        if (_joinRoutine != null) return;
        FWDebug.Log($"OnJoinedRoom: {Client.Room}");
        PlatoonController.AwaitReturningMate(); // the mate may have given up on the player in the meantime
        OnLobbyJoined();
    }

    private static void OnLobbyJoined()
    {
        Nicks.Refresh();
        AppManager.FirstConnection = true;
        GameServer.IsLeft = false;
        NotificationController.GetNotification();
        FetchMissedMessages();
        ClanManager.Setup();
        FinishSignIn();
    }

    /// <summary>Fetches chat messages that the player missed while disconnected. Clan and platoon messages are fetched elsewhere.</summary>
    private static void FetchMissedMessages()
    {
        PublicMessages.HasNewMessages = true;
        foreach (var talk in PrivateUserCollection.UserMessages) RequestController.FetchPrivateMessages(talk.UserName);
    }

    void IRoomListener.JoinFailed(RoomFailure cause, string message)
    {
        if (_joinRoutine == null) Client.Create(new() { Name = allChatRoomName });
        else if (TeamPlay.IsBrigadeWar && cause == RoomFailure.Closed) HandleMissedWar();
    }

    void IRoomListener.CreateFailed(RoomFailure cause, string message)
    {
        if (_joinRoutine != null) return;
        FWDebug.Log($"Can't join the common room: {cause} {message}");
        FinishSignIn();
        OnClickBackButton();
    }

    void IRoomListener.ConnectFailed(LossCause cause)
    {
        FWDebug.Log($"No connection: {cause}");
        FinishSignIn();
        RejoinLater();
    }

    void IRoomListener.Disconnected() => RejoinLater();

    /// <summary>Joins the lobby room again after a pause. A player who leaves for a battle has left the menu by then.</summary>
    private void RejoinLater()
    {
        _rejoin?.Stop();
        _rejoin = After(RejoinSeconds, Setup);
    }

    void IRoomListener.PlayerJoined(Player player)
    {
        UserRelations.leftUsers.Remove(player.Name.Trim());
        _leftPlayers.Remove(player.Name); // they may become the player's mate before the server is asked who has left
        if (player.Name == TrustedPlayers.Mate)
        {
            if (IsPlatoonActual) PlatoonController.SendReadyState(); // the mate couldn't be called while in another room
            else PlatoonController.AwaitReturningMate(); // the mate may have restarted their game, which then knows of no platoon
        }
        // While disconnected, they may have written something without being able to announce it.
        if (PrivateUserCollection.Find(player.Name) is { Left: false }) RequestController.FetchPrivateMessages(player.Name);
    }

    void IRoomListener.PlayerLeft(Player player)
    {
        if (IsPlatoonActual) return; // both players leave the room for their battle
        if (player.Name == TrustedPlayers.Mate) CallLimiter.Run("mate", RejoinSeconds, () => Instance?.Begin(CheckWhoLeft([player.Name])));
        else if (Nicks.IsKnown(player.Name))
        {
            _leftPlayers.Add(player.Name); // with thousands of players, known ones leave all the time, so one request covers several
            CallLimiter.Run("left", RejoinSeconds, static () => Instance?.CheckLeftPlayers());
        }
        // The player has gone offline, or into a battle, which the server knows a moment later.
        if (UserRelations.Friends.Contains(player.Name)) UpdateBusyList(BackEndManager.ListOfFriends);
        if (TrustedPlayers.Clan.ContainsKey(player.Name)) UpdateBusyList(BackEndManager.ListOfClan);
    }

    /// <summary>
    /// Checks players who have left the room. They may have changed their nickname, which makes them leave and return under the new one.
    /// </summary>
    private static IEnumerator<Wait> CheckWhoLeft(string[] nicks)
    {
        if (Nicks.Refresh(nicks) is { } answer) yield return Wait.For(answer);
        foreach (var nick in nicks) PlatoonController.OnMateDisconnected(nick);
    }

    private void CheckLeftPlayers()
    {
        if (_leftPlayers.Count > 0) Begin(CheckWhoLeft([.. _leftPlayers]));
        _leftPlayers.Clear();
    }

    private void UpdateBusyList(int list) => After(StatusDelaySeconds, () =>
        CallLimiter.Run($"busy {list}", RejoinSeconds, () => BackEndManager.Instance?.GetBusyList(list)));

    /// <summary>Finishes signing in and shows the news, once per session, whether or not the lobby room could be joined.</summary>
    private static void FinishSignIn()
    {
        if (AppManager.IsLoginComplete || MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true) return;
        AppManager.IsLoginComplete = true;
        StartManager.Instance?.ShowNewsPanel();
    }
}
