namespace Fenwaith.Game;

/// <summary>Takes a platoon from the lobby room into a battle. If one of the two players doesn't arrive in time, both return.</summary>
/// <remarks>
/// The leader sends a <see cref="PlatoonMessage.VehicleRequest"/>, and the teammate a <see cref="PlatoonMessage.VehicleReply"/>. Then the
/// leader looks for a room in which other players are waiting, and sends its name in a <see cref="PlatoonMessage.RoomChoice"/>.
/// </remarks>
/// <param name="lobby">Sends the messages to the teammate's game, and runs the routines.</param>
internal sealed class PlatoonJourney(
    LobbyMember lobby, NetworkSession network, Messenger messenger, Platoon platoon, PlatoonReunion reunion, UserSettings profile,
    ChatNotices notices)
{
    private enum Stage
    {
        InLobby,
        FindingRoom, // only the leader
        AwaitingRoom, // only the teammate, until the leader has chosen a room
        JoiningRoom, // both. If that succeeds, the battle loads another scene, which ends this object
    }

    private const double VehicleReplyTimeoutSeconds = 4;
    private const double RoomChoiceTimeoutSeconds = VehicleReplyTimeoutSeconds + PlatoonRoomSearch.TimeoutSeconds;
    private const int MaxPlatoonId = 9999;

    private Stage _stage;

    /// <summary>Ends the wait for the leader's choice of a room.</summary>
    private Routine? _roomChoiceTimeout;
    private PlatoonMessage.VehicleReply? _teammateVehicle; // null until the teammate has replied to the leader

    public bool IsUnderWay => _stage != Stage.InLobby;

    /// <summary>Whether the client has left the lobby room, or is about to. The teammate stays there until the leader has chosen a room.</summary>
    public bool HasLeftLobby => _stage is Stage.FindingRoom or Stage.JoiningRoom;

    private string OwnEra => $"{profile.Era}";
    private int OwnLevel => Matchmaking.GetLevel(profile.SelectedTankId);

    /// <summary>Handles messages from the teammate's game while the platoon is joining a battle.</summary>
    public void HandleMessage(string text)
    {
        if (!platoon.State.IsInPlatoon) return;
        switch (PlatoonMessage.Parse(text))
        {
            case PlatoonMessage.VehicleRequest when platoon.State is { IsLeader: false, IsReady: true }:
                AwaitRoomChoice();
                break;
            case PlatoonMessage.VehicleReply vehicle when platoon.State.IsLeader:
                _teammateVehicle = vehicle;
                break;
            case PlatoonMessage.RoomChoice room when _stage == Stage.AwaitingRoom && platoon.State.IsReady:
                Log.Info($"ServiceJoinToPrivateGame: {text}");
                lobby.Begin(JoinRoom(room, new PlatoonBattle { Teammate = platoon.TeammateNick, Level = OwnLevel }));
                break;
        }
    }

    private void SendToTeammate(PlatoonMessage message) => lobby.Call(
        LobbyCalls.PlatoonBattleMessage, messenger.OwnNick + Separator.Setting + message.Format(platoon.TeammateNick));

    // The leader's part

    /// <summary>Starts the platoon's battle if the player leads the platoon and both are ready.</summary>
    public void Start()
    {
        if (IsUnderWay || !platoon.State.CanPlay) return;
        _stage = Stage.FindingRoom;
        lobby.Begin(LeadIntoBattle());
    }

    private IEnumerator<Wait> LeadIntoBattle()
    {
        var teammate = platoon.TeammateNick;

        // Ask for the teammate's vehicle, which affects the choice of a room.
        _teammateVehicle = null;
        SendToTeammate(new PlatoonMessage.VehicleRequest(OwnEra));
        platoon.ShowStarting();
        var deadline = Clock.Now + VehicleReplyTimeoutSeconds;
        while (_teammateVehicle == null && platoon.State.CanPlay && Clock.Now < deadline) yield return Wait.ForFrames(1);

        if (_teammateVehicle == null)
        {
            if (platoon.State.CanPlay) reunion.AwaitTeammateInMenu(); // the teammate may have restarted
            Cancel(UiText.PlatoonJoinFailed);
            yield break;
        }
        if (_teammateVehicle.Era != OwnEra)
        {
            Cancel(UiText.DifferentEras);
            yield break;
        }

        var level = Matchmaking.GetPlatoonLevel(OwnLevel, _teammateVehicle.Level);
        var search = new PlatoonRoomSearch(network, level);
        yield return Wait.ForOperation(lobby.Begin(search.Run()));

        var isTeammateInLobby = LobbyRoom.Find(teammate) != null;
        if (search.RoomName is not { } roomName || !platoon.State.CanPlay || !isTeammateInLobby)
        {
            Cancel(UiText.PlatoonJoinFailed);
            yield break;
        }

        var room = new PlatoonMessage.RoomChoice(roomName, PlatoonId: Dice.NextInteger(1, MaxPlatoonId));
        SendToTeammate(room);
        var battle = new PlatoonBattle { Teammate = teammate, IsLeader = true, Level = level };
        yield return Wait.ForOperation(lobby.Begin(JoinRoom(room, battle)));
    }

    // The teammate's part

    /// <summary>Tells the leader what they need to know to choose a room, and waits for its name.</summary>
    private void AwaitRoomChoice()
    {
        if (_stage == Stage.InLobby) _stage = Stage.AwaitingRoom;
        _roomChoiceTimeout?.Stop();
        _roomChoiceTimeout = lobby.RunAfter(RoomChoiceTimeoutSeconds, StopWaitingForRoom);
        platoon.ShowStarting();
        SendToTeammate(new PlatoonMessage.VehicleReply(OwnEra, OwnLevel));
    }

    /// <summary>Called if the leader hasn't chosen a room in time. They may have left without being able to say so.</summary>
    private void StopWaitingForRoom()
    {
        if (_stage != Stage.AwaitingRoom) return; // the player is already joining the room, or has given up
        _stage = Stage.InLobby;
        reunion.AwaitTeammateInMenu();
        platoon.ShowStatus();
    }

    // What both do

    private IEnumerator<Wait> JoinRoom(PlatoonMessage.RoomChoice room, PlatoonBattle battle)
    {
        _stage = Stage.JoiningRoom;
        return new PlatoonMeeting(network, platoon, room, battle).Run(onFailed: () => Cancel(UiText.PlatoonJoinFailed));
    }

    /// <summary>Returns to the lobby room. The teammate needs no message, because their attempt fails too when the time is up.</summary>
    private void Cancel(Phrase reason)
    {
        _stage = Stage.InLobby;
        TeamPlay.Platoon = null; // the next battle is one without the teammate
        var isTeammateInLobby = !lobby.IsOffline && LobbyRoom.Find(platoon.TeammateNick) != null;
        if (isTeammateInLobby) platoon.SendReadyState(); // the teammate couldn't receive the ready state until now
        else reunion.AwaitTeammateInMenu();
        platoon.ShowStatus();
        if (platoon.State.IsInPlatoon) notices.Show(reason);
        LobbyRoom.Return();
    }
}
