using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Takes a platoon from the lobby room into a battle. The leader looks for a room in which other players are waiting, returns, and tells
/// the teammate which room to join. If one of the two doesn't arrive in time, both return to the lobby room. Players also join the battles
/// of clan wars this way, but each of them on their own.
/// </summary>
/// <param name="lobby">Sends the messages to the teammate's game, and runs the routines.</param>
internal sealed class TeamJourney(ChatManager lobby)
{
    private enum Stage
    {
        InLobby,

        /// <summary>The leader is looking for a room, and will tell this player which one to join.</summary>
        AwaitingRoom,

        /// <summary>The player is joining a battle. As the leader of a platoon, they first look for one.</summary>
        Joining,
    }

    private const string EraRequestMessage = "Get Era MM", EraReplyMessage = "Send Era MM", JoinRoomMessage = "Private room";
    private const double EraReplyTimeoutSeconds = 4, RoomSearchTimeoutSeconds = 5;
    private const double RoomMessageTimeoutSeconds = EraReplyTimeoutSeconds + RoomSearchTimeoutSeconds;
    private const double RoomJoinTimeoutSeconds = 7, RetrySeconds = 0.2;
    private const int RoomNameLength = 9, MaxPlatoonId = 9999;

    /// <summary>
    /// Maximum number of players in a room that the platoon can join, including this player. If there were more, the room might be full
    /// before both players arrive.
    /// </summary>
    private const int MaxPlayersInRoom = 8;

    /// <summary>
    /// The platoon doesn't join a room if bots fill it in less than this many seconds. On a slow connection, the battle might start without
    /// the platoon.
    /// </summary>
    private const double MinSecondsBeforeBots = 2;

    private Stage _stage;
    private Routine? _joinRoutine, _roomMessageTimeout;
    private (string Era, int Level)? _teammateInfo;

    public bool IsUnderWay => _stage != Stage.InLobby;
    public bool IsJoining => _stage == Stage.Joining;

    private static RoomClient Client => GameNetwork.Client;
    private static int OwnMatchMakingLevel => GameNetwork.ResolveMatchMakingId(UserSettings.Instance.SelectedTankId);

    /// <summary>Starts the platoon's battle if the player leads the platoon and both are ready.</summary>
    public void StartPlatoonBattle()
    {
        if (!IsUnderWay && PlatoonController.CanPlay) Join(LeadIntoBattle(PlatoonController.PlatoonFriendName));
    }

    /// <summary>Joins the room of a clan war. Only the players in the teams know the name of the room.</summary>
    public void StartWar()
    {
        if (!IsJoining) Join(GoToWar());
    }

    private void Join(IEnumerator<Wait> steps)
    {
        _stage = Stage.Joining;
        _joinRoutine = lobby.Begin(steps);
    }

    private IEnumerator<Wait> LeadIntoBattle(string teammateNick)
    {
        _teammateInfo = null;
        SendToTeammate(teammateNick, EraRequestMessage, $"{AppManager.era}");
        PlatoonController.ShowStartingStatus();
        var deadline = Clock.Now + EraReplyTimeoutSeconds;
        while (_teammateInfo == null && PlatoonController.CanPlay && Clock.Now < deadline) yield return Wait.ForFrames(1);
        if (_teammateInfo == null && PlatoonController.CanPlay) PlatoonController.AwaitTeammate(); // the teammate may have restarted
        if (_teammateInfo is not var (era, teammateLevel) || era != $"{AppManager.era}")
        {
            CancelBattle(_teammateInfo == null ? UiText.PlatoonJoinFailed : UiText.DifferentEras);
            yield break;
        }
        var level = ChatManager.GetMaxMatchMaking(OwnMatchMakingLevel, teammateLevel);
        var roomName = "";
        yield return Wait.ForOperation(lobby.Begin(FindBattleRoom(level, foundRoomName => roomName = foundRoomName)));
        if (roomName == "" || !PlatoonController.CanPlay || ChatManager.GetTargetPlayer(teammateNick) == null)
        {
            CancelBattle(UiText.PlatoonJoinFailed);
            yield break;
        }
        var id = Dice.NextInteger(1, MaxPlatoonId);
        SendToTeammate(teammateNick, JoinRoomMessage, roomName, id.ToString(CultureInfo.InvariantCulture));
        yield return Wait.ForOperation(lobby.Begin(JoinBattleRoom(roomName, id, teammateNick, level)));
    }

    /// <summary>
    /// Looks for a room in which players are waiting for a battle on this matchmaking level, then returns to the lobby room. If there is
    /// none, creates one. It stays open while the platoon is on its way, so that friends who press Play at the same time join it too.
    /// </summary>
    /// <param name="onFound">Called with the name of the room to join. If it doesn't exist, the leader creates it.</param>
    private IEnumerator<Wait> FindBattleRoom(int level, Action<string> onFound)
    {
        var roomName = "";
        var hasSearched = false;
        var deadline = Clock.Now + RoomSearchTimeoutSeconds;
        Client.LeaveRoom();
        while (Clock.Now < deadline && !(hasSearched && !lobby.IsOffline))
        {
            if (Client.Room is { } room && lobby.IsOffline)
            {
                var hasSpace = GameNetwork.RoomPlayerCount <= MaxPlayersInRoom;
                if (hasSpace && GameNetwork.GetSecondsToBots(room) is not < MinSecondsBeforeBots) roomName = room.Name;
                Client.LeaveRoom();
            }
            else if (Client.State == ClientState.Lobby && !hasSearched)
            {
                GameNetwork.JoinRandomRoomForTeamPlay(level);
                hasSearched = true;
            }
            else if (Client.State == ClientState.Lobby) ChatManager.JoinLobbyRoom();
            yield return Wait.ForFrames(1);
        }
        if (!lobby.IsOffline) onFound(roomName == "" ? RandomText.CreateName(RoomNameLength) : roomName);
    }

    /// <param name="level">Matchmaking level of the room. Only passed by the leader, who may have to create the room.</param>
    private IEnumerator<Wait> JoinBattleRoom(string roomName, int id, string teammateNick, int? level = null)
    {
        TeamPlay.IsOpenTeamPlay = true;
        TeamPlay.IsTeamPlayMaster = level != null;
        TeamPlay.TeamFriend = teammateNick;
        TeamPlay.TeamMatchMaking = level ?? OwnMatchMakingLevel;
        Client.LeaveRoom();
        // Other players may start the battle in that room at any moment, so neither player continues before both have joined it.
        for (var deadline = Clock.Now + RoomJoinTimeoutSeconds; !AreBothInRoom();)
        {
            if (Clock.Now >= deadline || !PlatoonController.IsReady)
            {
                CancelBattle(UiText.PlatoonJoinFailed);
                yield break;
            }
            if (Client.State == ClientState.Lobby)
            {
                if (level is { } roomLevel)
                    GameNetwork.JoinOrCreateChatRoom(roomName, isVisible: true, GameNetwork.MaxGamePlayers, roomLevel);
                else GameNetwork.JoinPrivateRoom(roomName); // fails until the leader has created the room
            }
            yield return Wait.ForSeconds(RetrySeconds);
        }
        TeamPlay.TeamPlayId = id;
        AppManager.LoadLobbyScene();

        bool AreBothInRoom() => Client.Room?.Name == roomName && Client.Room.OtherPlayers.Any(IsTeammate);
        bool IsTeammate(Player player) => ChatManager.CorrectPlayerName(player.Name) == teammateNick;
    }

    private IEnumerator<Wait> GoToWar()
    {
        Log.Info($"CONNECTING TO {TeamPlay.BrigadeRoomName}");
        Client.LeaveRoom();
        for (var deadline = Clock.Now + RoomJoinTimeoutSeconds; Client.Room?.Name != TeamPlay.BrigadeRoomName;)
        {
            if (Clock.Now >= deadline)
            {
                CancelWar(); // BrigadeBattlesController tries again as long as the war is open
                yield break;
            }
            if (Client.State == ClientState.Lobby) GameNetwork.JoinOrCreateRoomForBrigadeWar();
            yield return Wait.ForSeconds(RetrySeconds);
        }
        AppManager.LoadLobbyScene();
    }

    /// <summary>Stops trying to join a clan war, because its battle has started without the player.</summary>
    public void HandleMissedWar()
    {
        _joinRoutine?.Stop();
        BrigadeBattlesController.HandleMissedWar();
        CancelWar();
    }

    private void CancelWar()
    {
        _stage = Stage.InLobby;
        TeamPlay.ClearWar();
        ReturnToLobby();
    }

    /// <summary>
    /// Cancels joining a battle, returns to the lobby room and tells the player why. The teammate doesn't need a message, because their
    /// attempt fails too when the time is up.
    /// </summary>
    private void CancelBattle(Phrase reason)
    {
        _stage = Stage.InLobby;
        TeamPlay.IsOpenTeamPlay = false;
        TeamPlay.TeamPlayId = 0;
        var isTeammateInLobby = !lobby.IsOffline && ChatManager.GetTargetPlayer(PlatoonController.PlatoonFriendName) != null;
        if (isTeammateInLobby) PlatoonController.SendReadyState(); // the teammate couldn't receive the ready state until now
        else PlatoonController.AwaitTeammate();
        PlatoonController.UpdateStatus();
        if (PlatoonController.IsInPlatoon) ChatNotices.Show(reason, ActualChatPanel.Platoon);
        ReturnToLobby();
    }

    /// <summary>
    /// Called if the leader hasn't told the player in time which room to join. The leader may have left the platoon without being able to
    /// notify the player.
    /// </summary>
    private void HandleRoomMessageTimeout()
    {
        if (_stage != Stage.AwaitingRoom) return; // the player is already joining the room, or has given up
        _stage = Stage.InLobby;
        PlatoonController.AwaitTeammate();
        PlatoonController.UpdateStatus();
    }

    private void ReturnToLobby()
    {
        if (Client.Room != null && lobby.IsOffline) Client.LeaveRoom();
        else if (Client.State == ClientState.Lobby) ChatManager.JoinLobbyRoom();
    }

    private void SendToTeammate(string teammateNick, string messageType, params ReadOnlySpan<string> arguments) =>
        lobby.Call(
            LobbyCalls.SendChatMessageForPlatoon,
            $"{ChatManager.OwnName}{Separator.Setting}{string.Join('#', [teammateNick, messageType, .. arguments])}");

    /// <summary>Handles messages from the teammate's game while the platoon is joining a battle.</summary>
    public void HandleMessage(string message)
    {
        if (!PlatoonController.IsInPlatoon) return;
        var teammateNick = PlatoonController.PlatoonFriendName;
        switch (message.Split('#'))
        {
            case [_, EraRequestMessage, _] when !PlatoonController.IsMaster && PlatoonController.IsReady:
                AwaitRoom(teammateNick);
                break;
            case [_, EraReplyMessage, var era, var level] when PlatoonController.IsMaster:
                _teammateInfo = (era, ConvertUtils.StringToInt(level));
                break;
            case [_, JoinRoomMessage, var roomName, var id] when _stage == Stage.AwaitingRoom && PlatoonController.IsReady:
                Log.Info($"ServiceJoinToPrivateGame: {message}");
                Join(JoinBattleRoom(roomName, ConvertUtils.StringToInt(id), teammateNick));
                break;
        }
    }

    /// <summary>Tells the leader what they need to know to choose a room, and waits for its name.</summary>
    private void AwaitRoom(string teammateNick)
    {
        if (_stage == Stage.InLobby) _stage = Stage.AwaitingRoom;
        _roomMessageTimeout?.Stop();
        _roomMessageTimeout = lobby.RunAfter(RoomMessageTimeoutSeconds, HandleRoomMessageTimeout);
        PlatoonController.ShowStartingStatus();
        var ownLevel = OwnMatchMakingLevel.ToString(CultureInfo.InvariantCulture);
        SendToTeammate(teammateNick, EraReplyMessage, $"{AppManager.era}", ownLevel);
    }
}
