using Fenwaith.Net;

namespace Fenwaith.Game;

// The countdown to a clan war, and how players join its battle.
public static partial class BrigadeBattlesController
{
    /// <summary>Length of the final countdown to a clan war. It is shown in red, with a sound every few seconds.</summary>
    public const double FinalCountdownSeconds = 270;
    private const double SecondsBetweenSignals = 5;

    /// <summary>Seconds between checks whether an upcoming clan war has been cancelled.</summary>
    private const double WarCheckSeconds = 60;

    /// <summary>Seconds between attempts to join the battle of a clan war that has begun.</summary>
    private const double StartCheckSeconds = 20;

    private static (DateTime Time, bool IsTeamEmpty, bool IsFighter) _lastWarning;
    private static double _nextCheckAt, _nextStartAt, _nextSignal, _countdownEnd;
    private static string _missedRoom = "";

    /// <summary>
    /// Seconds until the clan war that begins within the hour, negative once it has begun. Without a war, seconds until the end of the
    /// countdown that was started by <see cref="SetTime"/>. Null if there is neither.
    /// </summary>
    public static double? TimeToWar =>
        ActualBrigadeWar?.SecondsLeft ?? (_countdownEnd > Clock.Now ? _countdownEnd - Clock.Now : null);

    /// <summary>Immediately checks whether a clan war is about to begin.</summary>
    public static void StartCheckingWar() => Setup();

    /// <summary>Starts a countdown that doesn't belong to a clan war.</summary>
    public static void SetTime(double seconds) => _countdownEnd = Clock.Now + seconds;

    /// <summary>Whether the player is in the menu, and not already joining a platoon battle or a clan war.</summary>
    private static bool IsAvailable => !TeamPlay.IsBrigadeWar && ChatManager.Instance is { IsPlatoonActual: false };

    /// <summary>
    /// Counts down to the next clan war. When it begins, asks the server whether it takes place and lets the players in the team join the
    /// battle. Other members only update the status of the war.
    /// </summary>
    internal static void Frame()
    {
        if (!IsAvailable) return;
        if (ActualBrigadeWar is { SecondsLeft: > 0 } next)
        {
            if (next.SecondsLeft < FinalCountdownSeconds) WarnAboutWar(next);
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

    private static void WarnAboutWar(BrigadeWar war)
    {
        var isEmpty = WarPlayers.Count == 0; // the last player may have left the team
        var now = (war.ServerWarTime, isEmpty, IsFighter);
        if (_lastWarning != now)
        {
            _lastWarning = now;
            _nextSignal = Clock.Now;
            RequestController.RemoveSystemMessage(Words.TeamIsEmpty); // in case there is a team now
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
        PlatoonController.LeaveForSoloBattle(); // otherwise the teammate would wait for the player
        TeamPlay.LeaveWar();
        TeamPlay.IsBrigadeWar = true;
        TeamPlay.ClanTag = ClanManager.ClanShortcutString;
        TeamPlay.BrigadeRoomName = war.RoomName;
        TeamPlay.BrigadeWarID = war.IsChallenger ? 1 : 2;
        TeamPlay.MapID = war.MapID;
        ChatManager.Instance?.StartBrigadeWar();
    }

    /// <summary>Called when the battle of a clan war has started without the player, so that they can't join it any more.</summary>
    internal static void HandleMissedWar()
    {
        _missedRoom = TeamPlay.BrigadeRoomName;
        RequestController.PasteSystemMessage(Words.WarHasBegun, ActualChatPanel.BrigadeBattle);
    }

    /// <summary>
    /// Called when the player returns to the menu from a clan war. If they have only lost the connection, they join the battle again while
    /// it is open. This way, all players are still in the same battle after a server failure. Otherwise, a player who restarts the game
    /// would join it alone and win.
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
