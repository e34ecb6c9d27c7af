using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Leads a platoon from the room of all into a battle. The one who has invited looks for others who wait for one, comes back and tells his
/// mate where they meet. Whoever does not arrive in time is back among the others, and so is the other.
/// </summary>
public sealed partial class ChatManager
{
    private const string AskForEra = "Get Era MM", SendEra = "Send Era MM", GoToRoom = "Private room";
    private const double SecondsToAgree = 4, SecondsToFind = 5, SecondsToBeCalled = SecondsToAgree + SecondsToFind;
    private const double SecondsToArrive = 7, SecondsBetweenTries = 0.2;
    private const int LettersOfRoom = 9, LastPlatoonId = 9999;

    /// <summary>With this player. In a fuller room there may be no place left when both arrive.</summary>
    private const int MostInRoom = 8;

    /// <summary>The way there, if the line is poor. When bots come before that, the battle may begin without the two.</summary>
    private const double SecondsToBeThere = 2;

    private Routine? _way, _call;
    private (string Era, int Level)? _mate;
    private bool _isCalled;

    /// <summary>Is on the way into a battle with the mate.</summary>
    public bool IsPlatoonActual => _way != null || _isCalled;

    private static bool IsMateHere => IsInLobbyRoom && GetTargetPlayer(PlatoonController.PlatoonFriendName) != null;

    private static int OwnLevel => GameNetwork.ResolveMatchMakingId(UserSettings.Instance.SelectedTankId);

    /// <summary>The one who has invited starts the battle.</summary>
    public void OnClickMakeTeamPlay()
    {
        if (!IsPlatoonActual && PlatoonController.CanPlay) _way = Begin(Lead(PlatoonController.PlatoonFriendName));
    }

    private IEnumerator<Wait> Lead(string mate)
    {
        _mate = null;
        TellMate(mate, AskForEra, $"{AppManager.era}");
        PlatoonController.SayThatItStarts();
        var end = Clock.Now + SecondsToAgree;
        while (_mate == null && PlatoonController.CanPlay && Clock.Now < end) yield return Wait.Frames(1);
        if (_mate == null && PlatoonController.CanPlay) PlatoonController.AwaitMate(); // he may have started his game anew
        if (_mate is not var (era, mates) || era != $"{AppManager.era}")
        {
            GiveUp(_mate == null ? Words.PlatoonIsLate : Words.ErasDiffer);
            yield break;
        }
        var level = GetMaxMatchMaking(OwnLevel, mates);
        var room = "";
        yield return Wait.For(Begin(FindOthers(level, found => room = found)));
        if (room == "" || !PlatoonController.CanPlay || GetTargetPlayer(mate) == null)
        {
            GiveUp(Words.PlatoonIsLate);
            yield break;
        }
        var id = Dice.Whole(1, LastPlatoonId);
        TellMate(mate, GoToRoom, room, id.ToString(CultureInfo.InvariantCulture));
        yield return Wait.For(Begin(GoTo(room, id, mate, level)));
    }

    /// <summary>
    /// Looks whether others wait for a battle on that level. The room stays open: friends press Play at the same time.
    /// Ends in the room of all.
    /// </summary>
    /// <param name="found">Told where to go: into their room, or into a new one.</param>
    private IEnumerator<Wait> FindOthers(int level, Action<string> found)
    {
        var name = "";
        var hasLooked = false;
        var end = Clock.Now + SecondsToFind;
        Client.Leave();
        while (Clock.Now < end && !(hasLooked && IsInLobbyRoom))
        {
            if (Client.Room is { } room && !IsInLobbyRoom)
            {
                var hasPlaces = GameNetwork.RoomPlayerCount <= MostInRoom;
                if (hasPlaces && GameNetwork.SecondsToBots(room) is not < SecondsToBeThere) name = room.Name;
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
        if (IsInLobbyRoom) found(name == "" ? StringUtils.RandomString(LettersOfRoom) : name);
    }

    /// <summary>The level on which both fight. A beginner with his first vehicle goes where his mate does.</summary>
    internal static int GetMaxMatchMaking(int own, int mate)
    {
        const int beginner = (int)MatchMakingLevel.Novice;
        if (own == beginner) return mate;
        return mate == beginner ? own : Math.Max(own, mate);
    }

    /// <param name="level">Given to the one who makes the room.</param>
    private IEnumerator<Wait> GoTo(string room, int id, string mate, int? level = null)
    {
        TeamPlay.IsOpenTeamPlay = true;
        TeamPlay.IsTeamPlayMaster = level != null;
        TeamPlay.TeamFriend = mate;
        TeamPlay.TeamMatchMaking = level ?? OwnLevel;
        Client.Leave();
        // Whoever else waits there may begin the battle at any moment, so nobody goes on before his mate has come.
        for (var end = Clock.Now + SecondsToArrive; !AreBothThere();)
        {
            if (Clock.Now >= end || !PlatoonController.IsReady)
            {
                GiveUp(Words.PlatoonIsLate);
                yield break;
            }
            if (Client.State == ClientState.Lobby)
            {
                if (level is { } common) GameNetwork.JoinOrCreateChatRoom(room, isVisible: true, GameNetwork.MaxGamePlayers, common);
                else GameNetwork.JoinPrivateRoom(room); // it may not be there yet
            }
            yield return Wait.Seconds(SecondsBetweenTries);
        }
        TeamPlay.TeamPlayId = id;
        AppManager.LoadLobbyScene();

        bool AreBothThere() =>
            Client.Room?.Name == room && Client.Room.Others.Any(player => CorrectPlayerName(player.Name) == mate);
    }

    /// <summary>Into the room of a clan's war, which nobody else knows.</summary>
    internal void StartBrigadeWar()
    {
        if (_way == null) _way = Begin(GoToWar());
    }

    private IEnumerator<Wait> GoToWar()
    {
        FWDebug.Log($"CONNECTING TO {TeamPlay.BrigadeRoomName}");
        Client.Leave();
        for (var end = Clock.Now + SecondsToArrive; Client.Room?.Name != TeamPlay.BrigadeRoomName;)
        {
            if (Clock.Now >= end)
            {
                LeaveWay(); // it is tried again while the others wait
                yield break;
            }
            if (Client.State == ClientState.Lobby) GameNetwork.JoinOrCreateRoomForBrigadeWar();
            yield return Wait.Seconds(SecondsBetweenTries);
        }
        AppManager.LoadLobbyScene();
    }

    /// <summary>The others fight already.</summary>
    private void MissWar()
    {
        _way?.Stop();
        BrigadeBattlesController.Miss();
        LeaveWay();
    }

    private void LeaveWay()
    {
        _way = null;
        TeamPlay.LeaveWar();
        ReturnToOthers();
    }

    /// <summary>Both hear of it: whoever is left alone in a room comes back by himself.</summary>
    private void GiveUp(Phrase why)
    {
        _way = null;
        _isCalled = false;
        TeamPlay.IsOpenTeamPlay = false;
        TeamPlay.TeamPlayId = 0;
        if (IsMateHere) PlatoonController.TellWhetherReady(); // he could not hear it while the player looked for others
        else PlatoonController.AwaitMate();
        PlatoonController.SayWhoIsAwaited();
        RequestController.PasteSystemMessage(why, ActualChatPanel.Platoon);
        ReturnToOthers();
    }

    /// <summary>The leader has not said where they meet. If he has left, he may have been where nobody hears it.</summary>
    private void MissCall()
    {
        if (_way != null || !_isCalled) return; // he has, and they did not get there
        _isCalled = false;
        PlatoonController.AwaitMate();
        PlatoonController.SayWhoIsAwaited();
    }

    private static void ReturnToOthers()
    {
        if (Client.Room != null && !IsInLobbyRoom) Client.Leave();
        else if (Client.State == ClientState.Lobby) Client.JoinOrCreate(new() { Name = allChatRoomName });
    }

    private void TellMate(string mate, string word, params ReadOnlySpan<string> more) =>
        Call(LobbyCalls.SendChatMessageForPlatoon, $"{OwnName}{Separator.Setting}{string.Join('#', [mate, word, .. more])}");

    /// <summary>What the mate says on the way. Nobody else is heard.</summary>
    internal void DecodeMessage(string line)
    {
        if (!PlatoonController.IsInPlatoon) return;
        var mate = PlatoonController.PlatoonFriendName;
        switch (line.Split('#'))
        {
            case [_, AskForEra, _] when !PlatoonController.IsMaster && PlatoonController.IsReady:
                _isCalled = true;
                _call?.Stop();
                _call = After(SecondsToBeCalled, MissCall);
                PlatoonController.SayThatItStarts();
                TellMate(mate, SendEra, $"{AppManager.era}", OwnLevel.ToString(CultureInfo.InvariantCulture));
                break;
            case [_, SendEra, var era, var level] when PlatoonController.IsMaster:
                _mate = (era, ConvertUtils.StringToInt(level));
                break;
            case [_, GoToRoom, var room, var id] when _isCalled && _way == null && PlatoonController.IsReady:
                FWDebug.Log($"ServiceJoinToPrivateGame: {line}");
                _way = Begin(GoTo(room, ConvertUtils.StringToInt(id), mate));
                break;
        }
    }
}
