using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player in the lobby room, a network room for everyone who is in the main menu. It shows who is online and transmits remote
/// calls between players. The menu also works without it.
/// </summary>
public sealed partial class ChatManager : Component, IRoomListener
{
    private const double RejoinDelaySeconds = 5;

    private readonly PlatoonJourney _platoonJourney;
    private readonly WarJourney _warJourney;
    private readonly LobbyPresence _presence;
    private readonly FriendDepartures _friendDepartures;
    private LobbyCallLink? _callLink;
    private Routine? _rejoinRoutine;

    public ChatManager()
    {
        _platoonJourney = new(this, Social.Platoon, Social.PlatoonReunion);
        _warJourney = new(this, Social.WarCountdown);
        _presence = new(this, Social.Platoon, Social.PlatoonReunion, Social.PrivateChats, Social.CallLimiter);
        _friendDepartures = new(this, Social.PlayerActivity, Social.Contacts, Social.Clan, Social.CallLimiter);
    }

    public static ChatManager? Instance => Registry<ChatManager>.NewestComponent;

    private static RoomClient Client => GameNetwork.Client;

    /// <summary>Whether the player is outside the lobby room and therefore can't send calls to other players.</summary>
    public bool IsOffline => !LobbyRoom.IsJoined;

    /// <summary>Whether the player is leaving the lobby room for the battle of a platoon or a clan war, or is about to.</summary>
    public bool IsPlatoonActual => _platoonJourney.IsUnderWay || _warJourney.IsUnderWay;

    /// <summary>Whether the player is joining the battle of a platoon or a clan war, and therefore not in the lobby room.</summary>
    private bool IsJoiningBattle => _platoonJourney.IsJoining || _warJourney.IsUnderWay;

    public override void OnCreated()
    {
        _callLink = new(this, Client);
        App.Quitting += LeavePlatoon; // quit handlers run in reverse order, so the connection is still open for this one
    }

    public override void OnDestroyed() => App.Quitting -= LeavePlatoon;

    /// <summary>Leaves the platoon when the game closes. Otherwise, the teammate would wait for the player to return.</summary>
    private static void LeavePlatoon() => Social.Platoon.Disband(shouldNotifyTeammate: true);

    public override void OnStarted()
    {
        if (Client.IsConnected) Client.PlayerName = OwnName;
    }

    public override void OnFrame() => Social.Update();

    /// <summary>
    /// Joins the lobby room. Called whenever the menu opens, and after the player has signed in or changed their nickname.
    /// </summary>
    public void Setup()
    {
        if (Scenes.IsChanging) return; // a battle or the tutorial is already loading
        if (GameServer.HasBackEnd && !UserAccount.Instance.IsLogin) return; // called again after signing in
        if (!GameNetwork.IsIdentityCurrent) Client.Disconnect(); // the connection still uses an old nickname or sign-in
        Client.PlayerName = OwnName;
        if (LobbyRoom.IsJoined) OnLobbyJoined(); // after a battle, the client may already be back in the lobby room
        else if (BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick)) RejoinLater(); // the nickname is being changed
        else ConnectToChatRoom();
    }

    /// <summary>Connects to the game server and joins the lobby room.</summary>
    public static void ConnectToChatRoom()
    {
        var version = BanManagerController.Instance?.ActualVersion ?? AppConstant.VersionCommCenter;
        GameNetwork.ConnectToServerAndJoinLobby(AppManager.EuropeanRegion, version);
    }

    /// <summary>Joins the lobby room again after a few seconds. If the player starts a battle in the meantime, nothing happens.</summary>
    private void RejoinLater()
    {
        _rejoinRoutine?.Stop();
        _rejoinRoutine = RunAfter(RejoinDelaySeconds, Setup);
    }

    private static void OnLobbyJoined()
    {
        AppManager.FirstConnection = true;
        GameServer.IsLeft = false;
        Social.Refresh();
        FinishSignIn();
    }

    /// <summary>Completes the sign-in and shows the news, once per session and even if the lobby room couldn't be joined.</summary>
    private static void FinishSignIn()
    {
        if (AppManager.IsLoginComplete || MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true) return;
        AppManager.IsLoginComplete = true;
        StartManager.Instance?.ShowNewsPanel();
    }

    /// <summary>
    /// Sends a remote call to its receivers. Players who aren't in the lobby room don't receive it. They get the same information from the
    /// server when they return.
    /// </summary>
    /// <param name="receiverNick">Nick of the receiver, if neither the type of the call nor its text determines who that is.</param>
    public void Call(LobbyCall lobbyCall, string text, string receiverNick = "") => _callLink?.Call(lobbyCall, text, receiverNick);

    internal void StartBrigadeWar()
    {
        if (!_platoonJourney.IsJoining) _warJourney.Start();
    }

    // ---- room events ----

    void IRoomListener.OnConnectedToMaster()
    {
        if (GameNetwork.IsIdentityCurrent) Client.PlayerName = OwnName;
    }

    void IRoomListener.OnJoinedLobby()
    {
        if (IsJoiningBattle) return;
        if (GameNetwork.IsIdentityCurrent) LobbyRoom.Join();
        else Setup(); // the player has signed in since the client connected
    }

    void IRoomListener.OnJoinedRoom()
    {
        if (IsJoiningBattle) return;
        Log.Info($"OnJoinedRoom: {Client.Room}");
        Social.PlatoonReunion.AwaitTeammate(); // the teammate may have given up waiting for the player
        OnLobbyJoined();
    }

    void IRoomListener.OnJoinFailed(RoomFailure cause, string message)
    {
        if (_warJourney.IsUnderWay) _warJourney.OnJoinFailed(cause);
        else if (!IsJoiningBattle) Client.CreateRoom(new() { Name = allChatRoomName });
    }

    void IRoomListener.OnCreateFailed(RoomFailure cause, string message)
    {
        if (IsJoiningBattle) return;
        Log.Info($"Can't join the common room: {cause} {message}");
        FinishSignIn();
        GameNetwork.DisconnectFromServer();
    }

    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        Log.Info($"No connection: {cause}");
        FinishSignIn();
        RejoinLater();
    }

    void IRoomListener.OnDisconnected() => RejoinLater();

    void IRoomListener.OnPlayerJoined(Player player)
    {
        _friendDepartures.OnPlayerJoined(player);
        _presence.OnPlayerJoined(player);
    }

    void IRoomListener.OnPlayerLeft(Player player)
    {
        if (IsPlatoonActual) return; // both players are leaving the lobby room for their battle
        _presence.OnPlayerLeft(player);
        _friendDepartures.OnPlayerLeft(player);
    }
}
