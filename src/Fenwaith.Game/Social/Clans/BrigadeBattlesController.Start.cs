using Fenwaith.Net;

namespace Fenwaith.Game;

// The last hour before a war, and how its fighters get into the battle.
public static partial class BrigadeBattlesController
{
    /// <summary>Length of the final countdown, which is red and accompanied by a sound every few seconds.</summary>
    public const double FinalCountdownSeconds = 270;
    private const double SecondsBetweenSignals = 5;

    /// <summary>
    /// Intervals between checks of a war's status, in seconds: before the war, which may be called off, and from its start on.
    /// </summary>
    private const double WarCheckSeconds = 60, StartCheckSeconds = 20;

    private static (DateTime Time, bool IsTeamEmpty, bool IsFighter) _lastWarning;
    private static double _nextCheckAt, _nextStartAt, _nextSignal, _countdownEnd;
    private static string _missedRoom = "";

    /// <summary>
    /// Seconds until the war that begins within the hour, negative once it has begun. Without one, seconds until the end of a countdown
    /// that was started by <see cref="SetTime"/>. Null if there is neither.
    /// </summary>
    public static double? TimeToWar => ActualBrigadeWar?.SecondsLeft ?? (_countdownEnd > Clock.Now ? _countdownEnd - Clock.Now : null);

    /// <summary>Immediately checks whether a war is about to begin.</summary>
    public static void StartCheckingWar() => Setup();

    /// <summary>Starts a countdown without a war.</summary>
    public static void SetTime(double seconds) => _countdownEnd = Clock.Now + seconds;

    /// <summary>Whether the player is in the menu and not on the way into a platoon's battle or a war.</summary>
    private static bool IsAvailable => !TeamPlay.IsBrigadeWar && ChatManager.Instance is { IsPlatoonActual: false };

    /// <summary>
    /// Counts down to the next war. At its start, asks the server whether the war takes place, and sends the team into battle. Other
    /// members only update the war's status.
    /// </summary>
    internal static void Frame()
    {
        if (!IsAvailable) return;
        if (ActualBrigadeWar is { SecondsLeft: > 0 } next)
        {
            if (next.SecondsLeft < FinalCountdownSeconds) Warn(next);
            if (Clock.Now < _nextCheckAt) return;
            _nextCheckAt = Clock.Now + WarCheckSeconds;
            ReadWars();
        }
        else if (Clock.Now >= _nextStartAt && Wars.FirstOrDefault(static war => war.IsOngoing) is { } war)
        {
            _nextStartAt = Clock.Now + StartCheckSeconds;
            if (!war.CanBeJoined || war.RoomName == _missedRoom || !IsFighter) ReadWars();
            else BackEndManager.Instance?.ControlClanBattleWar(war.RoomName, reply =>
            {
                if (reply != Answers.Ok) Setup();
                else if (IsAvailable) GoToWar(war);
            });
        }
    }

    private static void ResetStart()
    {
        _nextCheckAt = 0;
        _nextStartAt = 0;
        _countdownEnd = 0;
        _missedRoom = "";
        _lastWarning = default;
    }

    private static void Warn(BrigadeWar war)
    {
        var isEmpty = WarPlayers.Count == 0; // the last fighter may still leave the team
        var now = (war.ServerWarTime, isEmpty, IsFighter);
        if (_lastWarning != now)
        {
            _lastWarning = now;
            _nextSignal = Clock.Now;
            RequestController.RemoveSystemMessage(Words.TeamIsEmpty); // this red warning would alarm players although there is a team now
            if (isEmpty) RequestController.Refuse(Words.TeamIsEmpty, ActualChatPanel.BrigadeBattle, NoticeTone.Bad);
            else if (IsFighter) RequestController.PasteSystemMessage(Words.WarStartingSoon, ActualChatPanel.BrigadeBattle);
            if (isEmpty || IsFighter) NotificationController.AddUnread(ActualChatPanel.BrigadeBattle);
        }
        if (Clock.Now < _nextSignal) return;
        _nextSignal = Clock.Now + SecondsBetweenSignals;
        MenuManager.Instance?.PlayAudioSignal();
    }

    private static void GoToWar(BrigadeWar war)
    {
        PlatoonController.LeaveForSoloBattle(); // leaves the platoon, or the mate would wait for the player
        TeamPlay.LeaveWar();
        TeamPlay.IsBrigadeWar = true;
        TeamPlay.ClanTag = ClanManager.ClanShortcutString;
        TeamPlay.BrigadeRoomName = war.RoomName;
        TeamPlay.BrigadeWarID = war.IsChallenger ? 1 : 2;
        TeamPlay.MapID = war.MapID;
        ChatManager.Instance?.StartBrigadeWar();
    }

    /// <summary>Called when the war's battle has started without the player and can no longer be joined.</summary>
    internal static void HandleMissedWar()
    {
        _missedRoom = TeamPlay.BrigadeRoomName;
        RequestController.PasteSystemMessage(Words.WarHasBegun, ActualChatPanel.BrigadeBattle);
    }

    /// <summary>
    /// Called when the player returns to the menu from a war. A player who has lost the connection is led into the battle again if it is
    /// still open. This way all players meet there again after the server has failed. Otherwise, one who restarts their game, which has
    /// then forgotten the battle, would enter alone and win. The clan gets the result once both sides have reported it.
    /// </summary>
    internal static void OnReturnFromWar()
    {
        if (!TeamPlay.CanRejoinWar) _missedRoom = TeamPlay.BrigadeRoomName;
        var told = TeamPlay.CanRejoinWar ? Words.CanRejoinWar : TeamPlay.WarResult;
        if (told != null) RequestController.PasteSystemMessage(told, ActualChatPanel.BrigadeBattle);
        TeamPlay.LeaveWar();
        ChatPanelController.Instatce?.Open(ActualChatPanel.BrigadeBattle);
    }
}
