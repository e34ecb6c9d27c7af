using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player in the lobby room, a network room for everyone who is in the main menu. It shows who is online and transmits remote
/// calls between players. The menu also works without it.
/// </summary>
public sealed partial class ChatManager : Component, IRoomListener
{
    private readonly LobbyConnection _connection;
    private readonly PlatoonJourney _platoonJourney;
    private readonly WarJourney _warJourney;
    private readonly LobbyPresence _presence;
    private readonly FriendDepartures _friendDepartures;
    private LobbyCallLink? _callLink;

    public ChatManager()
    {
        _connection = new(this, OnLobbyJoined);
        _platoonJourney = new(this, Social.Platoon, Social.PlatoonReunion);
        _warJourney = new(this, Social.WarCountdown);
        _presence = new(this, Social.Platoon, Social.PlatoonReunion, Social.PrivateChats, Social.CallLimiter);
        _friendDepartures = new(this, Social.PlayerActivity, Social.Contacts, Social.Clan, Social.CallLimiter);
    }

    /// <summary>Raised when the player has joined the lobby room, and when they couldn't.</summary>
    internal event Action? LobbyAttemptEnded;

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
        _callLink = new(this, Client, Social.CallHandler, Social.TrustedPlayers, Social.ChatBan);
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

    private void OnLobbyJoined()
    {
        GameServer.IsLeft = false;
        Social.Refresh();
        LobbyAttemptEnded?.Invoke();
    }

    /// <summary>Called when the player opens the chat panel.</summary>
    public void OnPanelOpened()
    {
        // The announcer says that the player is connected, so this is only played while they are.
        if (!IsOffline) AudioController.Instance?.Play(Announcement.CommCenter);
        _connection.Join();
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
        if (!IsJoiningBattle) _connection.EnterRoom();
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
        LobbyAttemptEnded?.Invoke();
        GameNetwork.DisconnectFromServer();
    }

    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        Log.Info($"No connection: {cause}");
        LobbyAttemptEnded?.Invoke();
        _connection.JoinLater();
    }

    void IRoomListener.OnDisconnected() => _connection.JoinLater();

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
