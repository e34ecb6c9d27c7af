using Fenwaith.Net;

namespace Fenwaith.Game;

// The last hour before a war, and the way into its battle.
public static partial class BrigadeBattlesController
{
    /// <summary>The last ones before a war are told in red, with a signal now and then.</summary>
    public const double LastSeconds = 270;
    private const double SecondsBetweenSignals = 5;

    /// <summary>Until its time the war may be called off. From then on the server is asked whether it takes place.</summary>
    private const double SecondsBetweenLooks = 60, SecondsBetweenStarts = 20;

    private static (DateTime Time, bool IsTeamEmpty, bool IsFighter) _warnedOf;
    private static double _looksAgainAt, _startsAgainAt, _nextSignal, _countsTo;
    private static string _left = "";

    /// <summary>Seconds until the war that is near, or of a countdown without one. None without either.</summary>
    public static double? TimeToWar => ActualBrigadeWar?.SecondsLeft ?? (_countsTo > Clock.Now ? _countsTo - Clock.Now : null);

    /// <summary>Looks at once whether a war is near.</summary>
    public static void StartCheckingWar() => Setup();

    /// <summary>Counts down without a war.</summary>
    public static void SetTime(double seconds) => _countsTo = Clock.Now + seconds;

    /// <summary>He waits in the menu, and is on his way neither with a mate nor to a war.</summary>
    private static bool IsFree => !TeamPlay.IsBrigadeWar && ChatManager.Instance is { IsPlatoonActual: false };

    /// <summary>
    /// When it is time, the server says whether the war takes place, and those who fight go there. The others see how it goes on.
    /// </summary>
    internal static void Frame()
    {
        if (!IsFree) return;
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
                if (reply != Answers.Ok) Setup();
                else if (IsFree) GoToWar(war);
            });
        }
    }

    private static void ForgetStart()
    {
        _looksAgainAt = 0;
        _startsAgainAt = 0;
        _countsTo = 0;
        _left = "";
        _warnedOf = default;
    }

    private static void Warn(BrigadeWar war)
    {
        var isEmpty = WarPlayers.Count == 0; // the last one may leave it still
        var now = (war.ServerWarTime, isEmpty, IsFighter);
        if (_warnedOf != now)
        {
            _warnedOf = now;
            _nextSignal = Clock.Now;
            RequestController.RemoveSystemMessage(Words.TeamIsEmpty); // in red, it would alarm those who see a team beside it
            if (isEmpty) RequestController.Refuse(Words.TeamIsEmpty, ActualChatPanel.BrigadeBattle, Tidings.Bad);
            else if (IsFighter) RequestController.PasteSystemMessage(Words.WarIsNear, ActualChatPanel.BrigadeBattle);
            if (isEmpty || IsFighter) NotificationController.CountNews(ActualChatPanel.BrigadeBattle);
        }
        if (Clock.Now < _nextSignal) return;
        _nextSignal = Clock.Now + SecondsBetweenSignals;
        MenuManager.Instance?.PlayAudioSignal();
    }

    private static void GoToWar(BrigadeWar war)
    {
        PlatoonController.GoAlone(); // a mate who only misses him would wait for him
        TeamPlay.LeaveWar();
        TeamPlay.IsBrigadeWar = true;
        TeamPlay.ClanTag = ClanManager.ClanShortcutString;
        TeamPlay.BrigadeRoomName = war.RoomName;
        TeamPlay.BrigadeWarID = war.IsChallenger ? 1 : 2;
        TeamPlay.MapID = war.MapID;
        ChatManager.Instance?.StartBrigadeWar();
    }

    /// <summary>Its battle has begun, so there is no way into it any more.</summary>
    internal static void Miss()
    {
        _left = TeamPlay.BrigadeRoomName;
        RequestController.PasteSystemMessage(Words.WarHasBegun, ActualChatPanel.BrigadeBattle);
    }

    /// <summary>
    /// Back in the menu, where the clan hears the result as soon as both sides have told it.
    /// A battle that was lost with its server is fought again by all: otherwise whoever starts his game anew would win there alone.
    /// </summary>
    internal static void ComeBack()
    {
        if (!TeamPlay.MayWarGoOn) _left = TeamPlay.BrigadeRoomName;
        var told = TeamPlay.MayWarGoOn ? Words.WarMayGoOn : TeamPlay.WarResult;
        if (told != null) RequestController.PasteSystemMessage(told, ActualChatPanel.BrigadeBattle);
        TeamPlay.LeaveWar();
        ChatPanelController.Instatce?.Open(ActualChatPanel.BrigadeBattle);
    }
}
