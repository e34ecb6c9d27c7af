using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The wars of the player's clan: who fights in the next one, how long it is until then, and the way into it. The team stands on the server,
/// so all members see the same one.
/// </summary>
public static class BrigadeBattlesController
{
    public const int MaxPlayersInBrigadeWar = 6;

    /// <summary>The last ones before a war are told in red, with a signal now and then.</summary>
    public const double LastSeconds = 270;
    private const double SecondsBetweenSignals = 5;

    /// <summary>The team is put together in the last hour. The other clan may be disbanded meanwhile.</summary>
    private const double SecondsOfTeam = 3600, SecondsBetweenLooks = 60;

    /// <summary>Between the questions whether the war takes place, from its time on.</summary>
    private const double SecondsBetweenStarts = 20;

    private const string AddedToTeam = "AddUserToWar", TakenOut = "DeleteUserFromWar";

    private static readonly List<ChatMessage> _messages = [];
    private static readonly HashSet<string> _asked = [];
    private static TimeSpan _ahead;
    private static DateTime _warnedOf;
    private static double _looksAgainAt, _startsAgainAt, _nextSignal, _countsTo, _declaresAgainAt;
    private static int _lastMessage, _teamReads;
    private static bool _isTeamKnown;
    private static string _left = "";

    /// <summary>The earliest one to come first, then the latest ones that are over.</summary>
    public static IReadOnlyList<BrigadeWar> Wars { get; private set; } = [];

    /// <summary>The nicks of those who fight, in the order in which they were chosen.</summary>
    public static IReadOnlyList<string> WarPlayers { get; private set; } = [];

    /// <summary>By the server's clock, whatever this machine's says.</summary>
    public static DateTime ServerTime => Clock.Local + _ahead;

    /// <summary>The one that begins within the hour, or that has just begun.</summary>
    public static BrigadeWar? ActualBrigadeWar => Wars.FirstOrDefault(static war => war.IsOpen && war.SecondsLeft < SecondsOfTeam);

    /// <summary>Seconds until the war that is near, or of a countdown without one. None without both.</summary>
    public static double? TimeToWar => ActualBrigadeWar?.SecondsLeft ?? (_countsTo > Clock.Now ? _countsTo - Clock.Now : null);

    public static IEnumerable<ChatMessage> Messages => _messages.Where(static message => UserRelations.CheckBlacklist(message.Login));

    /// <summary>Reads the server's time, the team and the wars.</summary>
    internal static void Setup()
    {
        if (BackEndManager.Instance is not { } server) return;
        server.GetServerTime(static reply =>
        {
            if (BrigadeWar.ReadTime(reply) is { } time) _ahead = time - Clock.Local;
        });
        ReadTeam();
    }

    /// <summary>Looks at once whether a war is near.</summary>
    public static void StartCheckingWar() => Setup();

    /// <summary>Counts down without a war.</summary>
    public static void SetTime(double seconds) => _countsTo = Clock.Now + seconds;

    internal static void Forget()
    {
        (Wars, WarPlayers, Opponents, _isTeamKnown, _looksAgainAt, _startsAgainAt, _declaresAgainAt, _countsTo, _lastMessage, _left, _warnedOf) = ([], [], [], false, 0, 0, 0, 0, 0, "", default);
        _messages.Clear();
        Companions.WarTeam.Clear();
    }

    /// <summary>While a team is chosen, changes follow each other quickly: the answer to the last question is the newest.</summary>
    internal static void ReadTeam()
    {
        var read = ++_teamReads;
        BackEndManager.Instance?.GetRpcMessageToBackend(change =>
        {
            if (read == _teamReads) SetTeam(change);
        });
    }

    /// <param name="change">Whom it is about, and the whole team.</param>
    internal static void SetTeam(string change)
    {
        var before = WarPlayers;
        WarPlayers = change == Answers.NoMessage ? [] : [.. Records.Items(Records.Split(change, Separator.Clan)[^1]).Select(static entry => Records.Split(entry, Separator.Field)[0].Trim())];
        Companions.WarTeam.Clear();
        Companions.WarTeam.UnionWith(WarPlayers);
        if (_isTeamKnown) Welcome(WarPlayers.Except(before));
        _isTeamKnown = true;
        if (IsFighter) GetNewClanWarMessages(); // he reads what the others have said before
        ReadWars(); // only who fights learns the room
    }

    private static bool IsFighter => WarPlayers.Contains(ChatManager.OwnName);

    private static void ReadWars() => BackEndManager.Instance?.GetClanWar(SetWars);

    internal static void SetWars(string reply)
    {
        var wars = Records.Read(reply, BrigadeWar.Read);
        if (Wars.FirstOrDefault(static war => war.IsOpen) is { SecondsLeft: > 0 } awaited && !wars.Exists(war => (war.ChallangerTag, war.InvitedTag) == (awaited.ChallangerTag, awaited.InvitedTag))) TellWhyOff(awaited.EnemyTag);
        Wars = [.. wars.Where(static war => war.IsOpen).OrderBy(static war => war.ServerWarTime), .. wars.Where(static war => !war.IsOpen).OrderByDescending(static war => war.ServerWarTime)];
    }

    private static void Welcome(IEnumerable<string> fighters)
    {
        foreach (var nick in fighters)
        {
            var isOwn = nick == ChatManager.OwnName;
            RequestController.PasteSystemMessage(isOwn ? Words.YouAreInTeam : Words.IsInTeam.With(nick), ActualChatPanel.BrigadeBattle);
            if (isOwn) NotificationController.CountNews(ActualChatPanel.BrigadeBattle);
        }
    }

    /// <summary>A war that is gone has lost one of its clans, perhaps the own one.</summary>
    private static void TellWhyOff(string enemy) => BackEndManager.Instance?.FindClan(enemy, clans =>
    {
        if (!clans.Any(clan => clan.Tag == enemy)) RequestController.PasteSystemMessage(Words.WarIsOff.With(enemy), ActualChatPanel.BrigadeBattle);
    });

    // ---- what a commander does ----

    /// <summary>Clans that the player may challenge, as he has looked for them.</summary>
    public static IReadOnlyList<ClanItem> Opponents { get; private set; } = [];

    /// <summary>By a part of the name, or by the tag. Without one: those that are free for a war and about as strong.</summary>
    public static void FindOpponents(string name)
    {
        if (name == "") BackEndManager.Instance?.FindClanForWar("", PasteClans);
        else BackEndManager.Instance?.FindClan(name, PasteClans);
    }

    internal static void PasteClans(IReadOnlyList<ClanItem> clans) => Opponents = [.. clans.Where(static clan => clan.Tag != ClanManager.ClanShortcutString)];

    /// <param name="told">Gets what has come of it.</param>
    public static void DeclareBattle(ClanItem enemy, Action<Phrase> told)
    {
        if (Clock.Now < _declaresAgainAt) return; // a second click on the same button
        _declaresAgainAt = Clock.Now + ClanManager.SecondsToThink;
        BackEndManager.Instance?.AddClanWar(enemy.Tag, reply =>
        {
            _declaresAgainAt = 0;
            if (reply.StartsWith(Answers.WarDate, StringComparison.Ordinal)) TellOfWar(enemy, reply[Answers.WarDate.Length..].Trim());
            told(reply.StartsWith(Answers.WarDate, StringComparison.Ordinal) ? Words.WarIsDeclared : reply == Answers.SameClans ? Words.OwnClanAttacked : Words.ClanNotReady);
        });
    }

    private static void TellOfWar(ClanItem enemy, string date)
    {
        var time = Separator.WarTime + date;
        foreach (var user in ClanManager.Users) BackEndManager.Instance?.TellOfWar(user.UserNick, NoteCodes.WarDeclaration, NoteText.WarOnOthers.With(enemy.Name) + time);
        BackEndManager.Instance?.FindClanAndSendNotifications(enemy.Name, NoteCodes.WarDeclaration, NoteText.WarOnUs.With(ClanManager.ClanNameString) + time);
        Setup();
        FindOpponents(""); // without those who have a war now
    }

    /// <summary>The player's clan is disbanded: whom it was to fight looks at the wars again.</summary>
    internal static void TellOpponent()
    {
        if (Wars.FirstOrDefault(static war => war.IsOpen)?.EnemyTag is not { } tag) return;
        BackEndManager.Instance?.FindClan(tag, clans =>
        {
            foreach (var user in clans.FirstOrDefault(clan => clan.Tag == tag)?.Users ?? []) ChatManager.Instance?.Call(LobbyCalls.SendCheckYourWar, "", user.UserNick);
        });
    }

    /// <summary>His game is asked first whether he has a vehicle of the war's era; the commander himself needs no answer.</summary>
    public static void AddUserToBattle(string nick)
    {
        if (ActualBrigadeWar is not { } war) RequestController.Refuse(Words.NoWarSoon, ActualChatPanel.BrigadeBattle);
        else if (WarPlayers.Count >= MaxPlayersInBrigadeWar) RequestController.Refuse(Words.TeamIsFull, ActualChatPanel.BrigadeBattle);
        else if (nick == ChatManager.OwnName) TakeEra(nick, $"{AppManager.era}");
        else if (!ChatManager.UserIsOnline(nick)) RequestController.Refuse(Words.OnlineOnly, ActualChatPanel.BrigadeBattle);
        else
        {
            _asked.Add(nick);
            ChatManager.Instance?.Call(LobbyCalls.SendCheckErasInBrigadeWars, Records.Join(Separator.Field, nick, war.Era));
        }
    }

    /// <summary>All commanders hear the answer, and only the one who has asked adds him.</summary>
    internal static void AnswerEra(string nick, string era)
    {
        if (_asked.Remove(nick)) TakeEra(nick, era);
    }

    private static void TakeEra(string nick, string era)
    {
        if (ActualBrigadeWar is not { } war || ClanManager.MyUser is not { CanIAddOrRemoveFromBattle: true } || WarPlayers.Contains(nick) || WarPlayers.Count >= MaxPlayersInBrigadeWar) return;
        if (era == $"{EnumEra.ww2}" == (war.Era == "WW2")) Change(AddedToTeam, LobbyCalls.SendInvidationToBrigadeBattle, nick);
        else RequestController.Refuse(Words.ErasDiffer, ActualChatPanel.BrigadeBattle);
    }

    public static void SendDeleteUserFromBattle(string nick) => Change(TakenOut, LobbyCalls.DeleteuserFromBrigadeBattle, nick);

    private static void Change(string type, LobbyCall call, string nick) => BackEndManager.Instance?.SetRpcMessageToBackend(type, nick + Separator.Clan, id =>
    {
        if (id != "") ChatManager.Instance?.Call(call, id);
        ReadTeam();
    });

    // ---- chat ----

    /// <returns>Whether it is on its way.</returns>
    public static bool SendMessage(string text)
    {
        text = text.Trim();
        if (!IsFighter)
        {
            RequestController.Refuse(Words.NotInTeam, ActualChatPanel.BrigadeBattle);
            return false;
        }
        if (!RequestController.CanBeSent(text, ActualChatPanel.BrigadeBattle)) return false;
        var line = ChatMessage.Own(text);
        _messages.AddLine(line);
        BackEndManager.Instance?.SendClanWarChatMessage(line);
        return true;
    }

    internal static void GetNewClanWarMessages() => BackEndManager.Instance?.GetNewClanWarChatMessage(_lastMessage, static lines =>
    {
        var isFirst = _lastMessage == 0;
        if (isFirst) _messages.Clear(); // the first answer holds the own lines too
        foreach (var line in lines.Where(static line => line.Id > _lastMessage))
        {
            _messages.AddLine(new(line.Nick, line.Text));
            _lastMessage = line.Id;
            if (!isFirst) NotificationController.CountNews(ActualChatPanel.BrigadeBattle);
        }
    });

    // ---- the way into battle ----

    /// <summary>When it is time, the server says whether the war takes place, and those who fight go there. The others see how it goes on.</summary>
    internal static void Frame()
    {
        if (TeamPlay.IsBrigadeWar) return;
        if (ActualBrigadeWar is { SecondsLeft: > 0 } next)
        {
            if (next.SecondsLeft < LastSeconds) Warn(next);
            if (Clock.Now < _looksAgainAt) return;
            _looksAgainAt = Clock.Now + SecondsBetweenLooks;
            ReadWars();
        }
        else if (Clock.Now >= _startsAgainAt && Wars.FirstOrDefault(static war => war.IsGoingOn) is { } war)
        {
            _startsAgainAt = Clock.Now + SecondsBetweenStarts;
            if (!war.IsEntered || war.RoomName == _left || !IsFighter) ReadWars();
            else BackEndManager.Instance?.ControlClanBattleWar(war.RoomName, reply =>
            {
                if (reply == Answers.Ok) GoToWar(war);
                else Setup();
            });
        }
    }

    private static void Warn(BrigadeWar war)
    {
        if (_warnedOf != war.ServerWarTime)
        {
            (_warnedOf, _nextSignal) = (war.ServerWarTime, Clock.Now);
            if (WarPlayers.Count == 0) RequestController.Refuse(Words.TeamIsEmpty, ActualChatPanel.BrigadeBattle);
            else if (IsFighter) RequestController.PasteSystemMessage(Words.WarIsNear, ActualChatPanel.BrigadeBattle);
            if (WarPlayers.Count == 0 || IsFighter) NotificationController.CountNews(ActualChatPanel.BrigadeBattle);
        }
        if (Clock.Now < _nextSignal) return;
        _nextSignal = Clock.Now + SecondsBetweenSignals;
        MenuManager.Instance?.PlayAudioSignal();
    }

    private static void GoToWar(BrigadeWar war)
    {
        TeamPlay.LeaveWar();
        (TeamPlay.IsBrigadeWar, TeamPlay.ClanTag, TeamPlay.BrigadeRoomName) = (true, ClanManager.ClanShortcutString, war.RoomName);
        (TeamPlay.BrigadeWarID, TeamPlay.MapID) = (war.IsChallenger ? 1 : 2, war.MapID);
        ChatManager.Instance?.StartBrigadeWar();
    }

    /// <summary>Its battle has begun, so there is no way into it any more.</summary>
    internal static void Miss()
    {
        _left = TeamPlay.BrigadeRoomName;
        RequestController.PasteSystemMessage(Words.WarHasBegun, ActualChatPanel.BrigadeBattle);
    }

    /// <summary>Back in the menu, where the clan hears the result as soon as both sides have told it.</summary>
    internal static void ComeBack()
    {
        _left = TeamPlay.BrigadeRoomName;
        if (TeamPlay.WarResult is { } told) RequestController.PasteSystemMessage(told, ActualChatPanel.BrigadeBattle);
        TeamPlay.LeaveWar();
        ChatPanelController.Instatce?.Open(ActualChatPanel.BrigadeBattle);
    }
}
