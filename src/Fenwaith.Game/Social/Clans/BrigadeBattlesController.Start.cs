using Fenwaith.Net;

namespace Fenwaith.Game;

// The last hour before a war, and how its fighters get into the battle.
public static partial class BrigadeBattlesController
{
    /// <summary>Length of the final countdown, which is red and accompanied by a sound every few seconds.</summary>
    public const double LastSeconds = 270;
    private const double SecondsBetweenSignals = 5;

    /// <summary>Intervals between requests to the server: before the war, which may be called off, and from its start on.</summary>
    private const double SecondsBetweenLooks = 60, SecondsBetweenStarts = 20;

    private static (DateTime Time, bool IsTeamEmpty, bool IsFighter) _warnedOf;
    private static double _looksAgainAt, _startsAgainAt, _nextSignal, _countsTo;
    private static string _left = "";

    /// <summary>
    /// Seconds until the next war, or until the end of a countdown that was started without one. Null if there is neither.
    /// </summary>
    public static double? TimeToWar => ActualBrigadeWar?.SecondsLeft ?? (_countsTo > Clock.Now ? _countsTo - Clock.Now : null);

    /// <summary>Checks at once whether a war is near.</summary>
    public static void StartCheckingWar() => Setup();

    /// <summary>Starts a countdown without a war.</summary>
    public static void SetTime(double seconds) => _countsTo = Clock.Now + seconds;

    /// <summary>Whether the player is in the menu and not on the way into a platoon's battle or a war.</summary>
    private static bool IsFree => !TeamPlay.IsBrigadeWar && ChatManager.Instance is { IsPlatoonActual: false };

    /// <summary>
    /// Counts down to the next war. At its start the server is asked whether it takes place, and the team goes into battle. The other
    /// members follow its status.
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
        var isEmpty = WarPlayers.Count == 0; // the last fighter may still leave the team
        var now = (war.ServerWarTime, isEmpty, IsFighter);
        if (_warnedOf != now)
        {
            _warnedOf = now;
            _nextSignal = Clock.Now;
            RequestController.RemoveSystemMessage(Words.TeamIsEmpty); // it is red, and would alarm players although there is a team now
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
        PlatoonController.GoAlone(); // leaves the platoon, or the mate would wait for the player
        TeamPlay.LeaveWar();
        TeamPlay.IsBrigadeWar = true;
        TeamPlay.ClanTag = ClanManager.ClanShortcutString;
        TeamPlay.BrigadeRoomName = war.RoomName;
        TeamPlay.BrigadeWarID = war.IsChallenger ? 1 : 2;
        TeamPlay.MapID = war.MapID;
        ChatManager.Instance?.StartBrigadeWar();
    }

    /// <summary>The war's battle has started without the player and can't be joined any more.</summary>
    internal static void Miss()
    {
        _left = TeamPlay.BrigadeRoomName;
        RequestController.PasteSystemMessage(Words.WarHasBegun, ActualChatPanel.BrigadeBattle);
    }

    /// <summary>
    /// The player is back in the menu; the clan gets the result once both sides have reported it. If the server failed during the battle,
    /// everyone may join it again. Otherwise a player who restarts their game would win there alone.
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
