using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Takes a platoon from the lobby room into a battle. The leader looks for a room in which other players are waiting, returns, and tells
/// the mate which room to join. If one of the two doesn't arrive in time, both return to the lobby room.
/// </summary>
public sealed partial class ChatManager
{
    private const string AskForEra = "Get Era MM", SendEra = "Send Era MM", GoToRoom = "Private room";
    private const double EraReplySeconds = 4, RoomSearchSeconds = 5, RoomCallSeconds = EraReplySeconds + RoomSearchSeconds;
    private const double RoomJoinSeconds = 7, SecondsBetweenTries = 0.2;
    private const int RoomNameLength = 9, MaxPlatoonId = 9999;

    /// <summary>
    /// The most players in a room that the platoon can join, including this player. A fuller room may have no places left by the time both
    /// arrive.
    /// </summary>
    private const int MaxPlayersInRoom = 8;

    /// <summary>
    /// Seconds that have to be left until bots fill a room. On a slow connection, the battle may otherwise start without the platoon.
    /// </summary>
    private const double MinJoinSeconds = 2;

    private Routine? _joinRoutine, _callTimeout;
    private (string Era, int Level)? _mate;
    private bool _isCalled;

    /// <summary>Whether the player is on the way into a battle with their mate.</summary>
    public bool IsPlatoonActual => _joinRoutine != null || _isCalled;

    private static bool IsMateInLobby => IsInLobbyRoom && GetTargetPlayer(PlatoonController.PlatoonFriendName) != null;

    private static int OwnLevel => GameNetwork.ResolveMatchMakingId(UserSettings.Instance.SelectedTankId);

    /// <summary>Starts the platoon's battle if the player leads the platoon and both are ready.</summary>
    public void OnClickMakeTeamPlay()
    {
        if (!IsPlatoonActual && PlatoonController.CanPlay) _joinRoutine = Begin(LeadIntoBattle(PlatoonController.PlatoonFriendName));
    }

    private IEnumerator<Wait> LeadIntoBattle(string mate)
    {
        _mate = null;
        SendToMate(mate, AskForEra, $"{AppManager.era}");
        PlatoonController.ShowStartingStatus();
        var end = Clock.Now + EraReplySeconds;
        while (_mate == null && PlatoonController.CanPlay && Clock.Now < end) yield return Wait.Frames(1);
        if (_mate == null && PlatoonController.CanPlay) PlatoonController.AwaitMate(); // no answer: the mate may have restarted their game
        if (_mate is not var (era, mates) || era != $"{AppManager.era}")
        {
            CancelBattle(_mate == null ? Words.PlatoonJoinFailed : Words.ErasDiffer);
            yield break;
        }
        var level = GetMaxMatchMaking(OwnLevel, mates);
        var room = "";
        yield return Wait.For(Begin(FindBattleRoom(level, found => room = found)));
        if (room == "" || !PlatoonController.CanPlay || GetTargetPlayer(mate) == null)
        {
            CancelBattle(Words.PlatoonJoinFailed);
            yield break;
        }
        var id = Dice.NextInteger(1, MaxPlatoonId);
        SendToMate(mate, GoToRoom, room, id.ToString(CultureInfo.InvariantCulture));
        yield return Wait.For(Begin(JoinBattleRoom(room, id, mate, level)));
    }

    /// <summary>
    /// Looks for players who are waiting for a battle on that matchmaking level, then returns to the lobby room. If there are none, creates
    /// a room that stays open while the leader fetches the mate, so that friends who press Play at the same time get into it too.
    /// </summary>
    /// <param name="found">Receives the name of the room to join. If it doesn't exist, the leader creates it.</param>
    private IEnumerator<Wait> FindBattleRoom(int level, Action<string> found)
    {
        var name = "";
        var hasLooked = false;
        var end = Clock.Now + RoomSearchSeconds;
        Client.Leave();
        while (Clock.Now < end && !(hasLooked && IsInLobbyRoom))
        {
            if (Client.Room is { } room && !IsInLobbyRoom)
            {
                var hasPlaces = GameNetwork.RoomPlayerCount <= MaxPlayersInRoom;
                if (hasPlaces && GameNetwork.SecondsToBots(room) is not < MinJoinSeconds) name = room.Name;
                Client.Leave();
            }
            else if (Client.State == ClientState.Lobby && !hasLooked)
            {
                GameNetwork.JoinRandomRoomForTeamPlay(level);
                hasLooked = true;
            }
            else if (Client.State == ClientState.Lobby) Client.JoinOrCreate(new() { Name = allChatRoomName });
            yield return Wait.Frames(1);
        }
        if (IsInLobbyRoom) found(name == "" ? StringUtils.RandomString(RoomNameLength) : name);
    }

    /// <summary>
    /// The matchmaking level for both: the higher one, except that a beginner with their first vehicle joins the mate's level.
    /// </summary>
    internal static int GetMaxMatchMaking(int own, int mate)
    {
        const int beginner = (int)MatchMakingLevel.Novice;
        if (own == beginner) return mate;
        return mate == beginner ? own : Math.Max(own, mate);
    }

    /// <param name="level">Matchmaking level of the room. Only the leader, who may have to create the room, passes one.</param>
    private IEnumerator<Wait> JoinBattleRoom(string room, int id, string mate, int? level = null)
    {
        TeamPlay.IsOpenTeamPlay = true;
        TeamPlay.IsTeamPlayMaster = level != null;
        TeamPlay.TeamFriend = mate;
        TeamPlay.TeamMatchMaking = level ?? OwnLevel;
        Client.Leave();
        // Others in that room may start the battle at any moment, so neither player continues before both are there.
        for (var end = Clock.Now + RoomJoinSeconds; !AreBothThere();)
        {
            if (Clock.Now >= end || !PlatoonController.IsReady)
            {
                CancelBattle(Words.PlatoonJoinFailed);
                yield break;
            }
            if (Client.State == ClientState.Lobby)
            {
                if (level is { } common) GameNetwork.JoinOrCreateChatRoom(room, isVisible: true, GameNetwork.MaxGamePlayers, common);
                else GameNetwork.JoinPrivateRoom(room); // fails until the leader has created the room
            }
            yield return Wait.Seconds(SecondsBetweenTries);
        }
        TeamPlay.TeamPlayId = id;
        AppManager.LoadLobbyScene();

        bool AreBothThere() =>
            Client.Room?.Name == room && Client.Room.Others.Any(player => CorrectPlayerName(player.Name) == mate);
    }

    /// <summary>Joins the room of a clan war, whose name only its fighters know.</summary>
    internal void StartBrigadeWar()
    {
        if (_joinRoutine == null) _joinRoutine = Begin(GoToWar());
    }

    private IEnumerator<Wait> GoToWar()
    {
        FWDebug.Log($"CONNECTING TO {TeamPlay.BrigadeRoomName}");
        Client.Leave();
        for (var end = Clock.Now + RoomJoinSeconds; Client.Room?.Name != TeamPlay.BrigadeRoomName;)
        {
            if (Clock.Now >= end)
            {
                CancelWar(); // BrigadeBattlesController tries again while the others are waiting
                yield break;
            }
            if (Client.State == ClientState.Lobby) GameNetwork.JoinOrCreateRoomForBrigadeWar();
            yield return Wait.Seconds(SecondsBetweenTries);
        }
        AppManager.LoadLobbyScene();
    }

    /// <summary>Gives up because the war's battle has started without the player.</summary>
    private void HandleMissedWar()
    {
        _joinRoutine?.Stop();
        BrigadeBattlesController.HandleMissedWar();
        CancelWar();
    }

    private void CancelWar()
    {
        _joinRoutine = null;
        TeamPlay.LeaveWar();
        ReturnToLobby();
    }

    /// <summary>
    /// Returns to the lobby room and says why, unless the platoon has ended. The mate needs no call: they time out in the battle's room and
    /// return too.
    /// </summary>
    private void CancelBattle(Phrase why)
    {
        _joinRoutine = null;
        _isCalled = false;
        TeamPlay.IsOpenTeamPlay = false;
        TeamPlay.TeamPlayId = 0;
        if (IsMateInLobby) PlatoonController.SendReadyState(); // the mate couldn't be called while the player was in other rooms
        else PlatoonController.AwaitMate();
        PlatoonController.UpdateStatus();
        if (PlatoonController.IsInPlatoon) RequestController.PasteSystemMessage(why, ActualChatPanel.Platoon);
        ReturnToLobby();
    }

    /// <summary>
    /// Called when the leader hasn't said in time which room to join. They may have left the platoon while they couldn't call this player.
    /// </summary>
    private void HandleMissedCall()
    {
        if (_joinRoutine != null || !_isCalled) return; // the player knows the room, or has already given up
        _isCalled = false;
        PlatoonController.AwaitMate();
        PlatoonController.UpdateStatus();
    }

    private static void ReturnToLobby()
    {
        if (Client.Room != null && !IsInLobbyRoom) Client.Leave();
        else if (Client.State == ClientState.Lobby) Client.JoinOrCreate(new() { Name = allChatRoomName });
    }

    private void SendToMate(string mate, string word, params ReadOnlySpan<string> more) =>
        Call(LobbyCalls.SendChatMessageForPlatoon, $"{OwnName}{Separator.Setting}{string.Join('#', [mate, word, .. more])}");

    /// <summary>Handles what the mate's game sends while the two go into a battle.</summary>
    internal void DecodeMessage(string line)
    {
        if (!PlatoonController.IsInPlatoon) return;
        var mate = PlatoonController.PlatoonFriendName;
        switch (line.Split('#'))
        {
            case [_, AskForEra, _] when !PlatoonController.IsMaster && PlatoonController.IsReady:
                _isCalled = true;
                _callTimeout?.Stop();
                _callTimeout = After(RoomCallSeconds, HandleMissedCall);
                PlatoonController.ShowStartingStatus();
                SendToMate(mate, SendEra, $"{AppManager.era}", OwnLevel.ToString(CultureInfo.InvariantCulture));
                break;
            case [_, SendEra, var era, var level] when PlatoonController.IsMaster:
                _mate = (era, ConvertUtils.StringToInt(level));
                break;
            case [_, GoToRoom, var room, var id] when _isCalled && _joinRoutine == null && PlatoonController.IsReady:
                FWDebug.Log($"ServiceJoinToPrivateGame: {line}");
                _joinRoutine = Begin(JoinBattleRoom(room, ConvertUtils.StringToInt(id), mate));
                break;
        }
    }
}
