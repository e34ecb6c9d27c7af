using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Takes a platoon from the lobby room into a battle. The leader looks for a room in which other players are waiting, returns, and tells
/// the teammate which room to join. If one of the two doesn't arrive in time, both return to the lobby room.
/// </summary>
/// <param name="lobby">Sends the messages to the teammate's game, and runs the routines.</param>
internal sealed class PlatoonJourney(ChatManager lobby, Platoon platoon, PlatoonReunion reunion)
{
    private enum Stage
    {
        InLobby,

        /// <summary>The leader is looking for a room, and will tell this player which one to join.</summary>
        AwaitingRoom,

        /// <summary>The player is joining a battle. As the leader of the platoon, they first look for one.</summary>
        Joining,
    }

    private const string EraRequestMessage = "Get Era MM", EraReplyMessage = "Send Era MM", JoinRoomMessage = "Private room";
    private const double EraReplyTimeoutSeconds = 4, RoomMessageTimeoutSeconds = EraReplyTimeoutSeconds + PlatoonRoomSearch.TimeoutSeconds;
    private const double RoomJoinTimeoutSeconds = 7, RetrySeconds = 0.2;
    private const int MaxPlatoonId = 9999;

    private Stage _stage;
    private Routine? _roomMessageTimeout;
    private (string Era, int Level)? _teammateInfo;

    public bool IsUnderWay => _stage != Stage.InLobby;
    public bool IsJoining => _stage == Stage.Joining;

    private static RoomClient Client => GameNetwork.Client;
    private static int OwnMatchMakingLevel => Matchmaking.GetLevel(UserSettings.Instance.SelectedTankId);

    /// <summary>Starts the platoon's battle if the player leads the platoon and both are ready.</summary>
    public void Start()
    {
        if (!IsUnderWay && platoon.State.CanPlay) Join(LeadIntoBattle());
    }

    private void Join(IEnumerator<Wait> steps)
    {
        _stage = Stage.Joining;
        lobby.Begin(steps);
    }

    private IEnumerator<Wait> LeadIntoBattle()
    {
        var teammate = platoon.TeammateNick;
        _teammateInfo = null;
        SendToTeammate(EraRequestMessage, $"{AppManager.era}");
        platoon.ShowStarting();
        var deadline = Clock.Now + EraReplyTimeoutSeconds;
        while (_teammateInfo == null && platoon.State.CanPlay && Clock.Now < deadline) yield return Wait.ForFrames(1);
        if (_teammateInfo == null && platoon.State.CanPlay) reunion.AwaitTeammateInMenu(); // the teammate may have restarted
        if (_teammateInfo is not var (era, teammateLevel) || era != $"{AppManager.era}")
        {
            Cancel(_teammateInfo == null ? UiText.PlatoonJoinFailed : UiText.DifferentEras);
            yield break;
        }
        var level = Matchmaking.GetPlatoonLevel(OwnMatchMakingLevel, teammateLevel);
        var search = new PlatoonRoomSearch(level);
        yield return Wait.ForOperation(lobby.Begin(search.Run()));
        if (search.RoomName is not { } roomName || !platoon.State.CanPlay || LobbyRoom.Find(teammate) == null)
        {
            Cancel(UiText.PlatoonJoinFailed);
            yield break;
        }
        var id = Dice.NextInteger(1, MaxPlatoonId);
        SendToTeammate(JoinRoomMessage, roomName, id.ToString(CultureInfo.InvariantCulture));
        yield return Wait.ForOperation(lobby.Begin(JoinRoom(roomName, id, level)));
    }

    /// <param name="level">Matchmaking level of the room. Only passed by the leader, who may have to create the room.</param>
    private IEnumerator<Wait> JoinRoom(string roomName, int id, int? level = null)
    {
        var teammate = platoon.TeammateNick;
        var battle = new PlatoonBattle { Teammate = teammate, IsLeader = level != null, Level = level ?? OwnMatchMakingLevel };
        TeamPlay.Platoon = battle;
        Client.LeaveRoom();
        // Other players may start the battle in that room at any moment, so neither player continues before both have joined it.
        for (var deadline = Clock.Now + RoomJoinTimeoutSeconds; !AreBothInRoom();)
        {
            if (Clock.Now >= deadline || !platoon.State.IsReady)
            {
                Cancel(UiText.PlatoonJoinFailed);
                yield break;
            }
            if (Client.State == ClientState.Lobby)
            {
                if (level is { } roomLevel)
                    GameNetwork.Rooms.JoinOrCreatePlatoonRoom(roomName, roomLevel);
                else GameNetwork.Client.JoinRoom(roomName); // fails until the leader has created the room
            }
            yield return Wait.ForSeconds(RetrySeconds);
        }
        TeamPlay.Platoon = battle with { Id = id };
        GameScenes.LoadLobby();

        bool AreBothInRoom() => Client.Room?.Name == roomName && Client.Room.OtherPlayers.Any(IsTeammate);
        bool IsTeammate(Player player) => PlayerNames.GetNick(player.Name) == teammate;
    }

    /// <summary>
    /// Returns to the lobby room and tells the player why. The teammate doesn't need a message, because their attempt fails too when the
    /// time is up.
    /// </summary>
    private void Cancel(Phrase reason)
    {
        _stage = Stage.InLobby;
        TeamPlay.Platoon = null;
        var isTeammateInLobby = !lobby.IsOffline && LobbyRoom.Find(platoon.TeammateNick) != null;
        if (isTeammateInLobby) platoon.SendReadyState(); // the teammate couldn't receive the ready state until now
        else reunion.AwaitTeammateInMenu();
        platoon.ShowStatus();
        if (platoon.State.IsInPlatoon) ChatNotices.In(ActualChatPanel.Platoon).Show(reason);
        LobbyRoom.Return();
    }

    // ---- messages between the two games ----

    private void SendToTeammate(string messageType, params ReadOnlySpan<string> arguments) => lobby.Call(
        LobbyCalls.SendChatMessageForPlatoon,
        $"{ChatManager.OwnName}{Separator.Setting}{string.Join('#', [platoon.TeammateNick, messageType, .. arguments])}");

    /// <summary>Handles messages from the teammate's game while the platoon is joining a battle.</summary>
    public void HandleMessage(string message)
    {
        if (!platoon.State.IsInPlatoon) return;
        switch (message.Split('#'))
        {
            case [_, EraRequestMessage, _] when platoon.State is { IsLeader: false, IsReady: true }:
                AwaitRoom();
                break;
            case [_, EraReplyMessage, var era, var level] when platoon.State.IsLeader:
                _teammateInfo = (era, ConvertUtils.StringToInt(level));
                break;
            case [_, JoinRoomMessage, var roomName, var id] when _stage == Stage.AwaitingRoom && platoon.State.IsReady:
                Log.Info($"ServiceJoinToPrivateGame: {message}");
                Join(JoinRoom(roomName, ConvertUtils.StringToInt(id)));
                break;
        }
    }

    /// <summary>Tells the leader what they need to know to choose a room, and waits for its name.</summary>
    private void AwaitRoom()
    {
        if (_stage == Stage.InLobby) _stage = Stage.AwaitingRoom;
        _roomMessageTimeout?.Stop();
        _roomMessageTimeout = lobby.RunAfter(RoomMessageTimeoutSeconds, HandleRoomMessageTimeout);
        platoon.ShowStarting();
        SendToTeammate(EraReplyMessage, $"{AppManager.era}", OwnMatchMakingLevel.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// Called if the leader hasn't told the player in time which room to join. The leader may have left the platoon without being able to
    /// notify the player.
    /// </summary>
    private void HandleRoomMessageTimeout()
    {
        if (_stage != Stage.AwaitingRoom) return; // the player is already joining the room, or has given up
        _stage = Stage.InLobby;
        reunion.AwaitTeammateInMenu();
        platoon.ShowStatus();
    }
}
