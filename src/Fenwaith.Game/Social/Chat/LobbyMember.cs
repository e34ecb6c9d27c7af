namespace Fenwaith.Game;

/// <summary>
/// Keeps the player in the lobby room while they are in the menu. Through this room, players see who is online, and
/// their games exchange lobby calls, such as invitations. The rest of the menu works without it.
/// </summary>
public class LobbyMember : Component, IRoomListener
{
    private readonly Social _social = Social.Instance;
    private readonly NetworkSession _network = GameNetwork.Session;
    private readonly LobbyConnection _connection;
    private readonly PlatoonJourney _platoonJourney;
    private readonly WarJourney _warJourney;
    private readonly LobbyPresence _presence;
    private readonly LobbyCallLink _callLink;

    public LobbyMember()
    {
        _connection = new(this, _network, _social.Messenger, OnLobbyRoomEntered);
        _callLink = new(this, _social.CallDispatcher, _social.GetTrustedPlayers, _social.ChatBan);
        _platoonJourney = new(
            this, _network, _social.Messenger, _social.Platoon, _social.PlatoonActions.Reunion, UserSettings.Instance,
            _social.Notices.In(ChatTab.Platoon));
        _warJourney = new(this, _network, _social.Wars.Entry);
        _presence = new(
            this, _social.Platoon, _social.PlatoonActions.Reunion, _social.PrivateChats, _social.IncomingPrivateChats,
            _social.NicknameTracker, _social.CallLimiter);
    }

    /// <summary>Raised when the player has joined the lobby room, and when an attempt to join it has failed.</summary>
    internal event Action? LobbyAttemptEnded;

    private RoomClient Client => _network.Client;

    /// <summary>Whether the player is outside the lobby room and therefore can't send calls to other players.</summary>
    public bool IsOffline => !LobbyRoom.IsJoined;

    /// <summary>Whether the player is on the way to a battle of their platoon or clan, even if still in the lobby room.</summary>
    public bool IsLeavingForBattle => _platoonJourney.IsUnderWay || _warJourney.IsUnderWay;

    /// <summary>Whether the player can go to a clan war. They can't on the way to a battle, or before the last war has ended.</summary>
    internal bool CanStartWar => TeamPlay.War == null && !IsLeavingForBattle;

    /// <summary>Whether the client has left the lobby room for a battle, so that events about rooms aren't about the lobby room.</summary>
    private bool HasLeftForBattle => _platoonJourney.HasLeftLobby || _warJourney.IsUnderWay;

    public override void OnCreated()
    {
        _callLink.Connect(Client);
        App.Quitting += LeavePlatoon; // runs before the connection is closed, because quit handlers run in reverse order
    }

    public override void OnDestroyed() => App.Quitting -= LeavePlatoon;

    /// <summary>Leaves the platoon when the game closes. Otherwise, the teammate would wait for the player to return.</summary>
    private void LeavePlatoon() => _social.Platoon.Disband();

    public override void OnStarted()
    {
        if (Client.IsConnected) Client.PlayerName = _social.Messenger.OwnNick;
    }

    // Only the menu has a lobby member, and only there are these updates needed.
    public override void OnFrame() => _social.Update();

    private void OnLobbyRoomEntered()
    {
        GameServer.IsUnreachable = false; // the server that the player has chosen can be reached again
        _social.Refresh();
        LobbyAttemptEnded?.Invoke();
    }

    public void OnChatPanelOpened()
    {
        // The announcer says that the player is connected, so this is only played while they are.
        if (!IsOffline) AudioController.Instance?.Play(Announcement.CommCenter);
        _connection.Join();
    }

    /// <summary>Sends a lobby call. Players outside the lobby room get the same information from the server when they return.</summary>
    /// <param name="receiverNick">Nick of the receiver, if neither the type of the call nor its text determines who that is.</param>
    public void Call(LobbyCall lobbyCall, string text, string receiverNick = "") => _callLink.Call(lobbyCall, text, receiverNick);

    public void JoinLobbyRoom() => _connection.Join();

    // Battles of the player's platoon or clan

    public void StartPlatoonBattle() => _platoonJourney.Start();
    internal void HandlePlatoonMessage(string text) => _platoonJourney.HandleMessage(text);
    internal void StartWar(ClanWarBattle war) => _warJourney.Start(war);

    // Events of the room server. While the player is on the way to a battle, these are about battle rooms.

    void IRoomListener.OnConnectedToMaster()
    {
        if (_connection.IsIdentityCurrent) Client.PlayerName = _social.Messenger.OwnNick;
    }

    /// <summary>Called when the client is connected and in no room. The server calls that its lobby, but it isn't the lobby room.</summary>
    void IRoomListener.OnJoinedLobby()
    {
        if (!HasLeftForBattle) _connection.OnConnected();
    }

    void IRoomListener.OnJoinedRoom()
    {
        if (HasLeftForBattle) return;
        Log.Info($"OnJoinedRoom: {Client.Room}");
        _social.PlatoonActions.Reunion.AwaitTeammate(); // the teammate has to confirm that they are still in the platoon
        OnLobbyRoomEntered();
    }

    void IRoomListener.OnJoinFailed(RoomFailure cause, string message)
    {
        if (_warJourney.IsUnderWay) _warJourney.OnJoinFailed(cause);
        else if (!HasLeftForBattle) LobbyRoom.Create(); // there may be no lobby room yet
    }

    void IRoomListener.OnCreateFailed(RoomFailure cause, string message)
    {
        if (HasLeftForBattle) return;
        Log.Info($"Can't join the common room: {cause} {message}");
        LobbyAttemptEnded?.Invoke();
        _network.Disconnect();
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
        _social.PlayerActivity.OnPlayerJoined(player.Name.Trim());
        _presence.OnPlayerJoined(player);
    }

    void IRoomListener.OnPlayerLeft(Player player)
    {
        if (IsLeavingForBattle) return; // both players are leaving the lobby room for their battle
        _presence.OnPlayerLeft(player);
        _social.PlayerActivity.OnPlayerLeft(player.Name);
    }
}
