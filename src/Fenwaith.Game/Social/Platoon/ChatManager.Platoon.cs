using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Takes a platoon from the lobby room into a battle. The leader looks for a room in which other players are waiting, returns, and tells
/// the teammate which room to join. If one of the two doesn't arrive in time, both return to the lobby room.
/// </summary>
public sealed partial class ChatManager
{
    private const string AskForEra = "Get Era MM", SendEra = "Send Era MM", GoToRoom = "Private room";
    private const double EraReplySeconds = 4, RoomSearchSeconds = 5;
    private const double RoomCallSeconds = EraReplySeconds + RoomSearchSeconds;
    private const double RoomJoinSeconds = 7, SecondsBetweenTries = 0.2;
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
    private const double MinJoinSeconds = 2;

    private Routine? _joinRoutine, _callTimeout;
    private (string Era, int Level)? _mate;
    private bool _isCalled;

    /// <summary>Whether the player and their teammate are currently joining a battle.</summary>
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
        if (_mate == null && PlatoonController.CanPlay) PlatoonController.AwaitMate(); // they may have restarted their game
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
    /// Looks for a room in which players are waiting for a battle on this matchmaking level, then returns to the lobby room. If there is
    /// none, creates a room that stays open in the meantime, so that friends who press Play at the same time join it too.
    /// </summary>
    /// <param name="found">Called with the name of the room to join. If it doesn't exist, the leader creates it.</param>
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
    /// Returns the matchmaking level for both players. This is the higher one, except that a beginner with their first vehicle joins the
    /// teammate's level.
    /// </summary>
    internal static int GetMaxMatchMaking(int own, int mate)
    {
        const int beginner = (int)MatchMakingLevel.Novice;
        if (own == beginner) return mate;
        return mate == beginner ? own : Math.Max(own, mate);
    }

    /// <param name="level">Matchmaking level of the room. Only passed by the leader, who may have to create the room.</param>
    private IEnumerator<Wait> JoinBattleRoom(string room, int id, string mate, int? level = null)
    {
        TeamPlay.IsOpenTeamPlay = true;
        TeamPlay.IsTeamPlayMaster = level != null;
        TeamPlay.TeamFriend = mate;
        TeamPlay.TeamMatchMaking = level ?? OwnLevel;
        Client.Leave();
        // Other players may start the battle in that room at any moment, so neither player continues before both have joined it.
        for (var end = Clock.Now + RoomJoinSeconds; !AreBothThere();)
        {
            if (Clock.Now >= end || !PlatoonController.IsReady)
            {
                CancelBattle(Words.PlatoonJoinFailed);
                yield break;
            }
            if (Client.State == ClientState.Lobby)
            {
                if (level is { } common)
                    GameNetwork.JoinOrCreateChatRoom(room, isVisible: true, GameNetwork.MaxGamePlayers, common);
                else GameNetwork.JoinPrivateRoom(room); // fails until the leader has created the room
            }
            yield return Wait.Seconds(SecondsBetweenTries);
        }
        TeamPlay.TeamPlayId = id;
        AppManager.LoadLobbyScene();

        bool AreBothThere() =>
            Client.Room?.Name == room && Client.Room.Others.Any(player => CorrectPlayerName(player.Name) == mate);
    }

    /// <summary>Joins the room of a clan war. Only the players in the teams know the name of the room.</summary>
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

    /// <summary>Stops trying to join a clan war, because its battle has started without the player.</summary>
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
    /// Cancels joining a battle, returns to the lobby room and tells the player why. The teammate doesn't need a message, because their
    /// attempt fails too when the time is up.
    /// </summary>
    private void CancelBattle(Phrase why)
    {
        _joinRoutine = null;
        _isCalled = false;
        TeamPlay.IsOpenTeamPlay = false;
        TeamPlay.TeamPlayId = 0;
        if (IsMateInLobby) PlatoonController.SendReadyState(); // the teammate couldn't receive this while the player was in other rooms
        else PlatoonController.AwaitMate();
        PlatoonController.UpdateStatus();
        if (PlatoonController.IsInPlatoon) RequestController.PasteSystemMessage(why, ActualChatPanel.Platoon);
        ReturnToLobby();
    }

    /// <summary>
    /// Called if the leader hasn't said in time which room to join. They may have left the platoon while they couldn't reach this player.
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
        Call(
            LobbyCalls.SendChatMessageForPlatoon,
            $"{OwnName}{Separator.Setting}{string.Join('#', [mate, word, .. more])}");

    /// <summary>Handles messages from the teammate's game while the platoon is joining a battle.</summary>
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
                var ownLevel = OwnLevel.ToString(CultureInfo.InvariantCulture);
                SendToMate(mate, SendEra, $"{AppManager.era}", ownLevel);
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
